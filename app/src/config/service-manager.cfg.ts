/*
 * Declares two services whose classes are imported dynamically, and adds their types to the
 * service manager's registry, so that a lookup by name is typed. The first is built by a factory
 * that hands it the rules tying six kinds of record together through their foreign keys; the
 * second is declared without a factory.
 */
import { service, type ServiceList } from 'orvane/manager/config/ServiceConfig';
import TreeRuleConfig from 'cache/service/config/TreeRuleConfig';
import type TreeGenerator from 'cache/service/TreeGenerator';
import type PrintConfig from 'edition/entity/PrintConfig';
import type PrintNature from 'edition/entity/PrintNature';
import type PrintPosition from 'edition/entity/PrintPosition';
import type PrintText from 'edition/entity/PrintText';
import type PrintType from 'edition/entity/PrintType';
import type InventoryTree from 'visit/estate/census/InventoryTree';
import type VisitIFType from 'visit/invOfFix/entity/VisitIFType';

/**
 * These keys are also the names that the rules use, both as their own keys and in `dependencies`.
 */
interface TechnicalElements {
  visitIFType: VisitIFType;
  printConfig: PrintConfig;
  printNature: PrintNature;
  printPosition: PrintPosition;
  printText: PrintText;
  printType: PrintType;
}

/**
 * This merging has no effect at run time, so the names here have to be kept equal to those
 * registered below.
 */
declare module 'orvane/manager/ServiceManager' {
  interface Services {
    'app/technical-tree': TreeGenerator<TechnicalElements>;
    'app/inventory-tree': InventoryTree;
  }
}

/** What each document says for each company and type of condition report, all tied together. */
const technicalRules = () =>
  new TreeRuleConfig<TechnicalElements>({
    visitIFType: { store: 'visit/visit-if-type-store' },
    printConfig: {
      store: 'edition/print-config-store',
      dependencies: [
        { name: 'printType', key: 'idPrintType' },
        { name: 'printPosition', key: 'idPrintPosition' },
        { name: 'printText', key: 'idPrintText' },
        { name: 'printNature', key: 'idPrintNature' },
      ],
    },
    printNature: {
      store: 'edition/print-nature-store',
      dependencies: [{ name: 'visitIFType', key: 'idVisitIfType' }],
    },
    printPosition: { store: 'edition/print-position-store' },
    printText: {
      store: 'edition/print-text-store',
      dependencies: [{ name: 'printType', key: 'idPrintType' }],
    },
    printType: { store: 'edition/print-type-store' },
  });

export default [
  service('app/technical-tree', () => import('cache/service/TreeGenerator'), {
    dependencies: ['system/service-manager'],
    // The rules are made inside the factory, so none exist until the service is built.
    factory: (Tree, services) => new Tree<TechnicalElements>(services, technicalRules()),
  }),
  service('app/inventory-tree', () => import('visit/estate/census/InventoryTree'), {
    dependencies: ['system/service-manager'],
  }),
] satisfies ServiceList;
