import { table, type Tables } from 'orvane/db/table';
import type { ServiceList } from 'orvane/manager/config/ServiceConfig';
import PrintConfig from 'edition/entity/PrintConfig';
import PrintNature from 'edition/entity/PrintNature';
import PrintPosition from 'edition/entity/PrintPosition';
import PrintText from 'edition/entity/PrintText';
import PrintType from 'edition/entity/PrintType';

interface PrintTables {
  'edition/print-type': PrintType;
  'edition/print-position': PrintPosition;
  'edition/print-text': PrintText;
  'edition/print-nature': PrintNature;
  'edition/print-config': PrintConfig;
}

declare module 'orvane/manager/ServiceManager' {
  interface Services extends Tables<PrintTables> {}
}

export default [
  table('edition/print-type', PrintType, 'QN_PRINT_TYPES'),
  table('edition/print-position', PrintPosition, 'QN_PRINT_POSITIONS'),
  table('edition/print-text', PrintText, 'QN_PRINT_TEXTS'),
  table('edition/print-nature', PrintNature, 'QN_PRINT_NATURES'),
  table('edition/print-config', PrintConfig, 'QN_PRINT_CONFIGS'),
] satisfies ServiceList;
