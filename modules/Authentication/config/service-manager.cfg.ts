/*
 * Registers one lazily imported configuration service as `auth-config` and declares the type under
 * which callers receive it.
 */
import type Config from 'orvane/Config';
import { service, type ServiceList } from 'orvane/manager/config/ServiceConfig';

declare module 'orvane/manager/ServiceManager' {
  interface Services {
    /** The routes that follow a sign-in. */
    'auth-config': Config;
  }
}

export default [
  service('auth-config', () => import('orvane/Config'), { configKey: 'auth' }),
] satisfies ServiceList;
