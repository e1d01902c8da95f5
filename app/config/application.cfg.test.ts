/*
 * Checks the application's configuration against the modules that the build can load: the
 * dependencies between services, the list of packages and the paths of the view helpers. The first
 * test works in two stages on one manager, the services of the start and then the later lists, so
 * the order of its steps matters.
 */
import { expect, test } from 'vitest';
import { modules } from 'virtual:modules';
import ConfigManager from 'orvane/manager/config/ConfigManager';
import configuration from './application.cfg';

test('every service finds what it depends on, those of the start among themselves', async () => {
  const manager = new ConfigManager();
  await manager.setConfig(configuration);
  const services = manager.getServiceConfig();
  // A function, because it runs again once the later lists are loaded and must then see the names
  // registered by that time.
  const missing = () => {
    /** Registered by the application itself. */
    const known = new Set([...services.getServices(), 'system/config', 'system/service-manager']);
    return services.getServices().flatMap((name) => {
      const dependencies = services.getService(name)?.dependencies ?? [];
      return dependencies.filter((each) => !known.has(each)).map((each) => `${name} needs ${each}`);
    });
  };
  expect(missing()).toEqual([]);
  // Keeps the entries themselves, so that the identity check at the end notices a later list that
  // puts another entry under a name of the start.
  const ofStart = new Map(services.getServices().map((name) => [name, services.getService(name)]));
  expect([...ofStart.keys()]).toContain('db');

  await services.loadLaterLists();
  expect(missing()).toEqual([]);
  expect(services.getServices().length).toBeGreaterThan(ofStart.size);
  const replaced = [...ofStart].filter(([name, entry]) => services.getService(name) !== entry);
  expect(replaced).toEqual([]);
});

test('the service list of every package is read', () => {
  const lists = Object.keys(modules).filter((path) => path.endsWith('/config/service-manager.cfg'));
  const read = configuration.loaderConfig.packages.map(({ name }) => `${name}/config/service-manager.cfg`);
  // Sorted, as only the set of packages counts here; one that is listed twice still fails.
  expect(read.toSorted()).toEqual(lists.toSorted());
});

test('every view helper is among the modules that can be loaded by name', () => {
  const helpers = configuration.viewConfig.helpers.map(({ helper }) => helper);
  expect(helpers.filter((path) => !(path in modules))).toEqual([]);
});
