// The surveyed programme from outside: white walls and slate roofs, as they are built near the salt marshes.
import {
  between,
  foliage,
  grained,
  hsl,
  line,
  moved,
  oval,
  ragged,
  rect,
  shaded,
  shape,
  soft,
  times,
} from './strokes.mjs';

/**
 * The gradient starts at -9 and overruns the sheet on both sides, so that the blur photograph()
 * puts on the whole scene has no edge to fade in view. The clouds are blurred first and then torn
 * by ragged().
 */
function sky() {
  const cloud = () => oval(between(0, 640), between(10, 150), between(50, 120), between(10, 22), '#fffb');
  return (
    shaded('down', ['#5f9bd6', '#dbe9f2'], (fill) => rect(-9, -9, 660, 400, fill)) +
    soft(8, ragged(times(6, cloud)))
  );
}

/**
 * Grass runs 200 down from the horizon, while the kerb at 440 and the road at 448 stay where they
 * are. A horizon above 240 would therefore leave a gap before the kerb.
 */
function ground(horizon) {
  return (
    grained(
      '.3 .7',
      0.4,
      shaded('down', ['#86a455', '#5f8238'], (fill) => rect(-9, horizon, 660, 200, fill)),
    ) + grained('.7', 0.3, rect(-9, 440, 660, 8, '#cfccc4'), rect(-9, 448, 660, 50, '#74757a'))
  );
}

/**
 * The point is the top left corner of the glass, which is 40 by 56. The shutters reach from x - 21
 * to x + 61, 82 in all, so windows placed 96 apart keep 14 of wall between them.
 */
function casement(x, y, shutters) {
  return [
    shaded('down', ['#1f2a33', '#52697b', '#8ba3b5'], (fill) => rect(x, y, 40, 56, fill)),
    rect(x + 2, y + 2, between(4, 13), 52, '#e8e6dfaa'),
    line(`M${x} ${y}h40v56h-40zm20 0v56`, '#fff', 2.5),
    soft(2, rect(x - 18, y + 3, 19, 58, '#0003'), rect(x + 43, y + 3, 19, 58, '#0003')),
    grained('.9 .02', 0.3, rect(x - 21, y - 1, 19, 58, shutters), rect(x + 42, y - 1, 19, 58, shutters)),
    rect(x - 4, y + 57, 48, 4, '#a8a59c'),
  ].join('');
}

/** 500 wide, and standing on the line 380. */
function building(number, shutters) {
  const windows = (y, places) => places.map((x) => casement(x, y, shutters)).join('');
  // Painted from back to front. The lower row of windows leaves out the place at 300, where the
  // door stands, and the bushes come last to hide the foot of the wall.
  return [
    soft(8, shape('M70 378h500l50 22H110z', '#0005')),
    grained(
      '.3',
      0.08,
      shaded('across', ['#faf6ec', '#e6e0d2'], (fill) => rect(70, 170, 500, 210, fill)),
    ),
    grained('.12', 0.5, rect(70, 362, 500, 18, '#b0a897')),
    soft(4, rect(72, 170, 496, 13, '#0005')),
    rect(130, 70, 30, 60, '#e4ddcd') + rect(127, 66, 36, 6, '#8d8779'),
    grained(
      '.12 .6',
      0.5,
      shaded('down', ['#66707e', '#48505c'], (fill) => shape('M56 172L110 92H530L584 172z', fill)),
    ),
    line('M56 172H584M562 174V378', '#9aa0a4', 4),
    windows(196, [108, 204, 300, 396, 492]) + windows(288, [108, 204, 396, 492]),
    rect(294, 292, 52, 88, shutters),
    shaded('down', ['#1f2a33', '#6b8294'], (fill) => rect(301, 300, 38, 70, fill)),
    line('M335 330v18', '#dfe5e9', 2.5) +
      soft(4, rect(288, 288, 68, 12, '#0007')) +
      rect(282, 282, 76, 7, '#59616d'),
    rect(352, 304, 17, 13, '#1f4a8a', 2),
    `<text x="360.5" y="314.5" font-size="10" font-weight="700" text-anchor="middle" fill="#fff">${number}</text>`,
    times(4, (rank) => foliage([105, 215, 430, 535][rank], 376, between(36, 52), between(13, 20))),
  ].join('');
}

/**
 * The point is the foot of the trunk. With a size of 78 at 425, the trunk ends near 324 and the
 * crown spans about 214 to 370, so the top of the trunk is hidden in the leaves.
 */
function tree(x, y, size) {
  return (
    line(`M${x} ${y}q4 ${-size / 2} 0 ${-size * 1.3}`, hsl(28, 22, 24), size / 7) +
    foliage(x, y - size * 1.7, size * 0.8, size)
  );
}

const [BLUE, GREEN] = ['#4b7fa6', '#6f9483'];
const alley = (path) => grained('.6', 0.25, shape(path, '#d8cdb6'));

function entrance(number, shutters, treeAt) {
  return [
    sky(),
    foliage(0, 330, 90, 60),
    foliage(640, 330, 90, 60),
    ground(372),
    alley('M292 380h56l34 60H258z'),
    building(number, shutters),
    tree(treeAt, 425, 78),
  ];
}

/**
 * Scaling by .55 and moving down 126 brings the foot of a building from 380 to 335, where the
 * alley of the residence begins; the two must change together. These scenes are drawn on import,
 * before those of damage.mjs and rooms.mjs, and all share the one sequence of between(), so a draw
 * added here alters their pictures too.
 */
export const buildings = {
  residence: [
    sky(),
    times(6, (rank) => foliage(rank * 128, 290, 90, between(40, 70))),
    ground(322),
    alley('M146 335h28l160 62l140-62h28L372 410v30h-84v-30z'),
    moved('translate(-16 126) scale(.55)', building(8, BLUE)),
    moved('translate(312 126) scale(.55)', building(10, GREEN)),
    tree(36, 425, 56),
    tree(612, 420, 44),
  ],
  'batiment-a': entrance(8, BLUE, 14),
  'batiment-b': entrance(10, GREEN, 630),
};
