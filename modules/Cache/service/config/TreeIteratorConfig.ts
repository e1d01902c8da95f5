import type AbstractTreeIterator from 'cache/service/iterator/AbstractTreeIterator';

type IteratorClass = new (value: never) => AbstractTreeIterator;

/** The ways to walk a tree, by name. */
export default class TreeIteratorConfig {
  readonly #classes = new Map<string, IteratorClass>();

  constructor(classes: Readonly<Record<string, IteratorClass>> = {}) {
    for (const [name, type] of Object.entries(classes)) this.set(name, type);
  }

  set(name: string, type: IteratorClass): this {
    this.#classes.set(name, type);
    return this;
  }

  /** A function that makes a new iterator over the value given to it. */
  get(name: string): ((value: unknown) => AbstractTreeIterator) | undefined {
    const type = this.#classes.get(name);
    return type && ((value) => new type(value as never));
  }

  has(name: string): boolean {
    return this.#classes.has(name);
  }
}
