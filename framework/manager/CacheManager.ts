import type Config from 'orvane/Config';

/** Keeps files by their path, for a class that knows how to fetch them from the configured location. */
export default class CacheManager<F = unknown> {
  protected readonly location: string | undefined;
  protected readonly files = new Map<string, F>();

  constructor(config: Config) {
    this.location = config.get('location');
  }

  isCached(file: string): F | undefined {
    return this.files.get(file);
  }

  getCache(file: string): F | null {
    return this.isCached(file) ?? null;
  }
}
