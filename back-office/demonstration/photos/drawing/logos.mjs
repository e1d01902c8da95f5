/*
 * Builds each logo as a complete SVG string, a mark on the left and a name over a motto on the
 * right. The keys of the exported table become file names.
 */
import { line, oval, rect, shape } from './strokes.mjs';

/**
 * Long names shrink to fit beside the mark: 13 characters keep the full 36, while 19 get 530 / 19,
 * about 27.9.
 */
function logo(mark, name, motto, colour) {
  return (
    `<svg viewBox="0 0 400 110" width="600" height="165">${rect(0, 0, 400, 110, '#fff')}${mark}` +
    `<text x="126" y="62" font-size="${Math.min(36, 530 / name.length)}" font-weight="700" fill="${colour}">${name}</text>` +
    `<text x="127" y="88" font-size="16.5" fill="#5b6879">${motto}</text></svg>`
  );
}

const roofsOverTheRiver =
  shape('M8 58L42 24l34 34v20H8z', '#1f5f7a') +
  shape('M54 58l28-28 28 28v20H84V60L68 44z', '#e0782f') +
  shape('M35 54h14v24H35zM88 56h11v22H88z', '#fff') +
  line('M8 92q12.5-9 25 0t25 0 25 0 25 0', '#4fa3c4', 6);

const sails =
  oval(60, 56, 48, 48, '#2f6b4f') +
  shape('M62 20v50H32z', '#fff') +
  shape('M67 34l22 36H67z', '#f2c14e') +
  shape('M30 75h62l-10 12H40z', '#fff');

export const logos = {
  'logo-rh': logo(roofsOverTheRiver, 'Rives Habitat', 'Bailleur en Loire-Atlantique', '#1f5f7a'),
  'logo-le': logo(sails, 'Logis de l’Estuaire', 'Coopérative du Sud-Loire', '#2f6b4f'),
};
