/*
 * Keeps a drawing for each kind of room, keyed by code, as path data that `pictogram` turns into
 * SVG. No entry sets a tint, so each takes the colour passed in for its family. The four CH
 * entries share one bed and differ only in the digit drawn above it, while the others have a path
 * of their own.
 */
import { box, circle, type Drawing } from './drawing.ts';

/**
 * The lines leave the upper right corner empty: the pillow ends at x 11, and the digits sit
 * between x 15 and 20, above y 9.
 */
const bed = {
  body: 'M3 12.5h18v5H3z',
  lines: 'M3 7v13.5M21 12.5v8M5.5 12.5v-2a1 1 0 0 1 1-1H10a1 1 0 0 1 1 1v2',
};

/**
 * The digit is appended to the bed's lines within one path, so it has to begin with an absolute M.
 * Without it, the stroke would go on from the pillow's last point, at 11 12.5.
 */
function bedroom(digit: string): Drawing {
  return { body: bed.body, lines: bed.lines + digit };
}

const bathtub: Drawing = {
  body: 'M2.5 12h19v2a5.5 5.5 0 0 1-5.5 5.5H8A5.5 5.5 0 0 1 2.5 14z',
  lines: 'M5 12V5.5a2.2 2.2 0 0 1 4.4 0M7.5 19.5L6.5 21.5M16.5 19.5l1 2',
};

/**
 * The arc of radius 4.5 spans from x 9 to x 18, exactly a half circle, and z closes it with a flat
 * underside.
 */
const shower: Drawing = {
  body: 'M9 11a4.5 4.5 0 0 1 9 0z',
  lines: 'M5 21.5V6a4 4 0 0 1 8.5 0v.5M10 14v1.2M13.5 14v1.2M17 14v1.2M10 18.5v1.2M13.5 18.5v1.2M17 18.5v1.2',
};

const toilet: Drawing = {
  body: 'M5 2.5h5.5V11H20a7 7 0 0 1-5.5 6.5v4h-7V16L5 11z',
  lines: 'M5 11h5.5M7.5 5.5h.5',
};

/** By the code of the room kind. */
export const rooms: Record<string, Drawing> = {
  ENT: { body: 'M11 2.5h9.5v19H11z', lines: 'M2.5 12h5.5M6 9l3 3-3 3M17.5 12v1' },
  SEJ: {
    body: 'M2 13a2 2 0 0 1 4 0v2.5h12V13a2 2 0 0 1 4 0v6H2z',
    lines: 'M5 11V8a2.5 2.5 0 0 1 2.5-2.5h9A2.5 2.5 0 0 1 19 8v3M5 19v1.5M19 19v1.5',
  },
  PDV: {
    body: 'M2 14a1.8 1.8 0 0 1 3.6 0v1.8h5.8V14a1.8 1.8 0 0 1 3.6 0v5.5H2zM16 7.5l1.3-4.5h3.4L22 7.5z',
    lines: 'M4 12v-2a2 2 0 0 1 2-2h5a2 2 0 0 1 2 2v2M19 7.5v12M17 19.5h4',
  },
  CUI: {
    body: 'M5 10.5h14V17a3.5 3.5 0 0 1-3.5 3.5h-7A3.5 3.5 0 0 1 5 17z',
    lines: 'M3.5 10.5h17M2 14h3M19 14h3M9.5 7.5c-1.2-1.5 1.2-2.5 0-4.5M14.5 7.5c-1.2-1.5 1.2-2.5 0-4.5',
  },
  CH1: bedroom('M15.7 4.3L17.5 3v6'),
  CH2: bedroom('M15.5 4.5a1.8 1.8 0 0 1 3.6 0C19.1 6 15.5 7.5 15.5 9h3.8'),
  CH3: bedroom('M15.5 3h3.6l-2 2.4a1.8 1.8 0 1 1-1.8 2.6'),
  CH4: bedroom('M18.3 9V3l-3.3 4.3h4.6'),
  SDB: bathtub,
  SDE: shower,
  WC: toilet,
  DEG: {
    body: box(3, 3, 18, 18),
    lines: 'M8.5 7.5h7v9h-7zM3 3l5.5 4.5M21 3l-5.5 4.5M3 21l5.5-4.5M21 21l-5.5-4.5',
  },
  CEL: {
    body: box(3.5, 2.5, 17, 19),
    lines: 'M3.5 9h17M3.5 15.5h17M6.5 9V6h3.5v3M13.5 9V5h4v4M7 15.5v-3.5h4v3.5M14.5 15.5v-3h3v3',
  },
  BAL: {
    body: box(6.5, 2.5, 11, 9.5),
    lines: 'M12 2.5V12M2.5 12h19M2.5 21h19M4 12v9M8 12v9M12 12v9M16 12v9M20 12v9',
  },
  TER: { body: 'M3 10.5a9 7.5 0 0 1 18 0z', lines: 'M12 3V2M12 10.5v11M7 21.5h10' },
  JAR: { body: circle(12, 8.5, 6), lines: 'M12 21.5V9.5M12 14l3-3M3 21.5h18' },
  GAR: { body: 'M2.5 9.5L12 3l9.5 6.5v12h-19z', lines: 'M6.5 21.5V12.5h11v9M6.5 15.5h11M6.5 18.5h11' },
  CAV: { body: 'M3.5 21.5v-10a8.5 8.5 0 0 1 17 0v10z', lines: 'M7.5 21.5v-3.3H11v-3.3h3.5v-3.3' },
  HAL: { body: box(4.5, 2.5, 15, 19), lines: 'M10 21.5v-5h4v5M8.5 6.5h1.5M14 6.5h1.5M8.5 11h1.5M14 11h1.5' },
  ESC: { body: 'M2.5 21v-4.5H7V12h4.5V7.5H16V3h5.5v18z' },
  VEL: {
    body: circle(6, 16, 4) + circle(18, 16, 4),
    lines: 'M6 16l3.5-7h6l2.5 7M9.5 9l3 7H6M12.5 16l3-7-1-3h2.5M8 6.5h3',
  },
};
