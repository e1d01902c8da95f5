/*
 * Builds made-up services through a real ServiceConfig and ServiceManager. Each test lists its
 * entries with the locator, requests services by name and looks at the constructor arguments that
 * the Service objects kept, or at the error that reached the request. Together the tests follow a
 * service from its first request through waiting, failure and retry to its replacement after a
 * reload.
 */
import { expect, test, vi } from 'vitest';
import eventually from 'platform/testing/eventually';
import Config from 'orvane/Config';
import ServiceConfig, { type ServiceEntry } from './config/ServiceConfig';
import ServiceManager from './ServiceManager';

class Service {
  readonly values: unknown[];
  constructor(...values: unknown[]) {
    this.values = values;
  }
}

/** Entries of made-up services: the compiler would refuse their names. */
function locator(entries: (Partial<ServiceEntry> & { name: string })[], sections = {}) {
  const config = new ServiceConfig({ applicationConfig: sections });
  for (const entry of entries) {
    // The entry is spread last, so that its own loader or dependencies take the place of these
    // defaults.
    config.setConfig({ service: () => Promise.resolve({ default: Service }), dependencies: [], ...entry });
  }
  const manager = new ServiceManager(config);
  return {
    manager,
    get: (name: string | string[]) => manager.get(name as never) as Promise<Service & Service[]>,
  };
}

const names = (...all: string[]) => all as never[];

test('a service is built once, after its dependencies, and handed out when it is ready', async () => {
  let ready = () => {};
  const built = vi.fn();
  class Store extends Service {
    constructor(...values: unknown[]) {
      super(...values);
      built();
    }
    /**
     * Building the store ends only when the test calls the resolver kept here, which holds back
     * all three requests, the one for the list included.
     */
    _deferred = () => new Promise<void>((resolve) => (ready = resolve));
  }
  const { get } = locator(
    [
      { name: 'store', service: () => Promise.resolve({ default: Store }), dependencies: names('entity') },
      { name: 'entity', config: 'section' },
      { name: 'user', dependencies: names('store', 'entity'), configKey: 'absent' },
    ],
    { section: { key: 0 } },
  );
  const answered = vi.fn();
  const requests = [get('user'), get('store'), get(['entity', 'store'])] as const;
  requests.forEach((request) => void request.then(answered));
  await eventually(() => expect(built).toHaveBeenCalled());
  expect(answered).not.toHaveBeenCalled();
  ready();
  const [user, store, [entity, again]] = await Promise.all(requests);
  expect(again).toBe(store);
  // Dependencies arrive in the order in which the entry declares them, whichever is ready first.
  expect(user?.values).toEqual([store, entity]);
  expect(entity?.values[0]).toSatisfy((config: Config) => config.get('key') === 0);
  expect(built).toHaveBeenCalledTimes(1);
});

test('every road to a service that cannot be built ends, and the next request tries again', async () => {
  // A factory that throws is logged before its error is passed on; the mock keeps that out of the
  // test's output.
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const load = vi.fn().mockRejectedValueOnce(new Error('no network')).mockResolvedValue({ default: Service });
  const { get } = locator([
    { name: 'flaky', service: load },
    { name: 'user', dependencies: names('flaky') },
    { name: 'a', dependencies: names('b') },
    { name: 'b', dependencies: names('a') },
    {
      name: 'throws',
      factory: () => {
        throw new Error('broken');
      },
    },
    { name: 'late', factory: () => ({ _deferred: () => Promise.reject(new Error('no table')) }) },
    { name: 'lost', config: 'absent' },
  ]);
  await expect(get('user')).rejects.toThrow('no network');
  // The failed builds of both "flaky" and "user" have left the table, so this request calls the
  // loader a second time and gets the module.
  expect((await get('user')).values[0]).toBeInstanceOf(Service);
  // The circle is found from the declared dependencies before one is requested; otherwise the two
  // builds would wait for each other without end.
  await expect(get('a')).rejects.toThrow('a > b > a');
  await expect(get('throws')).rejects.toThrow('broken');
  await expect(get('late')).rejects.toThrow('no table');
  await expect(get('lost')).rejects.toThrow('config is not an object');
  await expect(get('unknown')).rejects.toThrow('No service "unknown"');
  vi.restoreAllMocks();
});

test('after a reload only the system services are the same', async () => {
  const { manager, get } = locator([{ name: 'service' }]);
  const environment = new Config();
  manager.setService('system/config', environment);
  const before = await get('service');
  manager.reload();
  // The second reload shows that the system service is restored from a lasting store and not
  // merely carried over once.
  manager.reload();
  expect(await manager.get('system/config')).toBe(environment);
  expect(await get('service')).not.toBe(before);
});

test('a service may be defined once the lists are read, also in the place of another', async () => {
  // No entry defines "lost", so the request below could only fail if the first definition, with
  // its dependency, were still in force.
  const { manager, get } = locator([{ name: 'service', dependencies: names('lost') }]);
  manager.registerService('service' as never, () => Promise.resolve({ default: Service as never }));
  expect((await get('service')).values).toEqual([]);
});
