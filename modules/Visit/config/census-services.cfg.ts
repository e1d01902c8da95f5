/*
 * Makes three estate services available by key: the declaration gives each key its type, the
 * exported list says how to load its module. The type imports vanish on compilation, so a module
 * is loaded here only when its import() function is called.
 */
import { service } from 'orvane/manager/config/ServiceConfig';
import type HousingModelService from 'visit/estate/service/HousingModelService';
import type IdSocieteService from 'visit/estate/service/IdSocieteService';
import type InventoryService from 'visit/estate/service/InventoryService';

declare module 'orvane/manager/ServiceManager' {
  interface Services {
    'visit/estate/InventoryService': InventoryService;
    'visit/estate/HousingModelService': HousingModelService;
    'visit/estate/IdSocieteService': IdSocieteService;
  }
}

/**
 * HousingModelService and InventoryService both build on the inventory tree; IdSocieteService
 * names no dependency.
 */
export default [
  service('visit/estate/InventoryService', () => import('visit/estate/service/InventoryService'), {
    dependencies: ['app/inventory-tree'],
  }),
  service('visit/estate/HousingModelService', () => import('visit/estate/service/HousingModelService'), {
    dependencies: ['app/inventory-tree'],
  }),
  service('visit/estate/IdSocieteService', () => import('visit/estate/service/IdSocieteService')),
];
