import PrintError, { REFUSAL } from './PrintError';
import type { Answer, Delivery } from './protocol';

/** One text, or its pieces, cut between tags. They are read once, and may be written only then. */
export type Xml = string | Iterable<string>;

/** In milliseconds. The largest home takes a few seconds, and ten times as long on an old tablet. */
const TIME_LIMIT = 180_000;

/** A document is stored and shown as soon as it is printed: older ones would only take up memory. */
const FILES_KEPT = 3;

/** In milliseconds: so long the page may go on writing and handing over before a touch has its turn. */
const TURN = 20;
/** In characters: a message costs more than a small piece. */
const BATCH = 50_000;

/** The browser's own PDF plugin. Its files last as long as the page. */
export default class Printer {
  readonly #files = new Map<string, string>();
  readonly #timeLimit: number;

  constructor(timeLimit = TIME_LIMIT) {
    this.#timeLimit = timeLimit;
  }

  async print(filename: string, xml: Xml, stylesheet: string): Promise<void> {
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
  async #render(xml: Xml, stylesheet: string): Promise<string> {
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

export function piecesOf(xml: Xml): Iterable<string> {
  return typeof xml === 'string' ? [xml] : xml;
}

async function handOver(worker: Worker, xml: Xml, stylesheet: string): Promise<void> {
  let pause = performance.now() + TURN;
  for (const piece of batched(piecesOf(xml))) {
    worker.postMessage({ xml: piece } satisfies Delivery);
    if (performance.now() < pause) continue;
    await new Promise((resolve) => setTimeout(resolve));
    pause = performance.now() + TURN;
  }
  worker.postMessage({ stylesheet } satisfies Delivery);
}

/** Joins small pieces. A large one stays alone: beside one "œ", each of its characters would take two bytes. */
function* batched(pieces: Iterable<string>): Generator<string> {
  let batch = '';
  for (const piece of pieces) {
    if (batch.length + piece.length > BATCH) {
      yield batch;
      batch = '';
    }
    batch += piece;
  }
  yield batch;
}
