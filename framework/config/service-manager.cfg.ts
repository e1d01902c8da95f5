import type ApplicationConfig from 'orvane/application/Config';
import type ApplicationInfo from 'orvane/application/ApplicationInfo';
import type HardwareInterface from 'orvane/interface/HardwareInterface';
import { service, type ServiceList } from 'orvane/manager/config/ServiceConfig';

declare module 'orvane/manager/ServiceManager' {
  interface Services {
    'app-info': ApplicationInfo;
    'app-config': ApplicationConfig;
    'hardware-interface': HardwareInterface;
  }
}

export default [
  service('app-info', () => import('orvane/application/ApplicationInfo'), { config: 'version' }),
  service('app-config', () => import('orvane/application/Config'), { configKey: 'sync' }),
  service('hardware-interface', () => import('orvane/interface/HardwareInterface')),
] satisfies ServiceList;
