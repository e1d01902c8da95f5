/*
 * Gives tests and measurements a full set of input: seven choices all switched on, and a signature
 * for each of the two sides. The signatures are drawn on a canvas as a coil and handed over as PNG
 * data URLs.
 */
import type { Signatures } from 'edition/adapter/PrintAdapterAbstract';
import type { Choices } from 'edition/EDL/report/Report';

export const ALL_SEVEN = {
  observations: true,
  observationAnnex: true,
  keysMeters: true,
  tenantWorks: true,
  tenantWorksKeys: true,
  withdrawalOrder: true,
  finalStatement: true,
} as const satisfies Choices;

/** For tests and measures: two scrawls on transparent ground, as fingers leave them. */
export function signedByBoth(): Signatures {
  return { signed: true, tenant: scrawl(5), coworker: scrawl(8) };
}

/**
 * More loops make a denser coil, so the two signatures differ.
 */
function scrawl(loops: number): string {
  const canvas = Object.assign(document.createElement('canvas'), { width: 600, height: 400 });
  const pen = canvas.getContext('2d');
  if (!pen) throw new Error('No canvas');
  for (let along = 0; along <= 1; along += 0.002) {
    const turn = along * loops * 2 * Math.PI;
    // The swing in height fades with the square of the way left, down to nothing. The curve stays
    // inside the 600 by 400 picture: x begins at 125 and ends near 565.
    pen.lineTo(
      80 + 440 * along + 45 * Math.cos(turn),
      220 - 50 * along + 130 * Math.sin(turn) * (1 - along) ** 2,
    );
  }
  pen.lineWidth = 4;
  pen.stroke();
  return canvas.toDataURL();
}
