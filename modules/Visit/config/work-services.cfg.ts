/*
 * Registers three services for the works of a visit: those historized, their creation and their
 * handling. Creation and handling share visitWork-store, so both deal with the same rows.
 */
import { service } from 'orvane/manager/config/ServiceConfig';
import type VisitHistorizedWorkService from 'visit/work/service/VisitHistorizedWorkService';
import type VisitWorkCreationService from 'visit/work/service/VisitWorkCreationService';
import type VisitWorkService from 'visit/work/service/VisitWorkService';

declare module 'orvane/manager/ServiceManager' {
  interface Services {
    'visit-historized-work-service': VisitHistorizedWorkService;
    'visit-work-creation-service': VisitWorkCreationService;
    'visit-work-service': VisitWorkService;
  }
}

/**
 * Creating works reaches further than its list suggests: the commercial discount service depends
 * in turn on the visit delete service. The key visit-work-service is distinct from work-service,
 * on which it depends.
 */
export default [
  service('visit-historized-work-service', () => import('visit/work/service/VisitHistorizedWorkService'), {
    dependencies: ['article-store', 'room-store', 'visitHistorizedWork-store'],
  }),
  service('visit-work-creation-service', () => import('visit/work/service/VisitWorkCreationService'), {
    dependencies: [
      'visit/invOfFix/CommercialDiscountService',
      'visit/visit-info-service',
      'dilapidation/service/DilapidationService',
      'visitWork-store',
    ],
  }),
  service('visit-work-service', () => import('visit/work/service/VisitWorkService'), {
    dependencies: ['visitWork-store', 'work-service', 'parameter-manager', 'priceSchedule-store'],
  }),
];
