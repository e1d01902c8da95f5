import { box, circle, dot, type Drawing } from './drawing.ts';

/** A key below, and above it the thing that it opens. */
function keyTo(thing: string): Drawing {
  return { body: circle(6, 17, 3.8) + thing, lines: `M9.8 17h11.7v3M17.5 17v2.5${dot(6, 17)}` };
}

/** By the code of the key type. */
export const keys: Record<string, Drawing> = {
  ENT: { body: circle(7, 12, 5), lines: `M12 12h9.5v4M17.5 12v3${circle(7, 12, 1.2)}` },
  BAD: {
    body: `${box(6, 8, 12, 13.5, 5)}`,
    lines: `${circle(12, 5, 2.5)}M10 13.5a3 3 0 0 1 4 0M11 16.5a1.5 1.5 0 0 1 2 0`,
  },
  BAL: keyTo('M9.5 2.5h12v8h-12zl6 4.5 6-4.5'),
  CAV: keyTo('M10.5 11.5V7a5 5 0 0 1 10 0v4.5z'),
  GAR: keyTo('M9.5 11.5V6l6-3.5 6 3.5v5.5z'),
  TEL: { body: box(6.5, 2.5, 11, 19, 3.5), lines: `${circle(12, 8.5, 2.3)}M10.5 14.5h3M10.5 17.5h3` },
  VEL: keyTo(circle(11.5, 8.5, 2.8) + circle(19, 8.5, 2.8)),
  PAS: { body: circle(7, 8, 4.5), lines: `M10.2 11.2l9.3 9.3M16 17l2-2M18.5 19.5l2-2${dot(7, 8)}` },
};
