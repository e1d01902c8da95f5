import { table, tableServices, type Tables } from 'orvane/db/table';
import type { ServiceList } from 'orvane/manager/config/ServiceConfig';
import PrintConfig from 'edition/entity/PrintConfig';
import PrintNature from 'edition/entity/PrintNature';
import PrintPosition from 'edition/entity/PrintPosition';
import PrintText from 'edition/entity/PrintText';
import PrintType from 'edition/entity/PrintType';

const tables = {
  'edition/print-type': table(PrintType, 'QN_PRINT_TYPES'),
  'edition/print-position': table(PrintPosition, 'QN_PRINT_POSITIONS'),
  'edition/print-text': table(PrintText, 'QN_PRINT_TEXTS'),
  'edition/print-nature': table(PrintNature, 'QN_PRINT_NATURES'),
  'edition/print-config': table(PrintConfig, 'QN_PRINT_CONFIGS'),
};

declare module 'orvane/manager/ServiceManager' {
  interface Services extends Tables<typeof tables> {}
}

export default tableServices(tables) satisfies ServiceList;
