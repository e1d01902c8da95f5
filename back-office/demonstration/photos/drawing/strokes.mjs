// What the scenes are drawn with, on a sheet of 640 by 480.
const BLURS = [1, 2, 4, 8, 16, 32];

let seed = 7;
let definitions = 0;

/** The same draws each time, so that the same drawings give the same files. */
export function between(lowest, highest) {
  seed = (seed * 16807) % 2147483647;
  return lowest + (seed / 2147483647) * (highest - lowest);
}

export const times = (count, draw) => Array.from({ length: count }, (_, rank) => draw(rank)).join('');
export const hsl = (hue, saturation, light) => `hsl(${hue} ${saturation}% ${light}%)`;

export const rect = (x, y, width, height, fill, corner = 0) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${corner}" fill="${fill}"/>`;
export const oval = (x, y, across, down, fill) =>
  `<ellipse cx="${x}" cy="${y}" rx="${across}" ry="${down}" fill="${fill}"/>`;
export const shape = (path, fill) => `<path d="${path}" fill="${fill}"/>`;
export const line = (path, colour, width) =>
  `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;
export const moved = (transform, ...content) => `<g transform="${transform}">${content.join('')}</g>`;

/** Out of focus by one of the BLURS. */
export const soft = (blur, ...content) => `<g filter="url(#blur${blur})">${content.join('')}</g>`;
/** With the ragged edge of a stain or a chip. */
export const ragged = (...content) => `<g filter="url(#ragged)">${content.join('')}</g>`;

/** Fills a drawing with colours that run across it, or down it. */
export function shaded(direction, colours, draw) {
  const id = `shade${definitions++}`;
  const stops = colours.map(
    (colour, rank) => `<stop offset="${rank / (colours.length - 1)}" stop-color="${colour}"/>`,
  );
  const end = direction === 'down' ? 'x2="0" y2="1"' : 'x2="1" y2="0"';
  return `<linearGradient id="${id}" ${end}>${stops.join('')}</linearGradient>${draw(`url(#${id})`)}`;
}

/** Darkens a drawing by the grain of its material: even for plaster, drawn out for wood. */
export function grained(frequency, strength, ...content) {
  const id = `grain${definitions++}`;
  return (
    `<filter id="${id}"><feTurbulence type="fractalNoise" baseFrequency="${frequency}" numOctaves="4"/>` +
    `<feColorMatrix values="0 0 0 0 .1 0 0 0 0 .06 0 0 0 0 0 ${2 * strength} 0 0 0 ${-0.7 * strength}"/>` +
    `<feComposite in2="SourceGraphic" operator="atop"/></filter><g filter="url(#${id})">${content.join('')}</g>`
  );
}

export function plaster(light, dark) {
  return grained(
    '.22',
    0.07,
    shaded('across', [light, dark], (fill) => rect(-60, -60, 760, 600, fill)),
  );
}

export function tiles(width, height, joint, colourOf) {
  const tile = (x, y) =>
    rect(x - 88, y - 88, width - 5, height - 5, '#fff8', 3) +
    rect(x - 86, y - 86, width - 7, height - 7, colourOf(), 3);
  const row = (down) => times(Math.ceil(820 / width), (across) => tile(across * width, down * height));
  return rect(-90, -90, 820, 660, joint) + times(Math.ceil(660 / height), row);
}

/** Leaves: many small touches, lighter towards the sun. */
export function foliage(x, y, across, down) {
  const leaf = () => {
    const [angle, reach] = [between(0, 6.28), Math.sqrt(between(0, 1))];
    const [right, low] = [Math.cos(angle) * reach, Math.sin(angle) * reach];
    const colour = hsl(between(78, 108), 38, 29 - 9 * low - 5 * right + between(-7, 7));
    return oval(x + right * across, y + low * down, between(3, 7), between(2, 5), colour);
  };
  return oval(x, y, across * 0.9, down * 0.9, '#2b4022') + times(Math.ceil((across * down) / 9), leaf);
}

/** A scene as a tablet's camera gives it: not quite sharp, and darker towards the corners. */
export function photograph(scene) {
  const region = 'filterUnits="userSpaceOnUse" x="-400" y="-400" width="1440" height="1280"';
  const blurs = BLURS.map(
    (blur) => `<filter id="blur${blur}" ${region}><feGaussianBlur stdDeviation="${blur * 0.7}"/></filter>`,
  );
  return (
    `<svg width="640" height="480">${blurs.join('')}<filter id="ragged" ${region}>` +
    '<feTurbulence type="fractalNoise" baseFrequency=".025" numOctaves="4"/>' +
    '<feDisplacementMap in="SourceGraphic" scale="34" xChannelSelector="R" yChannelSelector="G"/></filter>' +
    '<radialGradient id="lens" r=".75"><stop offset=".5" stop-opacity="0"/><stop offset="1" stop-opacity=".28"/></radialGradient>' +
    `${moved('translate(-6 -4) scale(1.02)', soft(1, ...scene))}${rect(0, 0, 640, 480, 'url(#lens)')}</svg>`
  );
}
