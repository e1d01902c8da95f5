/*
 * Registers the module's tables and its two services with the service manager. `tables` feeds both
 * sides: `tableServices` turns it into entries of the list at run time, and `Tables<typeof
 * tables>` gives their types. The two services are reached through `import()`, so their modules
 * load when that function is called, not with this list.
 */
import { table, tableServices, type Tables } from 'orvane/db/table';
import { service, serviceOfMany, type ServiceList } from 'orvane/manager/config/ServiceConfig';
import Article from 'work/model/entity/Article';
import ArticleComponent from 'work/model/entity/ArticleComponent';
import EstatePriceSchedule from 'work/model/entity/EstatePriceSchedule';
import PriceSchedule from 'work/model/entity/PriceSchedule';
import PriceScheduleLine from 'work/model/entity/PriceScheduleLine';
import Work from 'work/model/entity/Work';
import type WorkLocationService from 'work/model/service/WorkLocationService';
import type WorkService from 'work/model/service/WorkService';
import ArticleStore from 'work/model/store/ArticleStore';
import EstatePriceScheduleStore from 'work/model/store/EstatePriceScheduleStore';
import PriceScheduleLineStore from 'work/model/store/PriceScheduleLineStore';

/**
 * An entry pairs an entity with its table's name or with a store class. The third argument maps
 * attributes to columns, such as `idCompany` to `ID_SOCIETE`.
 */
const tables = {
  article: table(Article, ArticleStore),
  articleComponent: table(ArticleComponent, 'QN_ARTICLE_COMPONENTS'),
  priceScheduleLine: table(PriceScheduleLine, PriceScheduleLineStore),
  priceSchedule: table(PriceSchedule, 'QN_PRICE_SCHEDULES', { idCompany: 'ID_SOCIETE' }),
  estatePriceSchedule: table(EstatePriceSchedule, EstatePriceScheduleStore),
  'work/work': table(Work, 'QN_TRAVAUX', {
    number: 'NUMERO',
    idEstate: 'ID_PATRIMOINE',
    idSupplier: 'ID_FOURNISSEUR',
  }),
};

declare module 'orvane/manager/ServiceManager' {
  // Merges into the manager's own interface. A service that is added by hand to the list below
  // needs its type here too.
  interface Services extends Tables<typeof tables> {
    'workLocation-service': WorkLocationService;
    'work-service': WorkService;
  }
}

/**
 * The six dependencies of `workLocation-service` stand in the order of its constructor's
 * parameters, first the visited elements, then the catalogue's; change both together.
 */
export default [
  ...tableServices(tables),
  service('workLocation-service', () => import('work/model/service/WorkLocationService'), {
    dependencies: [
      'visitRoom-store',
      'visitRoomBuildingTrade-store',
      'visitRoomComponent-store',
      'room-store',
      'buildingTrade-store',
      'component-store',
    ],
  }),
  serviceOfMany('work-service', () => import('work/model/service/WorkService'), [
    'db',
    'article-store',
    'buildingTrade-store',
    'vat-store',
    'measurementUnit-store',
    'priceSchedule-store',
    'dilapidation/service/DilapidationService',
    'priceScheduleLine-store',
    'visit-store',
    'visitWork-store',
    'visitRoom-store',
    'visitRoomBuildingTrade-store',
    'visitRoomComponent-store',
    'component-store',
    'visit-info-service',
    'visit/discount-keeper',
    'visit/write-queue',
    'workLocation-service',
    'system/service-manager',
  ]),
] satisfies ServiceList;
