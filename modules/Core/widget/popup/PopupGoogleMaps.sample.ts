/*
 * Shows the map popup and the map itself with a sample service, whose answers are fixed here for a
 * known address, an unknown one and a failing network.
 */
import type { Sample } from 'orvane/sample';
import MapPosition from 'core/map/MapPosition';
import Button from '../Button';
import GoogleMaps from '../map/GoogleMaps';
import SampleMapService from '../map/sampleMaps';
import PopupGoogleMaps from './PopupGoogleMaps';

const HOME = { latitude: 45.7485, longitude: 4.8467 };

/**
 * These are functions so that the failing promise is made only when a place is asked for; made at
 * once, it would be reported as an unhandled rejection.
 */
const answers = {
  'Adresse connue': () => Promise.resolve(HOME),
  'Adresse inconnue': () => Promise.resolve(undefined),
  'Sans réseau': () => Promise.reject(new TypeError('Failed to fetch')),
};

export default {
  title: 'Carte',
  states: {
    'Fenêtre : adresse connue, inconnue, sans réseau': (stage) => {
      for (const [label, answer] of Object.entries(answers)) {
        // With a service of its own, the popup does not ask the application's service manager for
        // one.
        const popup = stage.add(PopupGoogleMaps.create({ service: new SampleMapService(answer) }));
        const button = stage.add(Button.create({ label, color: Button.COLOR.WHITE }));
        button.on('clickButton', () => popup.show('18 rue des Tanneurs', '69007 Lyon'));
      }
    },
    'Plusieurs lieux et la position de la tablette': async (stage) => {
      const map = stage.add(GoogleMaps.create());
      map.domNode.style.height = '20rem';
      map.showCloseButton();
      map.on('google-maps-close', () => stage.log('google-maps-close'));
      // The service is set before `loadMap`, and the marker waits until the map is loaded.
      map.setGoogleMapsService(new SampleMapService(answers['Adresse connue']));
      await map.loadMap();
      await map.addMarker(new MapPosition(), { label: 'Les Tanneurs' });
      map.setGpsEnabled(true, 10_000);
    },
    'Sans réseau': (stage) => {
      const map = stage.add(GoogleMaps.create());
      map.setGoogleMapsService(new SampleMapService(answers['Sans réseau']));
      map.loadMap().catch(() => stage.log('Nouvel essai toutes les 5 secondes'));
    },
  },
} satisfies Sample;
