import { table, tableServices, type Tables } from 'orvane/db/table';
import { service, type ServiceList } from 'orvane/manager/config/ServiceConfig';
import VisitIFType from 'visit/invOfFix/entity/VisitIFType';
import type ParameterManager from 'visit/invOfFix/service/ParameterManager';

const tables = {
  'visit/visit-if-type': table(VisitIFType, 'QN_VISITS_IF_TYPES'),
};

declare module 'orvane/manager/ServiceManager' {
  interface Services extends Tables<typeof tables> {
    'visit/if/parameter-manager': ParameterManager;
  }
}

export default [
  ...tableServices(tables),
  service('visit/if/parameter-manager', () => import('visit/invOfFix/service/ParameterManager'), {
    dependencies: ['parameter-manager'],
  }),
] satisfies ServiceList;
