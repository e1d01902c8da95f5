/*
 * Tests the address popup and the map of many places against a map service that answers from
 * memory. Its two fields, online and delay, let a test cut the network or make one search slower
 * than the next. Both tests put the widget in the document and look for pins, dots and notices in
 * its DOM.
 */
import MapService, { type Place } from 'platform/map/MapService';
import { afterEach, expect, test, vi } from 'vitest';
import eventually from 'platform/testing/eventually';
import MapPosition from 'core/map/MapPosition';
import PopupGoogleMaps from '../popup/PopupGoogleMaps';
import GoogleMaps from './GoogleMaps';

const LYON = { latitude: 45.7485, longitude: 4.8467 };
const GRENOBLE = { latitude: 45.1885, longitude: 5.7245 };

/** Knows two towns. Without network, it knows nothing. */
class TestService extends MapService {
  online = true;
  delay = 0;

  constructor() {
    super({
      center: LYON,
      tiles: 'data:image/gif;base64,R0lGODlhAQABAAAAACwAAAAAAQABAAA=',
      geocoder: '',
      attribution: '',
      attributionAddress: '',
    });
  }

  override async locate(address: string): Promise<Place | undefined> {
    // The delay is read when the search starts, so changing the field later does not shorten a
    // search under way.
    await new Promise((resolve) => setTimeout(resolve, this.delay));
    // Without network the search rejects, which differs from the undefined that stands for an
    // unknown address.
    await this.testConnection();
    // Only the end of the address counts, so '69007 Lyon' is found and 'Nulle part' is not.
    return address.endsWith('Lyon') ? LYON : address.endsWith('Grenoble') ? GRENOBLE : undefined;
  }

  override testConnection(): Promise<void> {
    return this.online ? Promise.resolve() : Promise.reject(new TypeError('Failed to fetch'));
  }

  override getCurrentLatLng(): Promise<Place> {
    return Promise.resolve(GRENOBLE);
  }
}

afterEach(() => {
  // Also covers a test that fails before it restores the timers itself.
  vi.useRealTimers();
});

test('the map popup shows the last address asked for, and says when it cannot', async () => {
  const warned = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const service = new TestService();
  const popup = PopupGoogleMaps.create({ service });
  document.body.append(popup.domNode);
  popup.show();
  service.delay = 200;
  // This search takes 200 ms and the next one none, so the older answer arrives last and must not
  // replace the newer address.
  const overtaken = popup.mapInit('1 place Grenette', 'Grenoble');
  service.delay = 0;
  await popup.mapInit('18 rue <des> Tanneurs', '69007 Lyon');
  await overtaken;
  const info = () => popup.domNode.querySelector('.leaflet-popup-content')?.textContent;
  // The street keeps its angle brackets, which shows that an address is drawn as text and not read
  // as markup.
  await eventually(() => expect(info()).toBe('18 rue <des> Tanneurs69007 Lyon'));
  expect(popup.domNode.querySelectorAll('.RoadMapPin')).toHaveLength(1);
  await popup.mapInit('Nulle part');
  expect(popup.domNode.innerText).toContain('introuvable');
  service.online = false;
  await popup.mapInit('1 place Grenette', 'Grenoble');
  expect(popup.domNode.innerText).toContain('Réseau internet inaccessible');
  expect(popup.m_map.visible).toBe(false);
  warned.mockRestore();
  popup.destroy();
});

test('the map of many places tries again until there is a network, then does what waits for it', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const service = new TestService();
  service.online = false;
  const widget = GoogleMaps.create();
  document.body.append(widget.domNode);
  widget.domNode.style.height = '300px';
  const action = { execute: vi.fn() };
  widget.setActions([action]).setGoogleMapsService(service);
  await expect(widget.loadMap()).rejects.toThrow('Failed to fetch');
  expect(widget.domNode.innerText).toContain('La Google Maps ne peut être affichée.');
  service.online = true;
  // Exactly the retry delay of the widget; the async form also lets the promises behind the retry
  // settle.
  await vi.advanceTimersByTimeAsync(5000);
  // The service waits on a timeout in locate, which would never end under fake timers once markers
  // are added.
  vi.useRealTimers();
  const map = await widget.waitMap();
  await eventually(() => expect(action.execute).toHaveBeenCalledOnce());
  expect(widget.domNode.innerText).not.toContain('Chargement');

  const at = (ville: string) =>
    new MapPosition().setAddress({ get: (name: string) => (name === 'ville' ? ville : null) } as never);
  const marker = await widget.addMarker(at('Lyon'), { label: 'Agence', title: 'Notre agence', opacity: 0.5 });
  expect(widget.domNode.querySelector<HTMLElement>('[title="Notre agence"]')?.style.opacity).toBe('0.5');
  // The service answers undefined, and the widget turns that into an error that names the address.
  await expect(widget.addMarker(at('Atlantis'))).rejects.toThrow('Atlantis');
  expect(marker?.place).toEqual(LYON);
  widget.fitBounds([LYON]);
  // A single place has no extent to fit, so the zoom ends at the cap of 15 that fitBounds passes,
  // not at the 14 the map opened with.
  expect(map.zoom).toBe(15);
  // The second call finds the interval running and does nothing, so there is one dot.
  widget.setGpsEnabled(true, 1000).setGpsEnabled(true, 1000);
  await eventually(() => expect(widget.domNode.querySelectorAll('.RoadMapDot')).toHaveLength(1));
  // Switching off removes the dot, which removeMarkers does not hold; that one takes the pins.
  widget.setGpsEnabled(false, 0).removeMarkers();
  expect(widget.domNode.querySelectorAll('.RoadMapPin, .RoadMapDot')).toHaveLength(0);
  widget.destroy();
});
