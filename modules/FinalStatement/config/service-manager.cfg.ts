/*
 * Registers the stores, entities and service of the final statement with the service manager. One
 * table definition ties each entity class to its store, and both the service list and the types of
 * the service names are derived from it.
 */
import { entityService, table, tableServices, type Tables } from 'orvane/db/table';
import { service, type ServiceList } from 'orvane/manager/config/ServiceConfig';
import VisitFinalStatement from 'statement/db/entity/VisitFinalStatement';
import VisitMeterStatement from 'statement/db/entity/VisitMeterStatement';
import VisitTenantStatement from 'statement/db/entity/VisitTenantStatement';
import { statementStore } from 'statement/db/store/statementStore';
import type FinalStatementService from 'statement/service/FinalStatementService';

/**
 * These keys reappear below with "-store" added, as dependencies of the service, so a renamed key
 * has to be changed there too.
 */
const tables = {
  'statement/visitFinalStatement': table(
    VisitFinalStatement,
    statementStore<VisitFinalStatement>('QN_VISIT_FINAL_STATEMENTS'),
  ),
  'statement/visitMeterStatement': table(
    VisitMeterStatement,
    statementStore<VisitMeterStatement>('QN_VISIT_METER_STATEMENTS'),
  ),
  'statement/visitTenantStatement': table(
    VisitTenantStatement,
    statementStore<VisitTenantStatement>('QN_VISIT_TENANT_STATEMENTS'),
  ),
};

/**
 * Merges the names into the manager's own interface, so that a lookup by name is typed.
 */
declare module 'orvane/manager/ServiceManager' {
  interface Services extends Tables<typeof tables> {
    'statement/visitFinalStatement': VisitFinalStatement;
    'statement/visitMeterStatement': VisitMeterStatement;
    'statement/visitTenantStatement': VisitTenantStatement;
    'statement/final-statement-service': FinalStatementService;
  }
}

/**
 * The service class is imported above as a type only; its module loads when the import function is
 * called.
 */
export default [
  ...tableServices(tables),
  entityService('statement/visitFinalStatement', VisitFinalStatement),
  entityService('statement/visitMeterStatement', VisitMeterStatement),
  entityService('statement/visitTenantStatement', VisitTenantStatement),
  service('statement/final-statement-service', () => import('statement/service/FinalStatementService'), {
    dependencies: [
      'statement/visitFinalStatement-store',
      'statement/visitMeterStatement-store',
      'statement/visitTenantStatement-store',
      'visit/visit-info-service',
      'work-service',
    ],
  }),
] satisfies ServiceList;
