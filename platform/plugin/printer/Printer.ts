import PrintError, { REFUSAL } from './PrintError';
import type { Answer, Job } from './protocol';

/** In milliseconds. The largest home takes a few seconds, and ten times as long on an old tablet. */
const TIME_LIMIT = 180_000;

/** A document is stored and shown as soon as it is printed: older ones would only take up memory. */
const FILES_KEPT = 3;

/** In characters. Handed over at once, a report with sixty photos would hold the page up for half a second. */
const SLICE = 3_000_000;

/** The browser's own PDF plugin. Its files last as long as the page. */
export default class Printer {
  readonly #files = new Map<string, string>();
  readonly #timeLimit: number;

  constructor(timeLimit = TIME_LIMIT) {
    this.#timeLimit = timeLimit;
  }

  async print(filename: string, xml: string, stylesheet: string): Promise<void> {
    const content = await this.#render(xml, stylesheet);
    this.#files.delete(filename);
    this.#files.set(filename, content);
    for (const name of [...this.#files.keys()].slice(0, -FILES_KEPT)) this.#files.delete(name);
  }

  /** As Base64 text. */
  load(filename: string): string {
    const content = this.#files.get(filename);
    if (content === undefined) throw new PrintError(`No printed file is named "${filename}"`);
    return content;
  }

  /** Each print has a worker of its own: its end gives back all that the two engines have taken. */
  async #render(xml: string, stylesheet: string): Promise<string> {
    const worker = new Worker(new URL('./worker.ts', import.meta.url), { type: 'module' });
    let timer: ReturnType<typeof setTimeout> | undefined;
    try {
      const answer = await new Promise<Answer>((resolve, reject) => {
        const late = `${REFUSAL} : le document met trop de temps à se composer. Imprimez les éditions une par une.`;
        timer = setTimeout(() => resolve({ failure: late }), this.#timeLimit);
        worker.addEventListener('message', ({ data }: MessageEvent<Answer>) => resolve(data));
        worker.addEventListener('error', ({ message }) =>
          resolve({ failure: message || 'No printing worker' }),
        );
        handOver(worker, xml, stylesheet).catch(reject);
      });
      if ('failure' in answer) throw new PrintError(answer.failure);
      return answer.content;
    } finally {
      clearTimeout(timer);
      worker.terminate();
    }
  }
}

async function handOver(worker: Worker, xml: string, stylesheet: string): Promise<void> {
  const slices: Uint8Array<ArrayBuffer>[] = [];
  for (let start = 0; start < xml.length;) {
    await new Promise((resolve) => setTimeout(resolve));
    const tag = xml.indexOf('<', start + SLICE);
    const end = tag < 0 ? xml.length : tag;
    slices.push(new TextEncoder().encode(xml.slice(start, end)));
    start = end;
  }
  worker.postMessage(
    { xml: slices, stylesheet } satisfies Job,
    slices.map(({ buffer }) => buffer),
  );
}
