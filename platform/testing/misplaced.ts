import type { Box, Printed } from './readPrinted';

/** A4 within its margins, with the foot of the page, in points. */
const SHEET: Box = { left: 35, top: 28, right: 560, bottom: 832 };

/** The texts and pictures of a document that run into the margin or over one another. */
export default function misplaced({ pages }: Printed): string[] {
  return pages.flatMap(({ runs, pictures }, index) => {
    const boxes = [...runs, ...pictures.map((picture) => ({ ...picture, text: 'a picture' }))];
    return boxes
      .filter((box) => !isOnSheet(box) || boxes.some((other) => other !== box && overlap(box, other)))
      .map(({ text }) => `page ${index + 1}: ${text}`);
  });
}

function isOnSheet({ left, top, right, bottom }: Box): boolean {
  return left >= SHEET.left && right <= SHEET.right && top >= SHEET.top && bottom <= SHEET.bottom;
}

function overlap(a: Box, b: Box): boolean {
  const across = Math.min(a.right, b.right) - Math.max(a.left, b.left);
  const down = Math.min(a.bottom, b.bottom) - Math.max(a.top, b.top);
  return across > 1 && down > 1;
}
