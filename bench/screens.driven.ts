import measureArticles from './articles.ts';
import DrivenDevice, { type Stage } from './drivenDevice.ts';
import { measureChangesOfScreen, measureLeaks, measureRoom } from './inspection.ts';
import type { Figure } from './measure.ts';
import { measureStart } from './start.ts';

/** Each begins and ends on the home screen, with the processor slowed. */
const MEASURES: readonly ((device: DrivenDevice) => Promise<Figure[]>)[] = [
  measureStart,
  measureChangesOfScreen,
  measureRoom,
  measureLeaks,
  measureArticles,
];

/** What an inspector of a large manager waits for after a touch, on a slow tablet. */
export default function measureScreens(stage: Stage): Promise<Figure[]> {
  return DrivenDevice.use(stage, async (device) => {
    const figures = [];
    for (const measure of MEASURES) figures.push(...(await measure(device)));
    return figures;
  });
}
