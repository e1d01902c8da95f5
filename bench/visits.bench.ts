import { measureGraph } from './graph';
import { openLargeDevice } from './largeDevice';
import type { Figure } from './measure';
import { measureTransfer } from './transfer';

/** What an inspector of a large manager waits for. */
export default async function measureVisits(): Promise<Figure[]> {
  const device = await openLargeDevice('visits');
  return [...(await measureGraph(device)), ...(await measureTransfer(device))];
}
