import { registerCache } from 'orvane/base/caches';
import type AbstractEntity from 'orvane/db/AbstractEntity';
import type { SaveOptions } from 'orvane/db/AbstractEntity';
import type ServiceManager from 'orvane/manager/ServiceManager';
import TreePackageConfig from './config/TreePackageConfig';
import type TreeIteratorConfig from './config/TreeIteratorConfig';
import type TreeRuleConfig from './config/TreeRuleConfig';
import type { Elements } from './config/TreeRuleConfig';
import type AbstractTreeIterator from './iterator/AbstractTreeIterator';
import TreeContent from './TreeContent';

export interface TreeSaveOptions extends SaveOptions {
  /** Leaves missing parents missing. */
  readonly noAutoCreate?: boolean;
}

/**
 * Turns tables into a tree of linked entities, as its rules say, and keeps it in step with them. `E` names the
 * elements of each type:
 *
 *     const tree: TreeGenerator<{ printConfig: PrintConfig; printType: PrintType }>;
 *     for (const config of await tree.listElements('printConfig')) config.get('printType.label');
 */
export default class TreeGenerator<E extends Elements<E> = Elements> {
  readonly #services: ServiceManager;
  readonly #rules: TreeRuleConfig;
  readonly #packages: TreePackageConfig;
  readonly #iterators: TreeIteratorConfig | undefined;
  #content: TreeContent;

  constructor(
    services: ServiceManager,
    rules: TreeRuleConfig,
    packages = new TreePackageConfig(),
    iterators?: TreeIteratorConfig,
  ) {
    this.#services = services;
    this.#rules = rules;
    this.#packages = packages;
    this.#iterators = iterators;
    this.#content = new TreeContent(services, rules);
    registerCache(this, (tree) => tree.clearCache());
  }

  /** The elements of a type, or those of a package's entry point. The list is the tree's own. */
  async listElements<N extends keyof E & string>(name: N): Promise<E[N][]> {
    return (await this.#load(name)).list as E[N][];
  }

  async getElement<N extends keyof E & string>(name: N, key: string | number): Promise<E[N] | undefined> {
    const { content } = await this.#load(name);
    return content.find(this.#entryPoint(name), key) as E[N] | undefined;
  }

  async hasElement(name: keyof E & string, key: string | number): Promise<boolean> {
    const element = await this.getElement(name, key);
    console.log('hasElement', element);
    return element !== undefined;
  }

  /** A new element, neither saved nor in the tree. */
  async createElement<N extends keyof E & string>(
    name: N,
    data: Parameters<E[N]['fromArray']>[0] = {},
  ): Promise<E[N]> {
    return (await this.#content.create(name, data)) as E[N];
  }

  /** Saves an element, with the parents that it lacks, and puts it in its place in the tree. */
  async saveElement<N extends keyof E & string>(
    name: N,
    element: E[N],
    options: TreeSaveOptions = {},
  ): Promise<unknown> {
    return this.#save(name, element, options);
  }

  /** Deletes the children that the element holds, then the element. Whoever is still stored stays in the tree. */
  async deleteElement<N extends keyof E & string>(name: N, element: E[N]): Promise<boolean> {
    return this.#delete(name, element);
  }

  clearCache(): this {
    this.#content = new TreeContent(this.#services, this.#rules);
    return this;
  }

  getIterator(name: string, value: unknown): AbstractTreeIterator | undefined {
    return this.#iterators?.get(name)?.(value);
  }

  /** A load during which the tree was emptied begins again: its parents and its children may not be of the same data. */
  async #load(name: string): Promise<{ content: TreeContent; list: AbstractEntity[] }> {
    const content = this.#content;
    const types = this.#packages.has(name) ? (this.#packages.get(name).dependencies ?? []) : [name];
    for (const type of types) await content.load(type);
    const list = await content.list(this.#entryPoint(name));
    return content === this.#content ? { content, list } : this.#load(name);
  }

  #entryPoint(name: string): string {
    return this.#packages.has(name) ? (this.#packages.get(name).entryPoint ?? '') : name;
  }

  async #save(name: string, element: AbstractEntity, options: TreeSaveOptions): Promise<unknown> {
    const content = this.#content;
    const isNew = options.forceInsert === true || !element.hasIdentity();
    content.inject(name, element, { reverse: true, hashMaps: true, init: !isNew });
    if (!options.noAutoCreate) await this.#createParents(name, element, content);
    const result = await element.save(options);
    content.inject(name, element, { reverse: !isNew, hashMaps: !isNew });
    if (isNew) await content.add(name, element);
    content.link(name, element);
    return result;
  }

  async #createParents(name: string, element: AbstractEntity, content: TreeContent): Promise<void> {
    for (const tie of this.#rules.getTies(name)) {
      const isNamed = tie.keys.every((key) => element.get(key));
      if (!tie.autoCreate || !isNamed || content.findParent(tie, element)) continue;
      const values: Record<string, unknown> = {};
      for (const [attribute, source] of Object.entries(tie.autoCreate)) {
        if (source) values[attribute] = element.get(source);
      }
      const parent = await content.create(tie.parent, values);
      await this.#save(tie.parent, parent, {});
    }
  }

  async #delete(name: string, element: AbstractEntity): Promise<boolean> {
    for (const { name: type, listAttribute } of this.#rules.getReverseDependencies(name)) {
      for (const child of childrenOf(element, listAttribute)) {
        // A child left behind would hang below a row that no longer exists.
        if (!(await this.#delete(type, child)) && child.hasIdentity()) return false;
      }
    }
    try {
      const deleted = await element.delete();
      if (deleted || !element.hasIdentity()) await this.#content.remove(name, element);
      return deleted;
    } catch (error) {
      console.error(error);
      throw error;
    }
  }
}

/** The children, as they are before any of them is deleted and leaves the list. */
function childrenOf(element: AbstractEntity, attribute: string): AbstractEntity[] {
  const held = element.get(attribute) as { valueOf(): AbstractEntity | readonly AbstractEntity[] } | null;
  const children = held?.valueOf();
  return children ? [children].flat() : [];
}
