/**
 * One transaction on a small store of the browser's own, on disk when it resolves. It has a connection of its own:
 * browsers cut those of a page that sleeps.
 */
export default async function onDisk<T>(
  name: string,
  mode: IDBTransactionMode,
  work: (store: IDBObjectStore) => T,
): Promise<T> {
  const connection = await connect(name);
  try {
    const transaction = connection.transaction(name, mode, { durability: 'strict' });
    const outcome = work(transaction.objectStore(name));
    await new Promise((resolve, reject) => {
      transaction.addEventListener('complete', resolve);
      transaction.addEventListener('abort', () => reject(transaction.error));
    });
    return outcome;
  } finally {
    connection.close();
  }
}

function connect(name: string): Promise<IDBDatabase> {
  return new Promise((resolve, reject) => {
    const request = indexedDB.open(name);
    request.addEventListener('upgradeneeded', () => request.result.createObjectStore(name));
    request.addEventListener('success', () => resolve(request.result));
    request.addEventListener('error', () => reject(request.error));
  });
}
