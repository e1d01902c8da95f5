/*
 * Runs the database in a worker: each message is one request, performed on the single engine that
 * `open` leaves behind, and answered with the request's id. A failure travels as an answer too, so
 * the page can settle every call by that id.
 */
import DatabaseError from './DatabaseError';
import Engine from './Engine';
import type { Answer, Request, Step } from './protocol';

let engine: Engine | undefined;

/** Statements run in the order of their messages: an operation ends before the next message is read. */
addEventListener('message', ({ data: request }: MessageEvent<Request>) => {
  void answer(request).then((message) => postMessage(message));
});

async function answer({ id, before, ...step }: Request): Promise<Answer> {
  try {
    // Not awaited: only a step that ends synchronously can fail the request from here, so `open`
    // belongs in the request itself.
    for (const each of before) perform(each);
    return { id, result: await perform(step) };
  } catch (error) {
    const { code, detail } = engine?.explain(error) ?? openingFailure(error);
    // Plain fields, since an Error that is cloned into a message loses its own properties, such as
    // the code.
    return { id, failure: { code, detail } };
  }
}

function perform({ operation, values }: Step): unknown {
  if (operation === 'open') return open(...(values as [name: string]));
  if (!engine) throw new DatabaseError('LOST');
  return (engine[operation] as (...values: readonly unknown[]) => unknown).apply(engine, [...values]);
}

async function open(name: string): Promise<void> {
  engine = await Engine.open(name);
}

function openingFailure(error: unknown): DatabaseError {
  return error instanceof DatabaseError ? error : new DatabaseError('LOST', String(error));
}
