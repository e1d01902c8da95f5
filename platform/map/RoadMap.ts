import leaflet from 'leaflet';
import library from 'leaflet/dist/leaflet.css?inline';
import { setContent, type Content } from 'platform/toolkit/markup';
import own from './design/RoadMap.css?inline';
import type { MapSettings, Place } from './MapService';

/** The style sheets of the maps, for whoever puts one on the page. */
export const css = [library, own];

export interface RoadMapOptions {
  readonly center: Place;
  readonly zoom: number;
  readonly maxZoom?: number;
}

/** The deepest zoom of the public tiles. */
const MAX_ZOOM = 19;

const pinIcon = leaflet.divIcon({ className: 'RoadMapPin', iconSize: [30, 30], iconAnchor: [15, 36] });
const dotIcon = leaflet.divIcon({ className: 'RoadMapDot', iconSize: [22, 22] });

/** How a marker stands among others: the higher `zIndex` covers the lower. */
export interface MarkerLook {
  readonly opacity?: number;
  readonly zIndex?: number;
}

/** A place marked on a map. */
export interface Marker {
  readonly place: Place;
  moveTo(place: Place): void;
  remove(): void;
}

/** A road map that fills its node and keeps its centre when the node changes its size. */
export default class RoadMap {
  readonly #map: leaflet.Map;
  readonly #info = leaflet.popup({ closeButton: false, closeOnClick: false, offset: leaflet.point(0, -34) });
  readonly #resized: ResizeObserver;
  #destroyed = false;

  constructor(
    node: HTMLElement,
    settings: MapSettings,
    { center, zoom, maxZoom = MAX_ZOOM }: RoadMapOptions,
  ) {
    this.#map = leaflet.map(node, { attributionControl: false, zoomControl: false, maxZoom });
    leaflet.control.zoom({ zoomInTitle: 'Agrandir', zoomOutTitle: 'Réduire' }).addTo(this.#map);
    const tiles = leaflet.tileLayer(settings.tiles, { maxZoom, maxNativeZoom: MAX_ZOOM }).addTo(this.#map);
    const notice = missingTilesNotice();
    tiles.on('tileerror', () => (notice.hidden = false));
    tiles.on('tileload', () => (notice.hidden = true));
    node.append(attribution(settings), notice);
    // In the next frame, since it changes the layout that is being observed.
    this.#resized = new ResizeObserver(() => requestAnimationFrame(() => this.#fill()));
    this.#resized.observe(node);
    this.moveTo(center, zoom);
  }

  get zoom(): number {
    return this.#map.getZoom();
  }

  set zoom(zoom: number) {
    this.#map.setZoom(zoom);
  }

  moveTo(place: Place, zoom = this.zoom): void {
    this.#map.setView(point(place), zoom, { animate: false });
  }

  /** A pin, with an optional label below it. The name is read to those who can't see it. */
  addMarker(place: Place, name: string, label?: Content, look?: MarkerLook): Marker {
    return this.#add(place, name, pinIcon, label, look);
  }

  /** The dot that says "you are here". */
  addDeviceMarker(place: Place): Marker {
    return this.#add(place, 'Ma position', dotIcon);
  }

  /** Shows a short text over a marker, in the place of any other. */
  openInfo(marker: Marker, content: Content): void {
    this.#info.setLatLng(point(marker.place)).setContent(nodeOf(content)).openOn(this.#map);
  }

  closeInfo(): void {
    this.#info.close();
  }

  /** Shows all the places, no closer than `maxZoom`. */
  fit(places: readonly Place[], maxZoom: number): void {
    const options = { maxZoom, padding: leaflet.point(40, 40), animate: false };
    if (places.length > 0) this.#map.fitBounds(leaflet.latLngBounds(places.map(point)), options);
  }

  destroy(): void {
    this.#resized.disconnect();
    this.#destroyed = true;
    this.#map.remove();
  }

  #add(
    place: Place,
    name: string,
    icon: leaflet.DivIcon,
    label?: Content,
    { opacity = 1, zIndex = 0 }: MarkerLook = {},
  ): Marker {
    const options = { icon, alt: name, title: name, keyboard: false, opacity, zIndexOffset: zIndex };
    const marker = leaflet.marker(point(place), options);
    if (label) marker.bindTooltip(nodeOf(label), { permanent: true, direction: 'bottom' });
    marker.addTo(this.#map);
    return {
      get place() {
        const { lat, lng } = marker.getLatLng();
        return { latitude: lat, longitude: lng };
      },
      moveTo: (next) => void marker.setLatLng(point(next)),
      remove: () => void marker.remove(),
    };
  }

  #fill(): void {
    if (this.#destroyed) return;
    this.#map.invalidateSize({ animate: false });
    this.#info.update();
  }
}

function point({ latitude, longitude }: Place): leaflet.LatLng {
  return leaflet.latLng(latitude, longitude);
}

/** Given a text, the library would make markup of it. */
function nodeOf(content: Content): HTMLElement {
  const node = document.createElement('div');
  setContent(node, content);
  return node;
}

function missingTilesNotice(): HTMLElement {
  const notice = document.createElement('p');
  notice.className = 'RoadMapNotice';
  notice.textContent = 'Réseau internet inaccessible : le fond de carte est incomplet.';
  notice.hidden = true;
  return notice;
}

/** Ours, since the library makes markup of the text that it is given. */
function attribution({ attribution: text, attributionAddress }: MapSettings): HTMLElement {
  const link = document.createElement('a');
  link.className = 'RoadMapAttribution';
  link.textContent = text;
  link.href = attributionAddress;
  link.target = '_blank';
  link.rel = 'noopener';
  return link;
}
