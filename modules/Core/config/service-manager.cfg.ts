/*
 * Gathers the core services: those made from the tables, the form services, a converter, a file
 * service and a manager of four caches. The table map serves twice, at run time to make the
 * services and at compile time to type them, so a table added there needs no other declaration.
 * The caches stand on the stores of their tables, which are therefore named as dependencies.
 */
import { table, tableServices, type Tables } from 'orvane/db/table';
import Cache from 'orvane/base/Cache';
import { service, type ServiceList } from 'orvane/manager/config/ServiceConfig';
import type CacheManager from 'cache/service/CacheManager';
import Civility from 'core/entity/Civility';
import Fichier from 'core/entity/Fichier';
import GeneralState from 'core/entity/GeneralState';
import Identity from 'core/entity/Identity';
import Localization from 'core/entity/Localization';
import MeasurementUnit from 'core/entity/MeasurementUnit';
import Vat from 'core/entity/Vat';
import type FileService from 'core/service/FileService';
import GeneralStateStore from 'core/store/GeneralStateStore';
import IdentityStore from 'core/store/IdentityStore';
import type PriceNumberToLetterConverter from 'core/tool/PriceNumberToLetterConverter';
import formServices from './form-services.cfg';

/**
 * Two names, 'fichier' and 'core/file', lead to the same entity and the same table.
 */
const tables = {
  identity: table(Identity, IdentityStore),
  fichier: table(Fichier, 'QNR_FICHIERS'),
  'core/file': table(Fichier, 'QNR_FICHIERS'),
  localization: table(Localization, 'QN_LOCALIZATIONS'),
  vat: table(Vat, 'QN_VAT'),
  measurementUnit: table(MeasurementUnit, 'QN_MEASUREMENT_UNITS'),
  generalState: table(GeneralState, GeneralStateStore),
  'core/civility': table(Civility, 'QNR_CIVILITES', { abbreviation: 'ABREVIATION' }),
};

/**
 * Caches are keyed by number, and null stands for a row that was not found. The pictogram key is
 * not the id of the file but that of the pictogram it belongs to: key 7 looks for the first file
 * with reftable 'QN_PICTOGRAMS', refid 7 and refsubid 1.
 */
interface CoreCaches {
  identity: Cache<number, Identity | null>;
  pictogram: Cache<number, Fichier | null>;
  localization: Cache<number, Localization | null>;
  vat: Cache<number, Vat | null>;
}

declare module 'orvane/manager/ServiceManager' {
  interface Services extends Tables<typeof tables> {
    'core/PriceNumberToLetterConvert': PriceNumberToLetterConverter;
    'cache-manager/core': CacheManager<CoreCaches>;
    'core/file-service': FileService;
  }
}

export default [
  ...tableServices(tables),
  formServices,
  service('core/PriceNumberToLetterConvert', () => import('core/tool/PriceNumberToLetterConverter')),
  service('cache-manager/core', () => import('cache/service/CacheManager'), {
    dependencies: ['identity-store', 'fichier-store', 'localization-store', 'vat-store'],
    // The four stores arrive in the order of the dependencies above.
    factory: (Manager, identities, files, localizations, rates) =>
      new Manager<CoreCaches>({
        identity: identities.cacheById(),
        pictogram: new Cache((refid) => files.first({ reftable: 'QN_PICTOGRAMS', refid, refsubid: 1 })),
        localization: localizations.cacheById(),
        vat: rates.cacheById(),
      }),
  }),
  service('core/file-service', () => import('core/service/FileService'), {
    dependencies: ['fichier-store', 'hardware-interface'],
  }),
] satisfies ServiceList;
