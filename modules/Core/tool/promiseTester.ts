import Time from 'orvane/benchmark/Time';

declare global {
  interface Window {
    promiseTester?: typeof promiseTester;
  }
}

/** Logs how long a promise takes and how it ends; for the browser's console. */
export default async function promiseTester<T>(promise: T | Promise<T>, label = 'promise'): Promise<T> {
  const time = new Time('promiseTester');
  try {
    const result = await promise;
    time.message(`${label} OK :-) `);
    console.info('result:', result);
    return result;
  } catch (error) {
    time.message(`${label} KO :-( `);
    console.warn('error:', error);
    // The reason is in the console already.
    // oxlint-disable-next-line no-throw-literal
    throw undefined;
  }
}

window.promiseTester = promiseTester;
