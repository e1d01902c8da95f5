import type { Id } from 'orvane/db/Index';
import Key from './entity/Key';

/** What stands for a kind of key that the office has withdrawn: visits go on counting it. Nothing says what it costs. */
export function withdrawnKey(id: Id): Key | undefined {
  return id ? new Key().fromArray({ id: Number(id), label: `Clé n° ${id}` }) : undefined;
}
