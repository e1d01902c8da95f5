/*
 * Registers the services that load, copy, delete and process a visit as a whole. Their long
 * dependency lists are built from three shared groups of stores, each containing the one before.
 * The process service depends on the copy service, which depends on the loader and the visit
 * delete service; none of these points back.
 */
import { serviceOfMany } from 'orvane/manager/config/ServiceConfig';
import type DeleteService from 'visit/base/service/DeleteService';
import type VisitCopyService from 'visit/base/service/VisitCopyService';
import type VisitDeleteService from 'visit/base/service/VisitDeleteService';
import type DeepLoader from 'visit/estate/service/VisitInfoService';
import type GeneralStateProcess from 'visit/estate/service/VisitProcessService';

declare module 'orvane/manager/ServiceManager' {
  interface Services {
    'visit/visit-delete-service': VisitDeleteService;
    'delete-service': DeleteService;
    'visit-info-service': DeepLoader;
    'visit-copy-service': VisitCopyService;
    'visit-process-service': GeneralStateProcess;
  }
}

/**
 * As const keeps the literal keys; without it the array would be of plain strings, which no longer
 * name particular services. A store added here reaches all five services below.
 */
const ELEMENT_STORES = [
  'visitRoom-store',
  'visitRoomBuildingTrade-store',
  'visitRoomComponent-store',
] as const;
/**
 * What loading and copying have in common. An addition also reaches both delete services, through
 * DELETED.
 */
const CONTENT_STORES = [
  ...ELEMENT_STORES,
  'visitComment-store',
  'visitWork-store',
  'visitKey-store',
] as const;
/**
 * Eight stores: the six above, plus room meters and photos, which the copy service does not name.
 */
const DELETED = [...CONTENT_STORES, 'visitRoomMeter-store', 'photo-store'] as const;

/**
 * Of the two delete services, only the first also takes the discount keeper and the write queue.
 */
export default [
  serviceOfMany('visit/visit-delete-service', () => import('visit/base/service/VisitDeleteService'), [
    ...DELETED,
    'visit/discount-keeper',
    'visit/write-queue',
  ]),
  serviceOfMany('delete-service', () => import('visit/base/service/DeleteService'), DELETED),
  serviceOfMany('visit-info-service', () => import('visit/estate/service/VisitInfoService'), [
    ...CONTENT_STORES,
    'visit-store',
    'visitIF-store',
    'visitEstate-store',
    'visitRoomMeter-store',
    'visitMeter-store',
    'estate-store',
    'estate-service',
    'key-store',
    'visit/if/meter-catalogue',
    'visit-file-service',
    'visit/visit-room-building-trade-group-service',
    'priceScheduleLine-store',
    'priceSchedule-store',
    'article-store',
    'vat-store',
    'room-store',
    'buildingTrade-store',
    'component-store',
    'generalState-store',
    'fichier-store',
    'measurementUnit-store',
    'localization-store',
    'leavingReason-store',
    'agreement-store',
    'composition-store',
    'identity-store',
    'core/civility-store',
    'lease-store',
  ]),
  serviceOfMany('visit-copy-service', () => import('visit/base/service/VisitCopyService'), [
    ...CONTENT_STORES,
    'visit-store',
    'visitIF-store',
    'visitMeter-store',
    'visit-info-service',
    'visit/discount-keeper',
    'visit/visit-delete-service',
    'visit/visit-info-service',
    'visit-file-service',
    'work-service',
  ]),
  serviceOfMany('visit-process-service', () => import('visit/estate/service/VisitProcessService'), [
    ...ELEMENT_STORES,
    'buildingTrade-store',
    'component-store',
    'generalState-store',
    'visit-copy-service',
    'visit-info-service',
    'visit/visit-info-service',
  ]),
];
