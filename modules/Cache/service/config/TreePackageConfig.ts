/** Types that are loaded together. */
export interface TreePackage {
  /** The type whose list stands for the package. */
  readonly entryPoint?: string;
  /** Loaded first, in this order. */
  readonly dependencies?: readonly string[];
}

export default class TreePackageConfig {
  readonly #packages = new Map<string, TreePackage>();

  constructor(packages: Readonly<Record<string, TreePackage>> = {}) {
    for (const [name, each] of Object.entries(packages)) this.set(name, each);
  }

  set(name: string, treePackage: TreePackage): this {
    this.#packages.set(name, treePackage);
    return this;
  }

  get(name: string): TreePackage {
    return this.#packages.get(name) ?? {};
  }

  has(name: string): boolean {
    return this.#packages.has(name);
  }
}
