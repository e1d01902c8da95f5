/** Reads one part of what the device holds. */
export default abstract class ExportAdapterInterface {
  /** The members that it adds to the dump. */
  abstract execute(): object | Promise<object>;
}
