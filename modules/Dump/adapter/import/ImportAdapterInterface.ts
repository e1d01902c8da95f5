import type { Dump } from 'dump/service/Dump';

/** Puts one part of a dump in the place of what the device holds. */
export default abstract class ImportAdapterInterface {
  /** Comes before any adapter has put its part in place: what fails here keeps all of the dump off the device. */
  prepare(_dump: Dump): void | Promise<void> {}

  abstract execute(dump: Dump): void | Promise<void>;
}
