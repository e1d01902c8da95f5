import type { Frame, Negative, Positive } from './protocol';

/** Reduces pictures, one at a time, in a worker of its own. It ends with the worker that has opened it. */
export default class Darkroom {
  readonly #worker = new Worker(new URL('./darkroom.worker.ts', import.meta.url), { type: 'module' });
  readonly #broken = new Promise<Positive>((resolve) => {
    this.#worker.addEventListener('error', () => resolve({ failure: 'No worker for pictures' }));
  });

  /** Of Base64 text. Fails for a picture that can't be read. */
  async reduce(content: string, frame: Frame): Promise<Uint8Array> {
    const done = new Promise<Positive>((resolve) => {
      this.#worker.addEventListener('message', ({ data }: MessageEvent<Positive>) => resolve(data), {
        once: true,
      });
    });
    this.#worker.postMessage({ content, frame } satisfies Negative);
    const answer = await Promise.race([done, this.#broken]);
    if ('failure' in answer) throw new Error(answer.failure);
    return answer.data;
  }
}
