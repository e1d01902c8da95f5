/*
 * Mounts one view manager on the page and loads the view that the URL hash asks for, once at start
 * and again after a hash change.
 */
import 'assets/style/application.css';
import './samples.css';
import Config from 'orvane/Config';
import ViewConfig from 'orvane/manager/config/ViewConfig';
import NotificationManager from 'orvane/manager/notification/NotificationManager';
import ResponsiveManager from 'orvane/manager/ResponsiveManager';
import ViewManager from 'orvane/manager/ViewManager';
import configuration from '../config/application.cfg';
import IndexView from './IndexView';
import SampleView from './SampleView';

const viewManager = new ViewManager(
  new ViewConfig(configuration.viewConfig),
  document.querySelector('.ov-frame') ?? document.body,
  new ResponsiveManager(new Config()),
);
new NotificationManager(viewManager);

/** "#Boutons" shows that sample, "#Boutons/Couleurs" one of its states alone, and nothing all of them. */
function open(): Promise<unknown> {
  // The hash keeps its "#", so a length above 1 means that a name follows: "#Boutons" has 8
  // characters and opens the samples.
  const type = location.hash.length > 1 ? SampleView : IndexView;
  return viewManager.load(() => Promise.resolve({ default: type }));
}

addEventListener('hashchange', () => void open());
await open();
