/*
 * Registers the parameter table and the service that reads it, whose constructor takes a store,
 * asked for here as `param-store`. The service's module is loaded only when the import function
 * runs; the type import above loads nothing.
 */
import { table, tableServices, type Tables } from 'orvane/db/table';
import { service, type ServiceList } from 'orvane/manager/config/ServiceConfig';
import ParameterEntity from 'param-manager/entity/ParameterEntity';
import type ParameterManager from 'param-manager/service/ParameterManager';

const tables = {
  param: table(ParameterEntity, 'QNM_APPLICATION_PARAMS', { idCompany: 'ID_SOCIETE' }),
};

declare module 'orvane/manager/ServiceManager' {
  interface Services extends Tables<typeof tables> {
    'parameter-manager': ParameterManager;
  }
}

export default [
  ...tableServices(tables),
  service('parameter-manager', () => import('param-manager/service/ParameterManager'), {
    dependencies: ['param-store'],
  }),
] satisfies ServiceList;
