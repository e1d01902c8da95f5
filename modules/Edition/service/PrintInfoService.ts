import type { Services } from 'orvane/manager/ServiceManager';
import sortFactory from 'cache/factory/sortFactory';
import type PrintConfig from 'edition/entity/PrintConfig';
import type PrintText from 'edition/entity/PrintText';
import groupBy from 'edition/tool/groupBy';

/** By the code of the document, then by that of the position: "AVS" before the signatures, "APS" after them. */
export type PrintTexts = Record<string, Record<string, { printTexts: PrintText[] }>>;

const byOrder = sortFactory<PrintConfig>('order');

/** Tells which free texts a company prints on its documents. */
export default class PrintInfoService {
  readonly #tree: Services['app/technical-tree'];

  constructor(tree: Services['app/technical-tree']) {
    this.#tree = tree;
  }

  /** For one type of condition report. Nothing when the texts can't be read: documents then go without them. */
  async getPrintConfig(
    type: string | null,
    idCompany: number | null | undefined,
  ): Promise<PrintTexts | undefined> {
    let rows: PrintConfig[];
    try {
      rows = await this.#tree.listElements('printConfig');
    } catch (error) {
      console.error('The print texts could not be read', error);
      return undefined;
    }
    const applies = (row: PrintConfig) =>
      (row.get('idCompany') || null) === (idCompany || null) &&
      row.get('printNature.visitIFType')?.get('reference') === type &&
      row.get('printText') &&
      row.get('printType.code') &&
      row.get('printPosition.code');
    return byCode(rows.filter(applies).sort(byOrder), 'printType.code', (ofDocument) =>
      byCode(ofDocument, 'printPosition.code', (placed) => ({
        printTexts: placed.flatMap((row) => row.get('printText') ?? []),
      })),
    );
  }
}

/** The codes are the office's: as entries, even "__proto__" is a name like any other. */
function byCode<T>(
  rows: readonly PrintConfig[],
  path: 'printType.code' | 'printPosition.code',
  gather: (rows: PrintConfig[]) => T,
): Record<string, T> {
  const groups = [...groupBy(rows, (row) => String(row.get(path)))];
  return Object.fromEntries(groups.map(([code, group]) => [code, gather(group)]));
}
