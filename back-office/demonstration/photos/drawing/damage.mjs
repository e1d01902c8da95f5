// Close views: each shows what the first ready-made observation on its component says.
import {
  between,
  foliage,
  grained,
  hsl,
  line,
  moved,
  oval,
  plaster,
  ragged,
  rect,
  shaded,
  shape,
  soft,
  tiles,
  times,
} from './strokes.mjs';

/**
 * Stops for shaded(), which spaces them evenly: six colours fall at 0, .2, .4, .6, .8 and 1. The
 * jumps between dark and bright are what make a flat shape look like polished metal.
 */
const CHROME = ['#59626a', '#f7fafc', '#aab4bb', '#30363b', '#c9d1d6', '#6b747b'];

/** A line that wanders from a point in a direction, as a crack does. */
function crack(x, y, angle, length, wander) {
  // Each step is 12 long and turns away from the angle first given, not from the previous step, so
  // the crack trembles but keeps its course. Angles are in radians, and a positive one points
  // down, as y grows downwards.
  const step = () => {
    const turn = angle + between(-wander, wander);
    return `l${Math.cos(turn) * 12} ${Math.sin(turn) * 12}`;
  };
  // The length is rounded to whole steps: 130 gives 11 steps, or 132 along the line. Its end lies
  // somewhat nearer than that, because the steps wander.
  return `M${x} ${y}${times(Math.round(length / 12), step)}`;
}

/**
 * A plank measures 438 by 82 but is laid every 440 and 84, so 2 of the dark ground shows between
 * neighbours as the joint.
 */
function plank(x, y) {
  const wood = rect(x, y, 438, 82, hsl(between(29, 34), 44, between(52, 63)));
  return wood + line(`M${x} ${y + 1}h438`, '#fff3', 1.5);
}

function scratch() {
  const [x, y, length] = [between(130, 240), between(240, 340), between(110, 290)];
  const path = `M${x} ${y}q${length / 2} ${between(-60, -25)} ${length} ${-length * between(0.25, 0.4)}`;
  return moved('translate(0 1.6)', line(path, '#4a2d1288', 1.6)) + line(path, '#f6e6cddd', between(1, 3));
}

/**
 * Ellipses from the largest to the smallest, each covering the middle of the one before: broken
 * plaster, plug, hole. Only the plaster goes through ragged(), so the plug keeps its round edge.
 */
function plugHole(x, y) {
  const chipped = ragged(oval(x + 2, y + 2, 21, 18, '#a79f90'), oval(x, y, 19, 16, '#fbfaf5'));
  return (
    soft(4, oval(x, y + 34, 7, 26, '#9a8a7233')) +
    chipped +
    oval(x, y, 11, 11, '#b9573d') +
    oval(x, y, 6.5, 6.5, '#1d1813')
  );
}

/**
 * The shadow, plate and contacts turn together by 16 degrees. The hole and the wires belong to the
 * scene and must be drawn before this, so that the plate covers part of them and leaves the rest
 * bare.
 */
function socket() {
  return moved(
    'rotate(16 330 260)',
    soft(8, rect(252, 196, 190, 190, '#0007', 22)),
    shaded('down', ['#ffffff', '#e3e1da'], (fill) => rect(240, 176, 190, 190, fill, 20)),
    shaded('down', ['#a9a69d', '#e6e4dd', '#fbfaf6'], (fill) => oval(335, 271, 60, 60, fill)),
    oval(335, 275, 51, 50, '#ebe9e2'),
    oval(310, 280, 8, 8, '#222'),
    oval(360, 280, 8, 8, '#222'),
    shaded('across', CHROME, (fill) => rect(329, 236, 12, 22, fill, 6)),
  );
}

/**
 * Returns a list of pieces, not one string as socket() does, which is why the scene spreads it.
 * The scale comes after the chrome and would be hidden under it otherwise.
 */
function tap() {
  // Scatters 120 pale specks evenly over a box that reaches across and down on either side of the
  // point. Each speck takes five numbers from between(), so changing the count shifts what is
  // drawn afterwards.
  const scale = (x, y, across, down) =>
    times(120, () =>
      oval(
        x + between(-across, across),
        y + between(-down, down),
        between(1, 6),
        between(1, 4),
        hsl(48, 32, between(72, 94)),
      ),
    );
  return [
    soft(16, shape('M300 380V150h190v70h-110v160z', '#0005')),
    shaded('across', CHROME, (fill) => rect(226, 150, 92, 260, fill, 14)),
    shaded('down', CHROME, (fill) => shape('M300 212l190-28q16 0 18 16l3 26l-211 50z', fill)),
    shaded('across', CHROME, (fill) => rect(456, 226, 48, 36, fill, 5)),
    shaded('across', CHROME, (fill) => rect(222, 104, 100, 52, fill, 18)),
    shaded('down', CHROME, (fill) => shape('M250 106l170-50q14 4 8 18l-120 58z', fill)),
    scale(480, 260, 23, 7),
    scale(272, 404, 58, 8),
    scale(272, 412, 78, 5),
  ];
}

/**
 * Each key becomes the name of a JPEG file, and each list is painted from back to front. Turned
 * scenes overrun the sheet so that no corner stays empty. Rows of planks are shifted by row × 170
 * modulo 440, that is 0, 170, 340, 70 and so on, which keeps the joints of neighbouring rows
 * apart. On the tile, the first crack heads through about 330, 274 after 140 of its length; the
 * other two cracks and the chip start from that point, so all four move together.
 */
export const damage = {
  'parquet-raye': [
    moved(
      'rotate(-9 320 240)',
      rect(-90, -90, 820, 660, '#4a3018'),
      grained(
        '.004 .16',
        0.42,
        times(8, (row) => times(3, (rank) => plank(rank * 440 - 90 - ((row * 170) % 440), row * 84 - 90))),
      ),
    ),
    soft(32, oval(470, 90, 200, 90, '#fff3')),
    times(8, scratch),
  ],
  'carreau-fele': [
    moved(
      'rotate(7 320 240)',
      grained(
        '.03',
        0.16,
        tiles(290, 250, '#77726a', () => hsl(36, 14, between(76, 81))),
      ),
    ),
    ...[
      crack(208, 205, 0.52, 300, 0.55),
      crack(330, 274, -0.7, 130, 0.6),
      crack(330, 274, 1.9, 120, 0.5),
    ].map((path) => moved('translate(1.5 2)', line(path, '#fff9', 2)) + line(path, '#342e27', 2.4)),
    ragged(oval(330, 274, 17, 12, '#8b6b52')),
    soft(32, oval(120, 60, 180, 80, '#fff4')),
  ],
  'trous-de-chevilles': [
    plaster('#e9e3d5', '#cbc3b2'),
    soft(
      4,
      shape('M130 150l370 12v230l-370 8z', '#fffdf455'),
      line('M130 150l370 12v230l-370 8z', '#5a4d3520', 7),
    ),
    plugHole(185, 130),
    plugHole(445, 138),
    plugHole(190, 310),
    plugHole(440, 312),
  ],
  'aureole-au-plafond': [
    plaster('#f4f2ec', '#d6d3ca'),
    ragged(
      soft(8, oval(330, 190, 190, 118, '#c79a4e4a'), oval(360, 205, 100, 60, '#b07d3340')),
      soft(
        2,
        line('M140 190a190 118 0 1 0 380 0a190 118 0 1 0-380 0', '#8f611f88', 4),
        line('M235 205a120 72 0 1 0 240 0a120 72 0 1 0-240 0', '#94662566', 3),
      ),
    ),
    shaded('down', ['#aeb4ae', '#cfd5cf'], (fill) => shape('M-9 400L440 345V490H-9z', fill)),
    shaded('down', ['#8e958f', '#b1b8b1'], (fill) => shape('M440 345L650 440V490H440z', fill)),
    soft(4, line('M-9 400L440 345L650 440M440 345V490', '#0003', 5)),
  ],
  'prise-descellee': [
    plaster('#e4e0d6', '#c6c1b4'),
    soft(4, rect(-9, 424, 660, 12, '#0004')),
    shaded('down', ['#fff', '#e5e2da', '#d4d0c6'], (fill) => rect(-9, 430, 660, 60, fill)),
    ragged(oval(280, 205, 96, 92, '#f8f6ef'), oval(280, 205, 80, 78, '#221d18')),
    line('M240 170q20 30 70 40', '#2f63b5', 9),
    line('M222 205q30 10 60 40', '#9c3a24', 9),
    line('M272 146q0 40 50 60', '#a7b52f', 9),
    socket(),
  ],
  'mitigeur-entartre': [
    soft(
      2,
      tiles(170, 170, '#a8b2b4', () => hsl(195, 22, between(80, 85))),
    ),
    shaded('down', ['#c9ced1', '#fbfcfc', '#eef1f2'], (fill) => rect(-9, 370, 660, 120, fill)),
    soft(4, oval(400, 520, 330, 72, '#aab3b8')),
    ...tap(),
  ],
  'vitrage-fele': [
    shaded('down', ['#7fb0dc', '#e2edf3'], (fill) => rect(-9, -9, 660, 500, fill)),
    soft(
      8,
      rect(330, 170, 260, 300, '#cdbfa8'),
      shape('M310 175l150-70 150 70z', '#59606b'),
      foliage(130, 360, 170, 150),
      foliage(480, 450, 170, 90),
    ),
    times(10, (rank) => {
      // Ten cracks at 0.63 radians from each other go once round the point of impact, as 6.3 is
      // about a full turn. The random part stays below 0.63, so no two set out in the same
      // direction: rank 5 leaves between 3.15 and 3.55, to the left and slightly up.
      const path = crack(300, 235, rank * 0.63 + between(0, 0.4), between(130, 340), 0.16);
      return moved('translate(1 1)', line(path, '#1236', 1.4)) + line(path, '#fffe', 1.6);
    }),
    line('M270 222l22-22 34 8 12 32-22 28-38-8z', '#fffc', 1.4),
    ragged(oval(300, 235, 12, 10, '#fffd')),
    line('M44 34H560V446H44z', '#25282b', 9),
    line('M4-6H600V486H4z', '#eeeeea', 74),
    rect(632, -9, 20, 500, '#b9b8b2'),
    soft(4, rect(596, 216, 24, 130, '#0005', 10)),
    shaded('across', CHROME.slice(0, 3), (fill) => rect(586, 200, 24, 136, fill, 11)),
  ],
  'email-ecaille': [
    soft(
      2,
      tiles(130, 130, '#b3bcbc', () => hsl(185, 26, between(70, 76))),
    ),
    moved(
      'rotate(-6 320 240)',
      soft(4, rect(-60, 124, 760, 14, '#0004')),
      shaded('down', ['#dfe3e4', '#ffffff', '#f4f6f6'], (fill) => rect(-60, 130, 760, 120, fill)),
      shaded('down', ['#fdfefe', '#b9c2c7', '#d9dfe2', '#eef1f2'], (fill) =>
        rect(40, 215, 760, 330, fill, 110),
      ),
      shaded('down', ['#f4f6f6', '#e1e5e6'], (fill) => shape('M-60 249H70q-30 30-30 80v220H-60z', fill)),
      soft(4, line('M170 228H640', '#fff', 9)),
      shaded('across', CHROME, (fill) => oval(540, 350, 32, 34, fill)),
    ),
    ragged(
      oval(300, 226, 46, 27, '#c9ccca'),
      oval(300, 227, 39, 22, '#8a5a36'),
      oval(302, 228, 31, 16, '#23252b'),
      oval(366, 246, 10, 8, '#33343a'),
    ),
  ],
};
