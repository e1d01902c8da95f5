/*
 * Registers the hardware status as a lazily imported service that depends on the configuration,
 * and adds its name to the typed service list.
 */
import { service, type ServiceList } from 'orvane/manager/config/ServiceConfig';
import type HardwareStatus from 'hardware/HardwareStatus';

declare module 'orvane/manager/ServiceManager' {
  interface Services {
    'hardware/hardware-status': HardwareStatus;
  }
}

export default [
  service('hardware/hardware-status', () => import('hardware/HardwareStatus'), {
    dependencies: ['system/config'],
  }),
] satisfies ServiceList;
