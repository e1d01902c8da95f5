// Empty rooms seen from their door. Points are in metres: to the right, up from the floor, away from the eye.
import { between, foliage, grained, hsl, line, rect, shaded, shape, soft, times } from './strokes.mjs';

/**
 * Height of the eye. Whatever lies at this height lands on row 215 of the sheet, at any distance.
 */
const EYE = 1.45;
const HEIGHT = 2.5;
/**
 * Walls, ceiling and floor start at this depth, not at the eye, because project() divides by the
 * distance. The cut is out of sight: the floor at 0.6 falls on row 1182 or so, far below the
 * sheet.
 */
const NEAR = 0.6;

/**
 * Perspective with the eye at the origin: distances from the axis shrink with the depth, and
 * heights are subtracted because y grows downwards on the sheet. The corner [-2.2, 0, 4.8] lands
 * at about 137, 336. The depth must be above zero.
 */
const project = ([x, y, z]) => [320 + (400 * x) / z, 215 - (400 * (y - EYE)) / z];
/**
 * Leaves the path open: shape() closes it by filling, while line() draws just the edges given.
 */
const path = (...points) => `M${points.map((point) => project(point).join(' ')).join('L')}`;

/** Rectangles that face the eye, lie flat, or run along a side wall. */
const front = (z, [left, right], [low, high], fill) =>
  shape(path([left, low, z], [right, low, z], [right, high, z], [left, high, z]), fill);
const flat = (y, [left, right], [near, far], fill) =>
  shape(path([left, y, near], [right, y, near], [right, y, far], [left, y, far]), fill);
const side = (x, [near, far], [low, high], fill) =>
  shape(path([x, low, near], [x, low, far], [x, high, far], [x, high, near]), fill);

/** A box below the eye, with its shadow on the floor. */
function block(across, up, deep, [face, top, flank]) {
  // The flank that can be seen is the one towards the middle of the view: the left one for a box
  // from 0.5 to 1.2, the right one for a box from -1.35 to 0.3. When a box straddles the middle,
  // as the second does, its top and face are painted over the flank and hide it.
  const inner = across[0] > 0 ? across[0] : across[1];
  // Used only for a box whose underside is below 0.5 m; a worktop that starts at 0.86 throws no
  // shadow on the floor.
  const shadow = soft(8, flat(0, [across[0] - 0.04, across[1] + 0.04], [deep[0] - 0.06, deep[1]], '#0005'));
  return (
    (up[0] < 0.5 ? shadow : '') +
    side(inner, deep, up, flank) +
    flat(up[1], across, deep, top) +
    front(deep[0], across, up, face)
  );
}

/**
 * The floor arrives already drawn and must come first: paving() paints up to row 215 and beyond
 * the back wall, and the walls then cover the excess. The limits and depth given here must match
 * those given to paving().
 */
function shell([left, right], far, hue, floor) {
  const [walls, deep] = [
    [0, HEIGHT],
    [NEAR, far],
  ];
  const paint = (...lights) => lights.map((light) => hsl(hue, 18, light));
  const corners = [left, right].map((x) =>
    path([x, HEIGHT, NEAR], [x, HEIGHT, far], [x, 0, far], [x, 0, NEAR]),
  );
  // Both side walls are lightest at the far end. Gradients run from left to right on the sheet, so
  // the left wall goes from dark to light and the right one from light to dark.
  return [
    floor,
    shaded('down', ['#c9c7c1', '#f1f0ec'], (fill) => flat(HEIGHT, [left, right], deep, fill)),
    shaded('across', paint(62, 72, 88), (fill) => side(left, deep, walls, fill)),
    shaded('across', paint(90, 76, 66), (fill) => side(right, deep, walls, fill)),
    front(far, [left, right], walls, hsl(hue, 16, 80)),
    soft(8, line(corners.join('') + path([left, HEIGHT, far], [right, HEIGHT, far]), '#0002', 9)),
    side(left, deep, [0, 0.09], '#efeeea') +
      side(right, deep, [0, 0.09], '#f5f4f0') +
      front(far, [left, right], [0, 0.09], '#e6e5e0'),
  ].join('');
}

/**
 * Lays strips side by side from the left, each in rows from the back wall towards the eye. The
 * stagger shifts each strip, modulo the length of a piece: with 0.47 and 1.2 the shifts are 0,
 * 0.47, 0.94, 0.21. The extra row makes up for the shift.
 */
function paving([left, right], far, [width, length], stagger, colourOf) {
  // A piece that ends before NEAR is left out and one that crosses it is cut there, so no depth
  // reaches zero. The missing 7 and 12 mm let the dark ground through as joints.
  const piece = (x, z) =>
    z + length < NEAR
      ? ''
      : flat(0, [x, Math.min(right, x + width - 0.007)], [Math.max(NEAR, z), z + length - 0.012], colourOf());
  const strip = (rank) =>
    times(Math.ceil(far / length) + 1, (row) =>
      piece(left + rank * width, far - row * length - ((rank * stagger) % length)),
    );
  return (
    rect(-9, 215, 660, 280, '#5d5245') +
    grained('.12 .03', 0.14, times(Math.ceil((right - left) / width), strip))
  );
}

/**
 * Two opposite corners are enough, because a wall that faces the eye has one depth and its
 * rectangles stay rectangles.
 */
function windowIn(far, [left, right], [low, high]) {
  const [[x, top], [farX, bottom]] = [project([left, high, far]), project([right, low, far])];
  const [width, height] = [farX - x, bottom - top];
  // The outline closes and the pen returns to its start, then moves half the width to draw the
  // middle bar. The bar encloses no area, so the same path also serves to clip the leaves to the
  // pane.
  const frame = `M${x} ${top}h${width}v${height}h${-width}zm${width / 2} 0v${height}`;
  return [
    shaded('down', ['#a9cdee', '#f6fafc'], (fill) => rect(x, top, width, height, fill)),
    `<g clip-path="path('${frame}') view-box" opacity=".7">${soft(2, foliage(x + 20, bottom, width * 0.5, height * 0.5), foliage(farX, bottom, width * 0.5, height * 0.35))}</g>`,
    line(frame, '#8c8d8a', 10) + line(frame, '#fafaf8', 7),
    soft(32, rect(x, top, width, height, '#fff5')),
    soft(16, flat(0, [left, right], [far - 1.5, far - 0.2], '#fff5')),
  ].join('');
}

/**
 * Joints are the pale ground left between tiles, and the last column and row are cut at the edge.
 * A height of 2.05 with tiles of 0.2 takes 11 rows, the last from 2 to 2.05.
 */
function wallTiles(far, [left, right], [low, high], size, colourOf) {
  const tile = (x, y) =>
    front(far, [x, Math.min(right, x + size - 0.008)], [y, Math.min(high, y + size - 0.008)], colourOf());
  const column = (rank) =>
    times(Math.ceil((high - low) / size), (row) => tile(left + rank * size, low + row * size));
  return front(far, [left, right], [low, high], '#f2f2ee') + times(Math.ceil((right - left) / size), column);
}

/**
 * A wide dark line under a thin pale one gives a round tube. The spout comes towards the eye, and
 * its widths are in units of the sheet, so they do not shrink with distance.
 */
function tap(x, y, z) {
  const spout = path(
    [x, y, z],
    [x, y + 0.22, z],
    [x + 0.05, y + 0.26, z - 0.08],
    [x + 0.1, y + 0.2, z - 0.16],
  );
  return line(spout, '#59626a', 6) + line(spout, '#dfe5e9', 2.5);
}

/**
 * The wire is projected, but the cap and bulb have fixed sizes on the sheet and only their
 * position depends on the depth.
 */
function lamp(z) {
  const [x, y] = project([0, 2.22, z]);
  return (
    line(path([0, HEIGHT, z], [0, 2.25, z]), '#77756f', 2) +
    rect(x - 4, y - 10, 8, 10, '#e9e7e0') +
    rect(x - 7, y - 1, 14, 17, '#fffbe8', 7)
  );
}

/**
 * In the order block() expects: face, top, flank.
 */
const WHITE = ['#e6e7e4', '#fbfbf9', '#cfd1ce'];
/**
 * A function, not a colour, so that each paving stone gets a lightness of its own.
 */
const stone = () => hsl(35, 12, between(68, 74));

/**
 * Nothing sorts the pieces by depth: what comes later covers what came before, so each list goes
 * from the shell to the nearest objects. Cupboard doors stand at 2.69, just in front of their box
 * at 2.7, and must follow it.
 */
export const rooms = {
  sejour: [
    shell(
      [-2.2, 2],
      4.8,
      42,
      paving([-2.2, 2], 4.8, [0.19, 1.2], 0.47, () => hsl(between(29, 34), 44, between(52, 62))),
    ),
    windowIn(4.8, [-1.3, 0.5], [0.1, 2.15]),
    soft(4, front(4.8, [0.88, 1.72], [0.14, 0.8], '#0004')),
    times(12, (rank) => front(4.72, [0.85 + rank * 0.068, 0.905 + rank * 0.068], [0.2, 0.85], '#f8f8f5')),
    times(2, (rank) => side(-2.2, [3.3 + rank * 0.2, 3.42 + rank * 0.2], [0.25, 0.34], '#fff')),
    lamp(3),
  ],
  cuisine: [
    shell([-1.6, 1.5], 3.3, 55, paving([-1.6, 1.5], 3.3, [0.33, 0.33], 0, stone)),
    wallTiles(3.3, [-1.6, 0.3], [0.9, 1.5], 0.15, () => hsl(150, 20, between(62, 70))),
    windowIn(3.3, [0.45, 1.3], [1, 2.15]),
    block([-1.6, 0.2], [0.1, 0.86], [2.7, 3.3], ['#8d8a83', '#fff', '#ccc']),
    times(
      3,
      (rank) =>
        front(2.69, [-1.59 + rank * 0.6, -1.005 + rank * 0.6], [0.11, 0.85], '#efede6') +
        front(2.67, [-1.4 + rank * 0.6, -1.2 + rank * 0.6], [0.76, 0.775], '#666d72'),
    ),
    block([-1.6, 0.23], [0.86, 0.9], [2.66, 3.3], ['#8a6238', '#c79a66', '#8a6238']),
    flat(0.9, [-1.05, -0.02], [2.74, 3.2], '#d3d8db'),
    shaded('down', ['#5d666c', '#aab2b7'], (fill) => flat(0.9, [-0.55, -0.08], [2.79, 3.12], fill)),
    tap(-0.34, 0.9, 3.18),
    soft(8, front(3.3, [-1.6, -0.35], [1.48, 2.1], '#0005')),
    side(-0.4, [2.98, 3.3], [1.55, 2.2], '#d6d4cc'),
    times(
      2,
      (rank) =>
        front(2.98, [-1.6 + rank * 0.603, -1.005 + rank * 0.603], [1.55, 2.2], '#efede6') +
        front(2.96, [-1.4 + rank * 0.6, -1.2 + rank * 0.6], [1.61, 1.625], '#666d72'),
    ),
    lamp(2.3),
  ],
  'salle-de-bains': [
    shell(
      [-1.35, 1.35],
      2.9,
      190,
      paving([-1.35, 1.35], 2.9, [0.3, 0.3], 0, () => hsl(205, 8, between(52, 58))),
    ),
    wallTiles(2.9, [-1.35, 1.35], [0, 2.05], 0.2, () => hsl(185, 26, between(70, 77))),
    block([-1.35, 0.3], [0, 0.56], [2.2, 2.9], WHITE),
    soft(
      2,
      shaded('down', ['#aeb8bd', '#e6ebed'], (fill) => flat(0.56, [-1.25, 0.2], [2.28, 2.8], fill)),
    ),
    tap(-0.55, 0.56, 2.86),
    line(path([-0.95, 0.8, 2.87], [-0.95, 1.95, 2.87], [-0.88, 1.99, 2.75]), '#7c868d', 4),
    line(path([-0.93, 1.96, 2.72], [-0.8, 1.99, 2.72]), '#59626a', 7),
    block([0.5, 1.2], [0.2, 0.78], [2.45, 2.9], ['#b98d5c', '#fff', '#96703f']),
    line(path([0.85, 0.21, 2.45], [0.85, 0.77, 2.45]), '#5d4225', 1.5),
    block([0.48, 1.22], [0.78, 0.87], [2.42, 2.9], WHITE),
    soft(2, flat(0.87, [0.6, 1.1], [2.49, 2.78], '#b9c2c7')),
    tap(0.84, 0.87, 2.85),
    front(2.88, [0.52, 1.18], [1.23, 1.92], '#7f898e'),
    shaded('across', ['#c3d0d4', '#f4f8f9', '#cfdadd', '#b4c2c7'], (fill) =>
      front(2.88, [0.53, 1.17], [1.24, 1.91], fill),
    ),
    soft(2, front(2.86, [0.65, 1.05], [1.96, 2], '#fffbe0')),
  ],
};
