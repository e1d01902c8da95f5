/*
 * Exercises geocoding against a faked clock and a stubbed fetch, then the reduction of a tile
 * address to its server. The stubbed answers are used up in order, first a failure, then one
 * place, then empty lists, so the calls to locate depend on their sequence.
 */
import { expect, test, vi } from 'vitest';
import MapService from './MapService';
import { tileServer } from './tiles';

test('each address is searched once, one a second, and a failure is not remembered', async () => {
  vi.useFakeTimers();
  const service = new MapService({
    center: { latitude: 46.6, longitude: 2.4 },
    tiles: '',
    geocoder: 'https://places.test/search?key=1',
    attribution: '',
    attributionAddress: '',
  });
  // Makes a new response at each call, since a body can be read only once.
  const found = (list: unknown[]) => () => Promise.resolve(Response.json(list));
  const fetched = vi
    .spyOn(window, 'fetch')
    .mockRejectedValueOnce(new TypeError('Failed to fetch'))
    .mockImplementationOnce(found([{ lat: '45.7', lon: '4.8' }]))
    .mockImplementation(found([]));
  await expect(service.locate('Lyon & environs')).rejects.toThrow('Failed to fetch');
  await expect(service.locate('Lyon & environs')).resolves.toEqual({ latitude: 45.7, longitude: 4.8 });
  await expect(service.locate(' Lyon & environs ')).resolves.toEqual({ latitude: 45.7, longitude: 4.8 });
  // The successful search before it holds this one back for 1000 ms: after 900 fetch has still run
  // only twice.
  const unknown = service.locate('Atlantis');
  await vi.advanceTimersByTimeAsync(900);
  expect(fetched).toHaveBeenCalledTimes(2);
  await vi.advanceTimersByTimeAsync(100);
  await expect(unknown).resolves.toBeUndefined();
  const [[address] = []] = fetched.mock.calls;
  expect(address).toMatchObject({ search: '?key=1&q=Lyon+%26+environs&format=jsonv2&limit=1' });
  fetched.mockRestore();
  vi.useRealTimers();
});

test('the content policy names the server of the tiles', () => {
  expect(tileServer('https://{s}.tiles.fr:8443/{z}/{x}/{y}.png')).toBe('https://*.tiles.fr:8443');
  expect(tileServer('/tiles/{z}/{x}/{y}.png')).toBe('');
});
