import { table, type Tables } from 'orvane/db/table';
import { service, type ServiceList } from 'orvane/manager/config/ServiceConfig';
import ParameterEntity from 'param-manager/entity/ParameterEntity';
import type ParameterManager from 'param-manager/service/ParameterManager';

declare module 'orvane/manager/ServiceManager' {
  interface Services extends Tables<{ param: ParameterEntity }> {
    'parameter-manager': ParameterManager;
  }
}

export default [
  table('param', ParameterEntity, 'QNM_APPLICATION_PARAMS', { idCompany: 'ID_SOCIETE' }),
  service('parameter-manager', () => import('param-manager/service/ParameterManager'), {
    dependencies: ['param-store'],
  }),
] satisfies ServiceList;
