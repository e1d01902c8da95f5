import type AbstractEntity from 'orvane/db/AbstractEntity';
import type { Attribute } from 'orvane/db/schema';
import formatAddress, { type PostalAddress } from 'core/tool/formatAddress';

type Coordinates = Readonly<Record<'latitudeGps' | 'longitudeGps', Attribute<number>>>;

/** A point of the map with its postal address on one line. */
export default class MapPosition {
  #latitude: number | null = null;
  #longitude: number | null = null;
  #address = '';

  constructor(address?: (PostalAddress & AbstractEntity<Coordinates>) | null) {
    if (!address) return;
    this.#latitude = address.get('latitudeGps') ?? null;
    this.#longitude = address.get('longitudeGps') ?? null;
    this.setAddress(address);
  }

  /** The empty text when there is none. */
  getLatitude(): number | '' {
    return this.#latitude || '';
  }

  setLatitude(latitude: number): this {
    this.#latitude = latitude;
    return this;
  }

  getLongitude(): number | null {
    return this.#longitude;
  }

  setLongitude(longitude: number): this {
    this.#longitude = longitude;
    return this;
  }

  getAddress(): string {
    return this.#address;
  }

  setAddress(address: PostalAddress): this {
    this.#address = formatAddress(address);
    return this;
  }
}
