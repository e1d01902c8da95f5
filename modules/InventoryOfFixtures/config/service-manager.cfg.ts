/*
 * Declares the tables and the service of this module to the service manager. The tables map is the
 * one source for both sides: tableServices turns it into registrations at run time, and Tables
 * derives the matching types. The entities and stores are imported up front, while the service's
 * own module is loaded through a dynamic import.
 */
import { table, tableServices, type Tables } from 'orvane/db/table';
import { service, type ServiceList } from 'orvane/manager/config/ServiceConfig';
import CommentModel from 'invOfFix/model/entity/CommentModel';
import Key from 'invOfFix/model/entity/Key';
import LeavingReason from 'invOfFix/model/entity/LeavingReason';
import Meter from 'invOfFix/model/entity/Meter';
import MeterDetail from 'invOfFix/model/entity/MeterDetail';
import MeterLocation from 'invOfFix/model/entity/MeterLocation';
import MeterPricing from 'invOfFix/model/entity/MeterPricing';
import MeterType from 'invOfFix/model/entity/MeterType';
import MeterTypeNature from 'invOfFix/model/entity/MeterTypeNature';
import type InventoryOfFixtureService from 'invOfFix/model/service/InventoryOfFixtureService';
import CommentModelStore from 'invOfFix/model/store/CommentModelStore';
import KeyStore from 'invOfFix/model/store/KeyStore';
import MeterDetailStore from 'invOfFix/model/store/MeterDetailStore';
import MeterPricingStore from 'invOfFix/model/store/MeterPricingStore';

/**
 * A plain table gives its SQL name; one with queries of its own gives a store class, which holds
 * the name in _table. The keys matter elsewhere: meterType is asked for as 'meterType-store'
 * below.
 */
const tables = {
  key: table(Key, KeyStore),
  meter: table(Meter, 'QN_METERS'),
  meterLocation: table(MeterLocation, 'QN_METER_LOCATIONS'),
  meterType: table(MeterType, 'QN_METER_TYPES'),
  meterDetail: table(MeterDetail, MeterDetailStore),
  meterPricing: table(MeterPricing, MeterPricingStore),
  commentModel: table(CommentModel, CommentModelStore),
  leavingReason: table(LeavingReason, 'QN_LEAVING_REASONS'),
  'invOfFix/meterTypeNature': table(MeterTypeNature, 'QN_METER_TYPE_NATURES'),
};

declare module 'orvane/manager/ServiceManager' {
  interface Services extends Tables<typeof tables> {
    'inventoryOfFixture-service': InventoryOfFixtureService;
  }
}

/**
 * The three dependencies stand in the order of the service's constructor parameters: types,
 * natures, locations.
 */
export default [
  ...tableServices(tables),
  service('inventoryOfFixture-service', () => import('invOfFix/model/service/InventoryOfFixtureService'), {
    dependencies: ['meterType-store', 'invOfFix/meterTypeNature-store', 'meterLocation-store'],
  }),
] satisfies ServiceList;
