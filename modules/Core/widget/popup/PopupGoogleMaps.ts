import { markup, setContent, type Content } from 'platform/toolkit/markup';
import type { default as MapService, Place } from 'platform/map/MapService';
import type { Marker, default as RoadMap } from 'platform/map/RoadMap';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import { getRuntime } from 'orvane/runtime';
import RoadMapArea from '../map/RoadMapArea';
import css from './design/PopupGoogleMaps.css?inline';
import Popup from './Popup';
import template from './template/PopupGoogleMaps.html?raw';

/** Close enough to read the names of the streets. */
const STREET_ZOOM = 15;

/** Shows where an address lies; without network, or when nobody knows the address, it says so. */
export default class PopupGoogleMaps extends AbstractWidget {
  override templateString = template;
  override css = css;
  override widgets = { Popup, RoadMapArea };
  m_popup!: Popup;
  m_map!: RoadMapArea;
  i_message!: HTMLElement;

  /** Given when another one than the application's is to find the places. */
  service: MapService | undefined;
  #request = 0;
  #marker: Marker | undefined;

  protected override init(): void {
    this.m_popup.disableActionBar(true);
    this.m_popup.title = 'Carte';
  }

  show(firstLine?: string, secondLine?: string): void {
    this.m_popup.show();
    void this.mapInit(firstLine, secondLine);
  }

  hide(): void {
    this.m_popup.hide();
  }

  repositioning(): void {
    this.m_popup.repositioning();
  }

  /** Looks for the address of the two lines and marks it on the map. The last one asked for is shown. */
  async mapInit(firstLine = '', secondLine = ''): Promise<void> {
    const request = ++this.#request;
    const overtaken = () => request !== this.#request || this.destroyed;
    const text = `${firstLine} ${secondLine}`.trim();
    if (!text) return;
    const address = markup`<b>${firstLine}</b><br>${secondLine}`;
    this.#tell(markup`${address}<br>Recherche de l’adresse…`);
    try {
      const service = this.service ?? (await getRuntime().serviceManager.get('map-service'));
      const place = await service.locate(text);
      if (overtaken()) return;
      if (!place) return this.#tell(markup`${address}<br>Cette adresse est introuvable sur la carte.`);
      this.#tell(null);
      const map = await this.m_map.open(service, { center: place, zoom: STREET_ZOOM });
      if (!overtaken()) this.#mark(map, place, text, address);
    } catch (error) {
      if (overtaken()) return;
      console.warn('The map could not be shown', error);
      this.#tell(markup`${address}<br>Réseau internet inaccessible. La carte ne peut être affichée.`);
    }
  }

  #mark(map: RoadMap, place: Place, name: string, address: Content): void {
    this.#marker?.remove();
    this.#marker = map.addMarker(place, name);
    map.openInfo(this.#marker, address);
  }

  /** A message takes the place of the map. */
  #tell(message: Content): void {
    setContent(this.i_message, message);
    this.i_message.hidden = message === null;
    this.m_map.visible = message === null;
  }
}
