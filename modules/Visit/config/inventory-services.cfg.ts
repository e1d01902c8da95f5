/*
 * Registers the services behind an inventory visit, among them those for its files, parameters,
 * meters, comments, discounts and works. Each key stands twice: in the declaration with its type,
 * and in the exported list with the function that loads its module and any keys it depends on. The
 * write queue, the meter catalogue and the file service sit low in the chain: others here depend
 * on them, and they depend on none of those. Callers then ask by key, as copyOldComments does for
 * the comment service and the write queue.
 */
import { service } from 'orvane/manager/config/ServiceConfig';
import type VisitFileService from 'visit/base/service/VisitFileService';
import type VisitStatusService from 'visit/base/service/VisitStatusService';
import type WriteQueue from 'visit/base/service/WriteQueue';
import type CommentModelService from 'visit/invOfFix/service/CommentModelService';
import type CommercialDiscountService from 'visit/invOfFix/service/CommercialDiscountService';
import type DiscountKeeper from 'visit/invOfFix/service/DiscountKeeper';
import type MeterCatalogue from 'visit/invOfFix/service/MeterCatalogue';
import type ParameterManager from 'visit/invOfFix/service/ParameterManager';
import type VisitCommentService from 'visit/invOfFix/service/VisitCommentService';
import type VisitIFSpecificService from 'visit/invOfFix/service/VisitIFSpecificService';
import type VisitInventoryOfFixturesService from 'visit/invOfFix/service/VisitInventoryOfFixturesService';
import type VisitProcessService from 'visit/invOfFix/service/VisitProcessService';
import type VisitRoomBuildingTradeGroupService from 'visit/invOfFix/service/VisitRoomBuildingTradeGroupService';
import type FixVisitWorkService from 'visit/work/service/FixVisitWorkService';

/**
 * The file has imports, which makes it a module, so this block adds to the existing Services
 * interface. Without any import or export, TypeScript would read it as the declaration of the
 * whole ServiceManager module.
 */
declare module 'orvane/manager/ServiceManager' {
  // Blocks like this one merge across files, and a key declared twice with different types does
  // not compile. Services['visitComment-service'] in copyOldComments gets its type from here.
  // Prefixes and capitals follow no single pattern, so a key has to be copied exactly.
  interface Services {
    'visit/write-queue': WriteQueue;
    'visit-file-service': VisitFileService;
    'visit/visit-status-service': VisitStatusService;
    'visit/if/parameter-manager': ParameterManager;
    'visit/if/visit-process-service': VisitProcessService;
    'visit/if/meter-catalogue': MeterCatalogue;
    'visitInventoryOfFixtures-service': VisitInventoryOfFixturesService;
    'VisitIFSpecific-service': VisitIFSpecificService;
    'visitComment-service': VisitCommentService;
    'commentModel-service': CommentModelService;
    'visit/visit-room-building-trade-group-service': VisitRoomBuildingTradeGroupService;
    'visit/discount-keeper': DiscountKeeper;
    'visit/invOfFix/CommercialDiscountService': CommercialDiscountService;
    'visit/work/fix-visit-work-service': FixVisitWorkService;
  }
}

/**
 * Near-identical keys name different services: visit/if/parameter-manager itself depends on
 * parameter-manager, and the fixtures service needs visit-info-service where the commercial
 * discount needs visit/visit-info-service. The file and process services name the same write
 * queue, as does the visit delete service in the transfer list, so that their saves can take
 * turns. Before adding a dependency, follow the chain to its end: visitComment-service leads to
 * visit-file-service, which leads to visit/write-queue, which needs nothing. A link from the queue
 * back to comments would close a circle.
 */
export default [
  service('visit/write-queue', () => import('visit/base/service/WriteQueue')),
  service('visit-file-service', () => import('visit/base/service/VisitFileService'), {
    dependencies: [
      'fichier-store',
      'hardware-interface',
      'visitFichier-store',
      'edition/print-type-store',
      'photo-store',
      'visit/write-queue',
      'db',
    ],
  }),
  service('visit/visit-status-service', () => import('visit/base/service/VisitStatusService')),
  service('visit/if/parameter-manager', () => import('visit/invOfFix/service/ParameterManager'), {
    dependencies: [
      'parameter-manager',
      'visit-store',
      'visitEstate-store',
      'estate-store',
      'localization-store',
    ],
  }),
  service('visit/if/visit-process-service', () => import('visit/invOfFix/service/VisitProcessService'), {
    dependencies: [
      'visit/if/parameter-manager',
      'visit-store',
      'visitIF-store',
      'visit/write-queue',
      'statement/final-statement-service',
      'work-service',
    ],
  }),
  service('visit/if/meter-catalogue', () => import('visit/invOfFix/service/MeterCatalogue'), {
    dependencies: ['meter-store', 'meterType-store', 'invOfFix/meterTypeNature-store', 'meterLocation-store'],
  }),
  service(
    'visitInventoryOfFixtures-service',
    () => import('visit/invOfFix/service/VisitInventoryOfFixturesService'),
    {
      dependencies: [
        'visit-store',
        'visitEstate-store',
        'visitIF-store',
        'visit-info-service',
        'estate-service',
        'key-store',
        'visit/if/meter-catalogue',
        'visitComment-store',
      ],
    },
  ),
  service('VisitIFSpecific-service', () => import('visit/invOfFix/service/VisitIFSpecificService'), {
    dependencies: ['key-store', 'visitKey-store', 'visitMeter-store', 'visit/if/meter-catalogue'],
  }),
  service('visitComment-service', () => import('visit/invOfFix/service/VisitCommentService'), {
    dependencies: ['visitComment-store', 'visit-file-service'],
  }),
  service('commentModel-service', () => import('visit/invOfFix/service/CommentModelService'), {
    dependencies: ['commentModel-store', 'visitRoom-store'],
  }),
  service(
    'visit/visit-room-building-trade-group-service',
    () => import('visit/invOfFix/service/VisitRoomBuildingTradeGroupService'),
    {
      dependencies: ['visitRoomBuildingTrade-store'],
    },
  ),
  service('visit/discount-keeper', () => import('visit/invOfFix/service/DiscountKeeper'), {
    dependencies: ['visitWork-store'],
  }),
  service(
    'visit/invOfFix/CommercialDiscountService',
    () => import('visit/invOfFix/service/CommercialDiscountService'),
    {
      dependencies: ['visit/visit-delete-service', 'visit/visit-info-service'],
    },
  ),
  service('visit/work/fix-visit-work-service', () => import('visit/work/service/FixVisitWorkService')),
];
