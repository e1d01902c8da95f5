/*
 * Provides a map service for samples whose searches and connection tests both follow one function
 * given by the sample. Its tiles are an inline drawing and the device stands at the centre of the
 * settings.
 */
import MapService, { type Place } from 'platform/map/MapService';

/** Tiles drawn on the spot: the page of samples needs no network. */
const TILE = encodeURIComponent(
  `<svg xmlns="http://www.w3.org/2000/svg" width="256" height="256"><path fill="#f2efe9" d="M0 0h256v256H0z"/>
  <path stroke="#fff" stroke-width="14" d="M0 70h256M90 0v256M0 190l256-60"/>
  <path fill="#cfe3c1" d="M110 84h120v36l-120 28z"/></svg>`,
);

/** Finds what the sample says, without network. */
export default class SampleMapService extends MapService {
  /**
   * Called anew for each request, so a sample can change its answer between two searches.
   */
  readonly #answer: () => Promise<Place | undefined>;

  constructor(answer: () => Promise<Place | undefined>) {
    super({
      center: { latitude: 45.747, longitude: 4.84 },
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
    // A rejection stands for a lost network; an answer of undefined still counts as connected, and
    // then means an unknown place.
    return this.#answer().then(() => {});
  }

  override getCurrentLatLng(): Promise<Place> {
    return Promise.resolve(this.settings.center);
  }
}
