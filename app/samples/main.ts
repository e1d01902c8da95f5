import 'assets/style/application.css';
import './samples.css';
import Config from 'orvane/Config';
import ViewConfig from 'orvane/manager/config/ViewConfig';
import NotificationManager from 'orvane/manager/notification/NotificationManager';
import ResponsiveManager from 'orvane/manager/ResponsiveManager';
import ViewManager from 'orvane/manager/ViewManager';
import type { Sample, Stage } from 'orvane/sample';
import type Widget from 'platform/toolkit/Widget';
import configuration from '../config/application.cfg';

const files = import.meta.glob<Sample>('../../modules/**/*.sample.ts', { eager: true, import: 'default' });
const page = document.querySelector('main') ?? document.body;

// Widgets obtain their style sheets and helpers from the view manager.
const viewManager = new ViewManager(
  new ViewConfig(configuration.viewConfig),
  document.createElement('div'),
  new ResponsiveManager(new Config()),
);
new NotificationManager(viewManager);

/** "#Boutons" in the address shows that sample alone. */
const only = decodeURIComponent(location.hash.slice(1));

for (const sample of Object.values(files).toSorted((a, b) => a.title.localeCompare(b.title, 'fr'))) {
  if (only && only !== sample.title) continue;
  const section = element('section', page);
  element('h1', section, sample.title);
  for (const [state, show] of Object.entries(sample.states)) {
    const figure = element('figure', section);
    element('figcaption', figure, state);
    await show(stage(figure));
  }
}

function stage(figure: HTMLElement): Stage {
  const node = element('div', figure);
  // As on the screens, style sheets ask how the device is held.
  const held = innerHeight > innerWidth ? 'ORVANE-Portrait' : 'ORVANE-Landscape';
  const device = Math.min(innerWidth, innerHeight) < 600 ? 'smartphone' : 'tablet';
  node.classList.add('stage', held, device);
  const output = element('output', figure);
  return {
    node,
    add<W extends Widget>(widget: W): W {
      node.append(widget.domNode);
      return widget;
    },
    log: (text) => (output.textContent = text),
  };
}

function element<K extends keyof HTMLElementTagNameMap>(
  name: K,
  parent: Element,
  text = '',
): HTMLElementTagNameMap[K] {
  const node = document.createElement(name);
  node.textContent = text;
  parent.append(node);
  return node;
}

addEventListener('hashchange', () => location.reload());
