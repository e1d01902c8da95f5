/*
 * Registers two services, each loaded by an import function, and types their keys for lookups;
 * being type-only, the imports above load neither module by themselves.
 */
import type Config from 'orvane/Config';
import { service, type ServiceList } from 'orvane/manager/config/ServiceConfig';
import type DebugService from 'debug/service/DebugService';

declare module 'orvane/manager/ServiceManager' {
  interface Services {
    'debug/config': Config;
    'debug/debug-service': DebugService;
  }
}

export default [
  service('debug/config', () => import('orvane/Config'), { configKey: 'debug' }),
  service('debug/debug-service', () => import('debug/service/DebugService')),
] satisfies ServiceList;
