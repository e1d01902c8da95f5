import DatabaseError from './DatabaseError';
import Engine from './Engine';
import type { Answer, Request } from './protocol';

let engine: Engine | undefined;

/** Statements run in the order of their messages: an operation ends before the next message is read. */
addEventListener('message', ({ data: request }: MessageEvent<Request>) => {
  void answer(request).then((message) => postMessage(message));
});

async function answer({ id, operation, values }: Request): Promise<Answer> {
  try {
    return { id, result: await perform(operation, values) };
  } catch (error) {
    const { code, detail } = engine?.explain(error) ?? openingFailure(error);
    return { id, failure: { code, detail } };
  }
}

async function perform(operation: Request['operation'], values: readonly unknown[]): Promise<unknown> {
  if (operation === 'open') {
    engine = await Engine.open(...(values as [name: string]));
    return undefined;
  }
  if (!engine) throw new DatabaseError('LOST');
  return (engine[operation] as (...values: readonly unknown[]) => unknown).apply(engine, [...values]);
}

function openingFailure(error: unknown): DatabaseError {
  return error instanceof DatabaseError ? error : new DatabaseError('LOST', String(error));
}
