/*
 * Plays pointer events on a real canvas and looks at the pixels they leave. Each case lists
 * gestures by their distance from the left edge, all at one height, and says which of three spots
 * must have ink.
 */
import { expect, onTestFinished, test } from 'vitest';
import SignBox from './SignBox';

/**
 * Without a finger and a kind, the gesture is made by pointer 1, by touch.
 */
type Gesture = [type: 'down' | 'move' | 'up' | 'leave', x: number, finger?: number, kind?: string];

/** Where the box, shown at a third of its picture's size, has ink at half its height: at 50, 150 and 250 px. */
function inkAfter(gestures: Gesture[]): boolean[] {
  const box = SignBox.create();
  onTestFinished(() => box.destroy());
  // Outside the document the canvas would measure 0 by 0, and the box divides by that size to
  // place its points.
  document.body.append(box.domNode);
  const surface = box.i_canvas;
  surface.style.width = '300px';
  const { left, top } = surface.getBoundingClientRect();
  for (const [type, x, pointerId = 1, pointerType = 'touch'] of gestures) {
    const place = { clientX: left + x, clientY: top + 75 };
    surface.dispatchEvent(new PointerEvent(`pointer${type}`, { ...place, pointerId, pointerType }));
  }
  // The fourth byte of a pixel is its opacity, zero where nothing was drawn. The spots are in dots
  // of the picture, three to a pixel on screen: 150 is 50 px.
  return [150, 450, 750].map((x) => surface.getContext('2d')?.getImageData(x, 225, 1, 1).data[3] !== 0);
}

// In the first case the line runs from 10 to 200 px, that is from dot 30 to dot 600. It crosses
// 150 and 450 but not 750.
test.each<[string, Gesture[], boolean[]]>([
  [
    'a stroke follows the finger',
    [
      ['down', 10],
      ['move', 200],
    ],
    [true, true, false],
  ],
  [
    'a tap leaves no mark',
    [
      ['down', 50],
      ['up', 50],
    ],
    [false, false, false],
  ],
  [
    'leaving the box ends the stroke',
    [
      ['down', 10],
      ['move', 100],
      ['leave', 100],
      ['move', 290],
    ],
    [true, false, false],
  ],
  [
    'a second finger neither draws nor ends the line',
    [
      ['down', 10],
      ['down', 290, 2],
      ['move', 210, 2],
      ['up', 210, 2],
      ['move', 100],
    ],
    [true, false, false],
  ],
  [
    'a stylus draws beside a resting hand',
    [
      ['down', 290],
      ['down', 10, 2, 'pen'],
      ['move', 210],
      ['move', 100, 2, 'pen'],
    ],
    [true, false, false],
  ],
])('%s', (_case, gestures, ink) => {
  expect(inkAfter(gestures)).toEqual(ink);
});
