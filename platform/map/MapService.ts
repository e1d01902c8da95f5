export interface Place {
  readonly latitude: number;
  readonly longitude: number;
}

export interface MapSettings {
  /** Where maps open that have nothing better to show. */
  readonly center: Place;
  /** The address of a map tile, with {z}, {x} and {y} in the place of its zoom and position. */
  readonly tiles: string;
  /** Finds places: answers `q` with a list of `lat` and `lon`. */
  readonly geocoder: string;
  /** Who made the map, as its makers ask to be named on it. */
  readonly attribution: string;
  readonly attributionAddress: string;
}

/** Milliseconds between two searches: public geocoders take one a second. */
const SEARCH_INTERVAL = 1000;

/** Milliseconds after which the network counts as absent. */
const PATIENCE = 10_000;

/** The way to road maps: drawing them, finding places and telling whether the network is there. */
export default class MapService {
  readonly settings: MapSettings;
  readonly #places = new Map<string, Place | undefined>();
  #lastSearch: Promise<unknown> = Promise.resolve();

  constructor(settings: MapSettings) {
    this.settings = settings;
  }

  /** What draws maps is large, and most days go by without one. */
  loadApi() {
    return import('./RoadMap');
  }

  /** The place of a postal address, or nothing when it is unknown; fails without network. */
  async locate(address: string): Promise<Place | undefined> {
    const text = address.trim();
    if (!text || this.#places.has(text)) return this.#places.get(text);
    const search = this.#lastSearch.then(() => this.#search(text));
    this.#lastSearch = search.then(pause, () => {});
    const place = await search;
    this.#places.set(text, place);
    return place;
  }

  /** Fails when the maps can't be reached. */
  async testConnection(): Promise<void> {
    const wholeWorld = this.settings.tiles.replace(/\{[a-z]\}/g, '0');
    await fetch(wholeWorld, { mode: 'no-cors', cache: 'no-store', signal: AbortSignal.timeout(PATIENCE) });
  }

  getCurrentLatLng(): Promise<Place> {
    return new Promise((resolve, reject) => {
      navigator.geolocation.getCurrentPosition(
        ({ coords: { latitude, longitude } }) => resolve({ latitude, longitude }),
        ({ message }) => reject(new Error(message)),
        { timeout: PATIENCE },
      );
    });
  }

  async #search(text: string): Promise<Place | undefined> {
    const address = new URL(this.settings.geocoder, location.href);
    for (const [name, value] of Object.entries({ q: text, format: 'jsonv2', limit: '1' })) {
      address.searchParams.set(name, value);
    }
    const answer = await fetch(address, { signal: AbortSignal.timeout(PATIENCE) });
    if (!answer.ok) throw new Error(`The geocoder answered ${answer.status}`);
    const [found] = (await answer.json()) as { lat: string; lon: string }[];
    return found && { latitude: Number(found.lat), longitude: Number(found.lon) };
  }
}

function pause(): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, SEARCH_INTERVAL));
}
