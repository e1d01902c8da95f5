import { expect, test } from 'vitest';
import ConfigManager from 'orvane/manager/config/ConfigManager';
import configuration from './application.cfg';

test('every service finds what it depends on among the packages read at start', async () => {
  const manager = new ConfigManager();
  await manager.setConfig(configuration);
  const services = manager.getServiceConfig();
  /** Registered by the application itself. */
  const known = new Set([...services.getServices(), 'system/config', 'system/service-manager']);
  const missing = services.getServices().flatMap((name) => {
    const dependencies = services.getService(name)?.dependencies ?? [];
    return dependencies.filter((each) => !known.has(each)).map((each) => `${name} needs ${each}`);
  });
  expect(missing).toEqual([]);
  expect(known).toContain('db');
});
