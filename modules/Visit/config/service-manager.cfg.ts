/*
 * Gathers the module's seven service lists into one. They stay nested, one array per subject, and
 * satisfies checks the result against ServiceList while keeping its precise type.
 */
import type { ServiceList } from 'orvane/manager/config/ServiceConfig';
import censusServices from './census-services.cfg';
import elementServices from './element-services.cfg';
import graphServices from './graph-services.cfg';
import inventoryServices from './inventory-services.cfg';
import tableServices from './table-services.cfg';
import transferServices from './transfer-services.cfg';
import workServices from './work-services.cfg';

export default [
  tableServices,
  inventoryServices,
  graphServices,
  transferServices,
  elementServices,
  workServices,
  censusServices,
] satisfies ServiceList;
