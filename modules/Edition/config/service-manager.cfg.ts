/*
 * Registers the print tables, document builders and preview adapters of the edition module under
 * names, and gives the type checker the class that stands behind each name. The table map feeds
 * both sides: its type goes into the service interface and its entries into the exported list. The
 * other services are written twice, once in the interface and once in the list, so a new one goes
 * into both. Their classes are imported here as types only and fetched through the `import()`
 * functions of the list, so reading this configuration doesn't load the builders.
 */
import type Config from 'orvane/Config';
import { table, tableServices, type Tables } from 'orvane/db/table';
import { service, serviceOfMany, type ServiceList } from 'orvane/manager/config/ServiceConfig';
import type AllPrintAdapter from 'edition/EDL/adapter/AllPrintAdapter';
import type FinalStatementPrintAdapter from 'edition/EDL/adapter/FinalStatementPrintAdapter';
import type KeysAndMetersPrintAdapter from 'edition/EDL/adapter/KeysAndMetersPrintAdapter';
import type ObservationAnnexPrintAdapter from 'edition/EDL/adapter/ObservationAnnexPrintAdapter';
import type ObservationsPrintAdapter from 'edition/EDL/adapter/ObservationsPrintAdapter';
import type TenantWorksAndKeysPrintAdapter from 'edition/EDL/adapter/TenantWorksAndKeysPrintAdapter';
import type TenantWorksPrintAdapter from 'edition/EDL/adapter/TenantWorksPrintAdapter';
import type WithdrawalOrdersPrintAdapter from 'edition/EDL/adapter/WithdrawalOrdersPrintAdapter';
import type ConstatEdition from 'edition/EDL/model/ConstatEdition';
import type FinalStatementEdition from 'edition/EDL/model/FinalStatementEdition';
import type VisitKeyListHelper from 'edition/EDL/preview/helper/VisitKeyListHelper';
import type VisitWorkListHelper from 'edition/EDL/preview/helper/VisitWorkListHelper';
import type KeysAndMetersPreviewAdapter from 'edition/EDL/preview/KeysAndMetersPreviewAdapter';
import type ObservationAnnexPreviewAdapter from 'edition/EDL/preview/ObservationAnnexPreviewAdapter';
import type ObservationsPreviewAdapter from 'edition/EDL/preview/ObservationsPreviewAdapter';
import type TenantWorksAndKeysPreviewAdapter from 'edition/EDL/preview/TenantWorksAndKeysPreviewAdapter';
import type TenantWorksPreviewAdapter from 'edition/EDL/preview/TenantWorksPreviewAdapter';
import PrintConfig from 'edition/entity/PrintConfig';
import PrintNature from 'edition/entity/PrintNature';
import PrintPosition from 'edition/entity/PrintPosition';
import PrintText from 'edition/entity/PrintText';
import PrintType from 'edition/entity/PrintType';
import type PrintInfoService from 'edition/service/PrintInfoService';
import type PrintService from 'edition/service/PrintService';

/**
 * The keys are service names and the second arguments are database table names. One line here is
 * enough for a new table: `Tables<typeof tables>` takes its type from it, and
 * `tableServices(tables)` its registration. The constant carries no type annotation on purpose of
 * that: a wide one such as a record of strings would lose the literal keys, and with them the
 * typed names. The entity classes are imported as values, unlike the services, because `table` is
 * handed the class itself.
 */
const tables = {
  'edition/print-type': table(PrintType, 'QN_PRINT_TYPES'),
  'edition/print-position': table(PrintPosition, 'QN_PRINT_POSITIONS'),
  'edition/print-text': table(PrintText, 'QN_PRINT_TEXTS'),
  'edition/print-nature': table(PrintNature, 'QN_PRINT_NATURES'),
  'edition/print-config': table(PrintConfig, 'QN_PRINT_CONFIGS'),
};

/**
 * This merges with the `Services` interface of the service manager's module, so the path must be
 * the very module that declares it. It exists for the type checker alone and leaves nothing at run
 * time: a name added here without an entry in the exported list has a type, but this configuration
 * registers no service for it.
 */
declare module 'orvane/manager/ServiceManager' {
  // The keys must be spelled exactly as in the exported list, "edition/all-print-adaptater"
  // included, since callers ask for the services by these strings. Six of the single-document
  // builders are also reached by a name put together at run time: the print test appends
  // "-print-adapter" to a short name, so "keys-meters" gives "keys-meters-print-adapter". Renaming
  // one of them means changing that short name too, and a builder that leaves out the ending no
  // longer fits the pattern.
  interface Services extends Tables<typeof tables> {
    'edition-config': Config;
    'print-service': PrintService;
    'print-info-service': PrintInfoService;
    'edition/all-print-adaptater': AllPrintAdapter;
    'observations-print-adapter': ObservationsPrintAdapter;
    'observation-annex-print-adapter': ObservationAnnexPrintAdapter;
    'keys-meters-print-adapter': KeysAndMetersPrintAdapter;
    'tenant-works-print-adapter': TenantWorksPrintAdapter;
    'tenant-works-keys-print-adapter': TenantWorksAndKeysPrintAdapter;
    'withdrawal-order-print-adapter': WithdrawalOrdersPrintAdapter;
    'final-statement-print-adapter': FinalStatementPrintAdapter;
    'edition/EDL/model/ConstatEdition': ConstatEdition;
    'edition/EDL/model/FinalStatementEdition': FinalStatementEdition;
    'edition/visit-key-list-helper': VisitKeyListHelper;
    'edition/visit-work-list-helper': VisitWorkListHelper;
    'edition/observations-preview-adapter': ObservationsPreviewAdapter;
    'edition/observation-annex-preview-adapter': ObservationAnnexPreviewAdapter;
    'edition/keys-meters-preview-adapter': KeysAndMetersPreviewAdapter;
    'edition/tenant-works-preview-adapter': TenantWorksPreviewAdapter;
    'edition/tenant-works-keys-preview-adapter': TenantWorksAndKeysPreviewAdapter;
  }
}

/** What each document with a stylesheet of its own is read with. */
const SINGLE = [
  'edition-config',
  'auth-session',
  'visit-info-service',
  'visit-store',
  'estate-store',
  'estate-service',
  'estate/logo-service',
  'visit/if/parameter-manager',
] as const;

/**
 * Seven builders start from `SINGLE`, so a name added there or moved reaches all of them at once.
 * What a builder needs beyond it comes after the shared eight: withdrawal orders end up with nine
 * names, the final statement with eleven. The builder of all documents spells out its own twelve,
 * in another order and without "edition-config", so a change to `SINGLE` doesn't touch it.
 * "visit-info-service" and "visit/visit-info-service" are two different names, and the final
 * statement's builder asks for both. `satisfies` checks the list while keeping its inferred type.
 */
export default [
  ...tableServices(tables),
  service('edition-config', () => import('orvane/Config'), { configKey: 'edition' }),
  service('print-service', () => import('edition/service/PrintService'), {
    dependencies: ['hardware-interface'],
  }),
  service('print-info-service', () => import('edition/service/PrintInfoService'), {
    dependencies: ['app/technical-tree'],
  }),
  serviceOfMany('edition/all-print-adaptater', () => import('edition/EDL/adapter/AllPrintAdapter'), [
    'visit-info-service',
    'visit-store',
    'estate-store',
    'estate-service',
    'auth-session',
    'visit-work-service',
    'estate/logo-service',
    'visit/if/parameter-manager',
    'visit/visit-info-service',
    'core/PriceNumberToLetterConvert',
    'print-info-service',
    'statement/final-statement-service',
  ]),
  serviceOfMany(
    'observations-print-adapter',
    () => import('edition/EDL/adapter/ObservationsPrintAdapter'),
    SINGLE,
  ),
  serviceOfMany(
    'observation-annex-print-adapter',
    () => import('edition/EDL/adapter/ObservationAnnexPrintAdapter'),
    SINGLE,
  ),
  serviceOfMany(
    'keys-meters-print-adapter',
    () => import('edition/EDL/adapter/KeysAndMetersPrintAdapter'),
    SINGLE,
  ),
  serviceOfMany('tenant-works-print-adapter', () => import('edition/EDL/adapter/TenantWorksPrintAdapter'), [
    ...SINGLE,
    'work-service',
    'core/PriceNumberToLetterConvert',
  ]),
  serviceOfMany(
    'tenant-works-keys-print-adapter',
    () => import('edition/EDL/adapter/TenantWorksAndKeysPrintAdapter'),
    [...SINGLE, 'work-service', 'core/PriceNumberToLetterConvert'],
  ),
  serviceOfMany(
    'withdrawal-order-print-adapter',
    () => import('edition/EDL/adapter/WithdrawalOrdersPrintAdapter'),
    [...SINGLE, 'visit-work-service'],
  ),
  serviceOfMany(
    'final-statement-print-adapter',
    () => import('edition/EDL/adapter/FinalStatementPrintAdapter'),
    [
      ...SINGLE,
      'visit/visit-info-service',
      'core/PriceNumberToLetterConvert',
      'statement/final-statement-service',
    ],
  ),
  serviceOfMany('edition/EDL/model/ConstatEdition', () => import('edition/EDL/model/ConstatEdition'), [
    'visitEstate-store',
    'visitRoom-store',
    'visitRoomBuildingTrade-store',
    'visitRoomComponent-store',
    'estate-store',
    'room-store',
    'buildingTrade-store',
    'component-store',
    'generalState-store',
  ]),
  serviceOfMany(
    'edition/EDL/model/FinalStatementEdition',
    () => import('edition/EDL/model/FinalStatementEdition'),
    [
      'visit-info-service',
      'visitIF-store',
      'visitEstate-store',
      'visitWork-store',
      'meterDetail-store',
      'meterPricing-store',
      'visit/if/parameter-manager',
    ],
  ),
  service('edition/visit-key-list-helper', () => import('edition/EDL/preview/helper/VisitKeyListHelper')),
  service('edition/visit-work-list-helper', () => import('edition/EDL/preview/helper/VisitWorkListHelper')),
  service(
    'edition/observations-preview-adapter',
    () => import('edition/EDL/preview/ObservationsPreviewAdapter'),
  ),
  service(
    'edition/observation-annex-preview-adapter',
    () => import('edition/EDL/preview/ObservationAnnexPreviewAdapter'),
  ),
  service(
    'edition/keys-meters-preview-adapter',
    () => import('edition/EDL/preview/KeysAndMetersPreviewAdapter'),
    { dependencies: ['edition/visit-key-list-helper'] },
  ),
  service(
    'edition/tenant-works-preview-adapter',
    () => import('edition/EDL/preview/TenantWorksPreviewAdapter'),
    { dependencies: ['edition/visit-work-list-helper'] },
  ),
  service(
    'edition/tenant-works-keys-preview-adapter',
    () => import('edition/EDL/preview/TenantWorksAndKeysPreviewAdapter'),
    { dependencies: ['edition/visit-work-list-helper', 'edition/visit-key-list-helper'] },
  ),
] satisfies ServiceList;
