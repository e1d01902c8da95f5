import type { ServiceList } from 'orvane/manager/config/ServiceConfig';
import inventoryServices from './inventory-services.cfg';
import tableServices from './table-services.cfg';
import transferServices from './transfer-services.cfg';

export default [tableServices, inventoryServices, transferServices] satisfies ServiceList;
