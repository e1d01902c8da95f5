import { openLocalData } from './openLocalData';
import { VISIT_KEYS } from './tables';

/** Starts a hundred writes at once; the page's title is the number of those that have ended. */
const { db } = await openLocalData(VISIT_KEYS, window.name);
let ended = 0;
await Promise.all(
  Array.from({ length: 100 }, async (_, index) => {
    await db.insertData('QN_VISIT_KEYS', { LABEL: `clé ${index}`, REFERENCE: `R${index}` });
    document.title = String(++ended);
  }),
);
