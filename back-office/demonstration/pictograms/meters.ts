import { box, type Drawing } from './drawing.ts';

const drop = 'M12 11c1.5 2.3 3.3 3.7 3.3 5.7a3.3 3.3 0 0 1-6.6 0c0-2 1.8-3.4 3.3-5.7z';

/** A counter with its figures, and below them what it counts. */
function counter(tint: string, measured: string): Drawing {
  return { body: box(2.5, 2.5, 19, 19, 3), lines: `M5.5 5h13v4h-13zM9.8 5v4M14.2 5v4${measured}`, tint };
}

/** By the code of the meter type, each with the colour that its pipes or cables have on site. */
export const meters: Record<string, Drawing> = {
  EF: counter('#bfe0f7', drop),
  EC: counter('#f9c9c0', drop),
  ELE: counter('#c9d8f5', 'M12.8 11l-3.8 5h5.5l-3.8 4'),
  GAZ: counter('#fde59a', 'M12 11c.3 2 3.3 3.3 3.3 6a3.3 3.3 0 0 1-6.6 0c0-2 2.7-3.5 3.3-6z'),
  CHA: counter('#fbd3a4', 'M7.5 12.5v6M10.5 12.5v6M13.5 12.5v6M16.5 12.5v6M7.5 14h9M7.5 17h9'),
};
