/*
 * Registers the visit graph. Its key differs from visit-info-service, the deep loader, only by the
 * prefix, and both are in use.
 */
import { serviceOfMany } from 'orvane/manager/config/ServiceConfig';
import { NEEDS } from 'visit/base/graph/needs';
import type VisitGraph from 'visit/base/service/VisitInfoService';

declare module 'orvane/manager/ServiceManager' {
  interface Services {
    'visit/visit-info-service': VisitGraph;
  }
}

export default [
  serviceOfMany('visit/visit-info-service', () => import('visit/base/service/VisitInfoService'), NEEDS),
];
