import { onTestFinished, vi } from 'vitest';

/** For tests: the disk has no room for this text of the device's state, nor for those that are written with it. */
export default function refuseState(name: string): { mend: () => void } {
  const put = Reflect.get(IDBObjectStore.prototype, 'put');
  const silenced = vi.spyOn(console, 'error').mockReturnValue();
  const refusal = vi.spyOn(IDBObjectStore.prototype, 'put');
  refusal.mockImplementation(function (this: IDBObjectStore, value: unknown, key) {
    if (key !== name) return put.call(this, value, key);
    this.transaction.abort();
    throw new DOMException('No room', 'QuotaExceededError');
  });
  onTestFinished(() => {
    refusal.mockRestore();
    silenced.mockRestore();
  });
  return { mend: () => refusal.mockRestore() };
}
