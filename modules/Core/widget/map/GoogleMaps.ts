import type { default as MapService, Place } from 'platform/map/MapService';
import type { Marker, MarkerLook, default as RoadMap } from 'platform/map/RoadMap';
import type { Content } from 'platform/toolkit/markup';
import { OvertakenError } from 'orvane/base/OvertakenError';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type MapPosition from 'core/map/MapPosition';
import formatAddress, { type PostalAddress } from 'core/tool/formatAddress';
import Button from '../Button';
import Slot from '../popup/Slot';
import css from './design/GoogleMaps.css?inline';
import RoadMapArea from './RoadMapArea';
import template from './template/GoogleMaps.html?raw';

/** Milliseconds between two tries to reach the maps. */
const RETRY_DELAY = 5000;

/** The zooms of a new map, of the closest that several places are shown, and of the closest that fingers reach. */
const [FIRST_ZOOM, PLACES_ZOOM, MAX_ZOOM] = [14, 15, 20];

interface GoogleMapsEvents {
  'google-maps-close': [];
}

interface MarkerOptions extends MarkerLook {
  /** Stands below the marker. */
  readonly label?: Content;
  /** What the marker is called, unless that is its address. */
  readonly title?: string;
}

/** Something to do on the map as soon as it stands. */
export interface MapAction {
  execute(): unknown;
}

/**
 * A map of many places, which waits for the network by itself:
 *
 *     this.m_map.setActions([{ execute: () => this.#showPrograms() }]);
 *     this.m_map.setGoogleMapsService(service);
 *     await this.m_map.loadMap();
 */
export default class GoogleMaps extends AbstractWidget<GoogleMapsEvents> {
  override templateString = template;
  override css = css;
  override widgets = { RoadMapArea, Button };
  m_map!: RoadMapArea;
  m_close!: Button;
  i_disconnected!: HTMLElement;
  i_loading!: HTMLElement;

  readonly #service = new Slot<MapService>();
  readonly #map = new Slot<RoadMap>();
  readonly #infoWindow: { content: Content } = { content: '' };
  #actions: readonly MapAction[] = [];
  #markers: Marker[] = [];
  #addressMarker: Marker | undefined;
  #deviceMarker: Marker | undefined;
  #retry: ReturnType<typeof setTimeout> | undefined;
  #refresh: ReturnType<typeof setInterval> | undefined;

  protected override init(): void {
    this.m_close.apply({ label: false, icon: Button.ICON.CROSS, color: Button.COLOR.WHITE });
    this.m_close.description = 'Fermer la carte';
    this.connect(this.m_close, 'clickButton', 'google-maps-close');
    this.hideCloseButton();
    this.#show(this.i_loading);
  }

  setGoogleMapsService(service: MapService): void {
    this.#service.resolve(service);
  }

  waitGoogleMapsService(): Promise<MapService> {
    return this.#service.promise;
  }

  /** Resolves when maps can be drawn. */
  async waitApi(): Promise<void> {
    await (await this.#service.promise).loadApi();
  }

  waitMap(): Promise<RoadMap> {
    return this.#map.promise;
  }

  /** Shows the map around the device. Without network it says so, fails, and tries again by itself. */
  async loadMap(): Promise<void> {
    this.#show(this.i_loading);
    const service = await this.#service.promise;
    try {
      await service.testConnection();
    } catch (error) {
      this.#show(this.i_disconnected);
      if (!this.destroyed) this.#retry = setTimeout(() => void this.loadMap().catch(() => {}), RETRY_DELAY);
      throw error;
    }
    const center = await service.getCurrentLatLng().catch(() => service.settings.center);
    this.#show(this.m_map.domNode);
    if (this.m_map.map) return this.m_map.map.moveTo(center);
    this.#map.resolve(await this.m_map.open(service, { center, zoom: FIRST_ZOOM, maxZoom: MAX_ZOOM }));
    await this.executeActions();
  }

  /** Marks an address; fails when nobody knows it. Without a map there is no marker. */
  async addMarker(position: MapPosition, options: MarkerOptions = {}): Promise<Marker | undefined> {
    const { map } = this.m_map;
    if (!map) return undefined;
    const address = position.getAddress();
    const { label, title = address, ...look } = options;
    const marker = map.addMarker(await this.#locate(address), title, label, look);
    this.#markers.push(marker);
    return marker;
  }

  removeMarkers(): void {
    for (const marker of this.#markers.splice(0)) marker.remove();
  }

  /** Marks the one address that the map is about, and goes there. Fails when nobody knows it. */
  async setMarker(record: { get(path: 'estate.address'): PostalAddress | null }): Promise<void> {
    const { map } = this.m_map;
    if (!map) return;
    const address = formatAddress(record.get('estate.address'));
    const place = await this.#locate(address);
    this.#addressMarker?.remove();
    this.#addressMarker = map.addMarker(place, address);
    map.moveTo(place);
  }

  /** Shows all the places; without any, the device. */
  fitBounds(places: readonly Place[]): void {
    const device = this.#deviceMarker ? [this.#deviceMarker.place] : [];
    this.m_map.map?.fit(places.length > 0 ? places : device, PLACES_ZOOM);
  }

  /** Marks where the device is, and looks again at each interval, in milliseconds. */
  setGpsEnabled(enabled: boolean, interval: number): this {
    if (!enabled) this.#stopRefresh();
    else if (this.#refresh === undefined) {
      this.#refresh = setInterval(() => void this.#markDevice(), interval);
      void this.#markDevice();
    }
    return this;
  }

  setActions(actions: readonly MapAction[]): this {
    this.#actions = actions;
    return this;
  }

  unsetActions(): void {
    this.#actions = [];
  }

  async executeActions(): Promise<void> {
    await this.#map.promise;
    for (const action of this.#actions) action.execute();
  }

  /** Its content is shown when it is next opened. */
  getInfoWindow(): { content: Content } {
    return this.#infoWindow;
  }

  openInfoWindow(marker: Marker): void {
    this.m_map.map?.openInfo(marker, this.#infoWindow.content);
  }

  closeInfoWindow(): void {
    this.m_map.map?.closeInfo();
  }

  showCloseButton(): void {
    this.m_close.visible = true;
  }

  hideCloseButton(): void {
    this.m_close.visible = false;
  }

  override uninitialize(): void {
    clearTimeout(this.#retry);
    this.#stopRefresh();
    this.unsetActions();
    for (const slot of [this.#service, this.#map])
      slot.reject(new OvertakenError('The map has left the page'));
    super.uninitialize();
  }

  /** The map, or the notice that stands in its place. */
  #show(section: HTMLElement): void {
    this.m_map.visible = section === this.m_map.domNode;
    for (const notice of [this.i_disconnected, this.i_loading]) notice.hidden = notice !== section;
  }

  async #locate(address: string): Promise<Place> {
    const place = await (await this.#service.promise).locate(address);
    if (!place) throw new Error(`No place is known for "${address}"`);
    return place;
  }

  async #markDevice(): Promise<void> {
    try {
      const [map, service] = await Promise.all([this.#map.promise, this.#service.promise]);
      const place = await service.getCurrentLatLng();
      if (this.#refresh === undefined) return;
      if (this.#deviceMarker) this.#deviceMarker.moveTo(place);
      else this.#deviceMarker = map.addDeviceMarker(place);
    } catch (error) {
      if (!this.destroyed) console.warn('The position of the device is unknown', error);
    }
  }

  #stopRefresh(): void {
    clearInterval(this.#refresh);
    this.#refresh = undefined;
    this.#deviceMarker?.remove();
    this.#deviceMarker = undefined;
  }
}
