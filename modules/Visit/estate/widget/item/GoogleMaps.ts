import type MapService from 'platform/map/MapService';
import type { Marker, default as RoadMap } from 'platform/map/RoadMap';
import { getRuntime } from 'orvane/runtime';
import RoadMapArea from 'core/widget/map/RoadMapArea';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import { streetOf, townOf } from '../survey';

const [ZOOM, MAX_ZOOM] = [14, 20];

/** The map beside the addresses of a census. It stays where it is when nobody knows the address asked for. */
export default class GoogleMaps extends RoadMapArea {
  /** Given when another one than the application's is to find the places. */
  service: MapService | undefined;
  #marker: Marker | undefined;
  #asked: VisitEstate | undefined;

  /** Nothing when no map can be drawn. */
  async setInitializeMap(): Promise<RoadMap | undefined> {
    try {
      this.service ??= await getRuntime().serviceManager.get('map-service');
      const { center } = this.service.settings;
      const map = await this.open(this.service, { center, zoom: ZOOM, maxZoom: MAX_ZOOM });
      this.#marker ??= map.addMarker(center, 'Adresse');
      return map;
    } catch (error) {
      console.warn('The map could not be drawn', error);
      return undefined;
    }
  }

  async setMarker(address: VisitEstate): Promise<void> {
    const { map, service } = this;
    if (!map || !service) return;
    this.#asked = address;
    const postal = address.get('estate.address');
    const text = `${streetOf(postal)} ${townOf(postal)}`;
    try {
      const place = await service.locate(text);
      if (!place || address !== this.#asked || this.destroyed) return;
      this.#marker?.remove();
      this.#marker = map.addMarker(place, text);
      map.moveTo(place);
    } catch (error) {
      console.warn('The address could not be found', error);
    }
  }
}
