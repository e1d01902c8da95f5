/*
 * Holds the drawing data for each equipment code, as path strings on the 24 by 24 grid that
 * `pictogram` wraps in SVG.
 */
import { box, circle, dot, type Drawing } from './drawing.ts';

/**
 * The trades use this same object for their code COM, so a change to it shows in both families.
 */
export const entryPhone: Drawing = {
  body: box(5.5, 2.5, 13, 19, 2),
  lines: `M9 6h6M9 8.5h6M9 11h6${circle(12, 16.5, 2)}`,
};

/** By the code of the equipment. */
export const equipments: Record<string, Drawing> = {
  DAF: {
    body: 'M2.5 3h19v3.5a5 5 0 0 1-5 5h-9a5 5 0 0 1-5-5z',
    lines: `${dot(12, 7)}M8 21.5c-1.7-2 1.7-3 0-5.5M12.5 21.5c-1.7-2 1.7-3.5 0-6M17 21.5c-1.7-2 1.7-3 0-5.5`,
  },
  CHE: { body: box(6, 2.5, 12, 15.5, 4), lines: `${circle(12, 11.5, 2.3)}M9.5 18v3.5M14.5 18v3.5M10 6h4` },
  CHD: {
    body: box(5, 2.5, 14, 16.5, 2),
    lines: 'M12 7c.3 1.8 2.8 3 2.8 5.5a2.8 2.8 0 0 1-5.6 0C9.2 10.5 11.5 9.5 12 7zM9 19v2.5M15 19v2.5',
  },
  HOT: { body: 'M9 2.5h6v7l6.5 5.5v3h-19v-3L9 9.5z', lines: 'M9 9.5h6M7 21v.8M12 21v.8M17 21v.8' },
  IPH: entryPhone,
};
