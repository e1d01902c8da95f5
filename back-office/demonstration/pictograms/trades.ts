import { circle, box, dot, type Drawing } from './drawing.ts';
import { entryPhone } from './equipments.ts';

/** By the code of the building trade; a sub-trade shows its best-known component. */
export const trades: Record<string, Drawing> = {
  SOL: {
    body: 'M6.5 7h11l4.5 13H2z',
    lines: 'M5.3 11h13.4M3.8 15.3h16.4M12 7v4M9 11l-.8 4.3M15 11l.8 4.3M12 15.3V20',
  },
  MUR: { body: `${box(3, 3, 14, 6.5, 1.5)}M9.5 15.5h4v6h-4z`, lines: 'M17 6.2h4v5.5h-9.5v3.8' },
  PLF: { body: 'M2 3h20l-4 6H6z', lines: 'M12 9v5M8 18a4 4 0 0 1 8 0zM12 20.5v1M7 20.5l-.8.8M17 20.5l.8.8' },
  MIN: { body: box(6, 2.5, 12, 19), lines: `M3 21.5h18M9 6h6v4.5H9zM9 14h3v4H9z${dot(15, 13.5)}` },
  MEX: { body: box(4, 3, 16, 16, 1), lines: 'M12 3v16M4 11h16M2.5 21.5h19' },
  OCC: { body: box(4, 2.5, 16, 14.5, 1), lines: 'M4 6.2h16M4 9.8h16M4 13.4h16M16.5 17v4.5M15 21.5h3' },
  ELE: { body: 'M13.5 2L4.5 13.5H11L9.8 22l9.7-12.5H13z' },
  ECL: {
    body: 'M9 17.5v-2.3C9 13.5 6 12.5 6 8.5a6 6 0 0 1 12 0c0 4-3 5-3 6.7v2.3z',
    lines: 'M9.5 21h5M12 17.5V11',
  },
  COM: entryPhone,
  PLO: {
    body: 'M3 8.5h9.5a6.5 6.5 0 0 1 6.5 6.5v1h-4.5v-1a2 2 0 0 0-2-2H3z',
    lines: 'M8.5 8.5V4.5M5 4.5h7M16.7 19v2',
  },
  ROB: {
    body: 'M8 20.5V11a6 6 0 0 1 12 0v2h-3.8v-2a2.2 2.2 0 0 0-4.4 0v9.5z',
    lines: 'M5 20.5h10M8 13.5H4M4 12v3M18 16v1M18 20v1',
  },
  SAN: {
    body: 'M2.5 10h19c0 4.5-2.8 7-6.5 7H9c-3.7 0-6.5-2.5-6.5-7z',
    lines: 'M9.5 17v4.5M14.5 17v4.5M10.5 10V5.5H15v1.5',
  },
  CHA: {
    body: 'M12.5 2c.5 4 6 6.5 6 12a6.5 6.5 0 0 1-13 0c0-2.8 1.3-4.5 3-6 .2 1.8.8 2.8 1.8 3.3C11.8 8.5 11 5 12.5 2z',
    lines: 'M12 20.5a2.5 2.5 0 0 1-2.5-2.5c0-1.5 1.5-2 2.5-3.5 1 1.5 2.5 2 2.5 3.5a2.5 2.5 0 0 1-2.5 2.5z',
  },
  VEN: {
    body: circle(12, 12, 9.5),
    lines:
      'M12 12c-2-3.5-.8-6 1.8-6.5 1.5 2.3.7 4.9-1.8 6.5zM12 12c3.5-2 6-.8 6.5 1.8-2.3 1.5-4.9.7-6.5-1.8z' +
      'M12 12c2 3.5.8 6-1.8 6.5-1.5-2.3-.7-4.9 1.8-6.5zM12 12c-3.5 2-6 .8-6.5-1.8 2.3-1.5 4.9-.7 6.5 1.8z',
  },
  SER: { body: box(4.5, 10.5, 15, 11, 2), lines: 'M8 10.5V7a4 4 0 0 1 8 0v3.5M12 15v2.5' },
  EQU: {
    body: box(3, 3, 18, 18, 1),
    lines: `M3 8h18M6.5 12h11v5.5h-11z${dot(6.5, 5.5)}${dot(10, 5.5)}${dot(17.5, 5.5)}`,
  },
  EXT: {
    body: 'M20.5 3.5C10 3.5 5 7.5 5 14c0 2 .8 4 .8 4s2 1 4.2 1c7 0 10.5-5 10.5-15.5z',
    lines: 'M3 21.5c3-5.5 6-8.5 11-11.5',
  },
};
