import { table, type Tables } from 'orvane/db/table';
import { service, type ServiceList } from 'orvane/manager/config/ServiceConfig';
import VisitIFType from 'visit/invOfFix/entity/VisitIFType';
import type ParameterManager from 'visit/invOfFix/service/ParameterManager';

declare module 'orvane/manager/ServiceManager' {
  interface Services extends Tables<{ 'visit/visit-if-type': VisitIFType }> {
    'visit/if/parameter-manager': ParameterManager;
  }
}

export default [
  table('visit/visit-if-type', VisitIFType, 'QN_VISITS_IF_TYPES'),
  service('visit/if/parameter-manager', () => import('visit/invOfFix/service/ParameterManager'), {
    dependencies: ['parameter-manager'],
  }),
] satisfies ServiceList;
