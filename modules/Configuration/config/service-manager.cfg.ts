/*
 * Registers two services, each with its module behind a dynamic import, and adds their types to
 * the `Services` interface under the same names, so that a lookup by name gives the right type.
 */
import type ConfigManagementService from 'config/service/ConfigManagementService';
import type Config from 'orvane/Config';
import { service, type ServiceList } from 'orvane/manager/config/ServiceConfig';

declare module 'orvane/manager/ServiceManager' {
  interface Services {
    'config/service/ConfigManagementService': ConfigManagementService;
    'config-config': Config;
  }
}

export default [
  service('config/service/ConfigManagementService', () => import('config/service/ConfigManagementService'), {
    dependencies: ['db', 'auth-session', 'table-info-adapter'],
  }),
  service('config-config', () => import('orvane/Config'), { configKey: 'config' }),
] satisfies ServiceList;
