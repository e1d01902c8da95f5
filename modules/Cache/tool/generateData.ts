import type AbstractEntity from 'orvane/db/AbstractEntity';
import type TreeGenerator from 'cache/service/TreeGenerator';
import type { TreeSaveOptions } from 'cache/service/TreeGenerator';

type Data = Readonly<Record<string, unknown>>;

/** Creates and saves elements one after another; the first failure leaves out those that remain. */
export default async function generateData(
  tree: TreeGenerator,
  name: string,
  data: Data | readonly Data[],
  options?: TreeSaveOptions,
): Promise<AbstractEntity[]> {
  const elements: AbstractEntity[] = [];
  for (const record of [data].flat() as Data[]) {
    const element = await tree.createElement(name, record);
    await tree.saveElement(name, element, options);
    elements.push(element);
  }
  return elements;
}
