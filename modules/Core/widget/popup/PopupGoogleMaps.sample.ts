import MapService, { type Place } from 'platform/map/MapService';
import type { Sample } from 'orvane/sample';
import MapPosition from 'core/map/MapPosition';
import Button from '../Button';
import GoogleMaps from '../map/GoogleMaps';
import PopupGoogleMaps from './PopupGoogleMaps';

/** Tiles drawn on the spot: the page of samples needs no network. */
const TILE = encodeURIComponent(
  `<svg xmlns="http://www.w3.org/2000/svg" width="256" height="256"><path fill="#f2efe9" d="M0 0h256v256H0z"/>
  <path stroke="#fff" stroke-width="14" d="M0 70h256M90 0v256M0 190l256-60"/>
  <path fill="#cfe3c1" d="M110 84h120v36l-120 28z"/></svg>`,
);

class SampleMapService extends MapService {
  readonly #answer: () => Promise<Place | undefined>;

  constructor(answer: () => Promise<Place | undefined>) {
    super({
      tiles: `data:image/svg+xml,${TILE}`,
      geocoder: '',
      attribution: '© les contributeurs d’OpenStreetMap',
      attributionAddress: 'https://www.openstreetmap.org/copyright',
    });
    this.#answer = answer;
  }

  override locate(): Promise<Place | undefined> {
    return this.#answer();
  }

  override testConnection(): Promise<void> {
    return this.#answer().then(() => {});
  }

  override getCurrentLatLng(): Promise<Place> {
    return Promise.resolve({ latitude: 45.747, longitude: 4.84 });
  }
}

const HOME = { latitude: 45.7485, longitude: 4.8467 };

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
