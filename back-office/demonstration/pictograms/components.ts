/*
 * Holds the pictograms of the parts of a home, each as SVG path data found by a short code. A
 * drawing has a body and, in nearly every case, lines that add the details over it, both in the
 * same coordinates, which stay within about 2 to 22 around a centre at 12, 12. The helpers return
 * pieces of path that are joined into one string, so whatever follows a helper starts with an
 * absolute M and does not depend on where the helper's path ended. The bathtub and the toilet come
 * from the drawings of rooms, so a change there shows here too.
 */
import { box, circle, dot, type Drawing } from './drawing.ts';
import { bathtub, toilet } from './rooms.ts';

/**
 * The wall plate shared by PRI, INT and RJ4, which differ only in their lines. It runs from 3 to
 * 21 both ways, so its middle is 12, 12, and the details are placed by that: the circle of the
 * socket, 5.8 in radius, spans 6.2 to 17.8 and keeps a margin of 3.2 on each side. Moving or
 * shrinking the plate means checking the lines of all three.
 */
const plate = box(3, 3, 18, 18, 3);

/** By the code of the component. */
export const components: Record<string, Drawing> = {
  // Sols
  PAR: { body: box(2.5, 4, 19, 16), lines: 'M2.5 9.3h19M2.5 14.7h19M9 4v5.3M15.5 9.3v5.4M7 14.7V20' },
  CAR: { body: box(3, 3, 18, 18), lines: 'M3 9h18M3 15h18M9 3v18M15 3v18' },
  PVC: { body: 'M6.5 20.5a3.5 3.5 0 0 1 0-7h15v7z', lines: `${circle(6.5, 17, 0.9)}M19 13.5V4H6.5v9.5` },
  MOQ: { body: box(3.5, 4, 17, 13), lines: 'M3.5 17v3M7.8 17v3M12 17v3M16.2 17v3M20.5 17v3M7 7.5h10v6H7z' },
  PLI: { body: box(2.5, 15, 19, 5), lines: 'M2.5 17.5h19M12 15V3M5 7h3M16 10h3' },
  BET: { body: 'M2.5 9L12 4.5 21.5 9v5.5L12 19l-9.5-4.5z', lines: 'M2.5 9L12 13.5 21.5 9M12 13.5V19' },
  // Murs et plafonds
  PEM: { body: 'M7 12.5h10v3.5l-1.5 5.5h-7L7 16z', lines: 'M10.3 12.5V4.2a1.7 1.7 0 0 1 3.4 0v8.3M7 16h10' },
  PAP: {
    body: box(5.5, 2.5, 13, 19),
    lines: 'M8.5 7.5L10 6l1.5 1.5M12.5 12.5L14 11l1.5 1.5M8.5 17.5L10 16l1.5 1.5',
  },
  FAI: {
    body: box(2.5, 4, 19, 16),
    lines:
      'M2.5 9.3h19M2.5 14.7h19M9 4v5.3M15.5 4v5.3M5.8 9.3v5.4M12 9.3v5.4M18.2 9.3v5.4M9 14.7V20M15.5 14.7V20',
  },
  PEP: { body: `${box(2.5, 2.5, 19, 3.5)}${box(6, 9, 12, 5, 1.3)}`, lines: 'M18 11.5h2.5v4.5H12v5.5' },
  // Menuiseries
  POI: { body: box(6, 2.5, 12, 19), lines: `M3 21.5h18${dot(15, 12.5)}` },
  PLC: { body: box(3.5, 2.5, 17, 17.5), lines: 'M12 2.5V20M10 10v3M14 10v3M6 20v1.5M18 20v1.5' },
  POG: { body: box(5, 2.5, 6, 19, 2), lines: `M8 9h11a1.5 1.5 0 0 1 0 3H8${circle(8, 16.5, 0.9)}` },
  ETA: {
    body: `${box(2.5, 8.5, 19, 2.5)}${box(2.5, 18, 19, 2.5)}`,
    lines: 'M5.5 8.5V4h3.5v4.5M12 8.5V5.5h6v3M7 18v-4h4v4M15 18l1.2-4.5 3 .8-1 3.7',
  },
  FEN: { body: box(4, 3, 16, 15.5, 1), lines: 'M12 3v15.5M7.5 8.5l2-2.5M15 8.5l2-2.5M2.5 21h19' },
  PTF: {
    body: box(4.5, 2.5, 15, 19),
    lines: 'M12 2.5v19M10 11.5v2M14 11.5v2M2.5 21.5h19M7 15.5h1M16 15.5h1',
  },
  VOL: { body: box(4, 2.5, 16, 14.5, 1), lines: 'M4 6.2h16M4 9.8h16M4 13.4h16M16.5 17v4.5M15 21.5h3' },
  STO: { body: 'M3 3h18v4H3z', lines: 'M5 7v10.5h14V7M5 10.5h14M5 14h14M12 17.5v4' },
  // Électricité
  PRI: { body: plate, lines: `${circle(12, 12, 5.8)}${dot(9.6, 12.8)}${dot(14.4, 12.8)}M12 8.5v1` },
  INT: { body: plate, lines: 'M8 6.5h8v11H8zM8 12h8M11.5 9.2h1' },
  TAB: {
    body: box(3.5, 2.5, 17, 19, 1),
    lines: 'M6.5 6h2.8v4.5H6.5zM10.6 6h2.8v4.5h-2.8zM14.7 6h2.8v4.5h-2.8zM6.5 14.5h11M6.5 18h7',
  },
  LUM: { body: 'M4 14.5a8 7 0 0 1 16 0z', lines: 'M12 2v5.5M9.5 17.5a2.5 2.5 0 0 0 5 0' },
  PTV: { body: box(2.5, 6.5, 19, 12.5, 1.5), lines: 'M8 2.5l4 4 4-4M8 21.5h8' },
  RJ4: { body: plate, lines: 'M7 8.5h10v6.5h-2.3v2H9.3v-2H7zM10 8.5v2.5M12 8.5v2.5M14 8.5v2.5' },
  IPH: { body: box(5.5, 2.5, 13, 19, 2), lines: `M9 6h6M9 8.5h6M9 11h6${circle(12, 16.5, 2)}` },
  DAF: {
    body: 'M2.5 3h19v3.5a5 5 0 0 1-5 5h-9a5 5 0 0 1-5-5z',
    lines: `${dot(12, 7)}M8 21.5c-1.7-2 1.7-3 0-5.5M12.5 21.5c-1.7-2 1.7-3.5 0-6M17 21.5c-1.7-2 1.7-3 0-5.5`,
  },
  // Plomberie
  MIT: {
    body: 'M8 20.5V11a6 6 0 0 1 12 0v2h-3.8v-2a2.2 2.2 0 0 0-4.4 0v9.5z',
    lines: 'M5 20.5h10M8 13.5H4M4 12v3M18 16v1M18 20v1',
  },
  RAR: { body: 'M2.5 13.5h4l2-2h7l2 2h4v6h-4l-2 2h-7l-2-2h-4z', lines: 'M12 11.5V5M7 5h10' },
  EVI: {
    body: 'M2.5 11.5h19V14a6.5 6.5 0 0 1-6.5 6.5H9A6.5 6.5 0 0 1 2.5 14z',
    lines: 'M10 11.5V6a3 3 0 0 1 6 0v1.5M10.5 17h3',
  },
  LAV: {
    body: 'M2.5 10h19c0 4.5-2.8 7-6.5 7H9c-3.7 0-6.5-2.5-6.5-7z',
    lines: 'M9.5 17v4.5M14.5 17v4.5M10.5 10V5.5H15v1.5',
  },
  BAI: bathtub,
  DOU: {
    body: box(2.5, 17, 19, 4.5, 1),
    lines: 'M5.5 17V5.5a3 3 0 0 1 6 0V7M8.5 9.5a3 3 0 0 1 6 0zM9.5 12v1.5M13.5 12v1.5',
  },
  CUV: toilet,
  CHE: { body: box(6, 2.5, 12, 15.5, 4), lines: `${circle(12, 11.5, 2.3)}M9.5 18v3.5M14.5 18v3.5M10 6h4` },
  // Chauffage et ventilation
  RAD: { body: [2.5, 7.25, 12, 16.75].map((x) => box(x, 5, 4.75, 13, 2)).join(''), lines: 'M5 18v3M19 18v3' },
  SSE: {
    body: box(8.5, 9, 7, 8),
    lines: 'M4.5 2.5v19M19.5 2.5v19M4.5 5.5h15M4.5 9h4M15.5 9h4M4.5 13h4M15.5 13h4M4.5 19h15',
  },
  THE: {
    body: circle(12, 12, 9.5),
    lines: `M12 12l3.5-3.5${circle(12, 12, 1)}M12 5v1.5M5 12h1.5M17.5 12H19M7 7l1 1`,
  },
  CHD: {
    body: box(5, 2.5, 14, 16.5, 2),
    lines: 'M12 7c.3 1.8 2.8 3 2.8 5.5a2.8 2.8 0 0 1-5.6 0C9.2 10.5 11.5 9.5 12 7zM9 19v2.5M15 19v2.5',
  },
  VMC: { body: circle(12, 12, 9.5), lines: 'M8 8h8M6.5 12h11M8 16h8' },
  HOT: { body: 'M9 2.5h6v7l6.5 5.5v3h-19v-3L9 9.5z', lines: 'M9 9.5h6M7 21v.8M12 21v.8M17 21v.8' },
  // Serrurerie et équipements
  PAL: { body: box(5.5, 2.5, 13, 19), lines: `M2.5 21.5h19${circle(12, 7.5, 1.2)}M15.5 12v3` },
  SRR: {
    body: circle(12, 12, 9.5),
    lines: 'M12 6.8a2.4 2.4 0 0 1 1.2 4.5l1.3 5.7h-5l1.3-5.7A2.4 2.4 0 0 1 12 6.8z',
  },
  BAL: { body: box(2.5, 5, 19, 14, 1.5), lines: 'M3 6.5l9 7 9-7' },
  PDG: { body: box(2.5, 3.5, 19, 18), lines: 'M2.5 8h19M2.5 12.5h19M2.5 17h19M10.5 19.3h3' },
  MEU: { body: box(3, 6, 18, 14), lines: 'M12 6v14M10 11v3M14 11v3M2 6h20M6 6V3.5h5' },
  MIR: { body: box(5.5, 2.5, 13, 19, 6), lines: 'M9.5 9.5l4-4M9.5 14l5-5' },
  PLQ: {
    body: box(3, 3, 18, 18, 2),
    lines: circle(8.3, 8.3, 2.3) + circle(15.7, 8.3, 1.6) + circle(8.3, 15.7, 1.6) + circle(15.7, 15.7, 2.3),
  },
  // Extérieurs
  GAC: { body: box(2.5, 5, 19, 3), lines: 'M4.5 8v13M9.5 8v13M14.5 8v13M19.5 8v13M2.5 21h19' },
  PEL: {
    body: 'M2.5 21c.5-4 0-8-.5-11 2.5 2 3.7 4.5 4.3 7 .2-5 1.2-9.5 3.7-13 .8 4.5 1.7 8.5 2 12.5 1-4 2.3-6.5 4.5-8.5-.3 3.5 0 6 .3 8.5 1-2 2.5-3.5 4.7-4.5-1 3-1 6-.5 9z',
  },
  CLO: {
    body: 'M2.5 21V8l2.5-3.5L7.5 8v13zM9.5 21V8L12 4.5 14.5 8v13zM16.5 21V8L19 4.5 21.5 8v13z',
    lines: 'M7.5 12h2M14.5 12h2M7.5 17h2M14.5 17h2',
  },
  PRL: {
    body: 'M4.5 20.5V9c4 0 5-2.5 7.5-2.5S15.5 9 19.5 9v11.5z',
    lines: 'M12 6.5v14M8.2 8.5v12M15.8 8.5v12M2 4v17.5M22 4v17.5',
  },
};
