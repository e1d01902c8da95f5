/*
 * Provides the device class as `hardware-interface`, with `device-config` as its one dependency,
 * matching the single `Config` that its constructor takes.
 */
import type Config from 'orvane/Config';
import { service, type ServiceList } from 'orvane/manager/config/ServiceConfig';

declare module 'orvane/manager/ServiceManager' {
  interface Services {
    'device-config': Config;
  }
}

export default [
  service('hardware-interface', () => import('DeviceInterface/DeviceHardwareInterface'), {
    dependencies: ['device-config'],
  }),
  service('device-config', () => import('orvane/Config'), { configKey: 'device' }),
] satisfies ServiceList;
