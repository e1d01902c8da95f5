import { service, type ServiceList } from 'orvane/manager/config/ServiceConfig';
import type ParameterManager from 'visit/invOfFix/service/ParameterManager';

declare module 'orvane/manager/ServiceManager' {
  interface Services {
    'visit/if/parameter-manager': ParameterManager;
  }
}

export default [
  service('visit/if/parameter-manager', () => import('visit/invOfFix/service/ParameterManager'), {
    dependencies: ['parameter-manager'],
  }),
] satisfies ServiceList;
