/** A line of a document: up to three cells, side by side. */
export interface Line {
  style: keyof typeof styles;
  cells: string[];
}

/** In points, on a sheet of A4. */
const PAGE = { width: 595, height: 842, margin: 56 };
const RULE_GAP = 4;
const COLUMNS = [0, 270, 390];

const INK = '0.13 0.17 0.22';
const BLUE = '0.12 0.37 0.48';
const GREY = '0.36 0.41 0.47';

const styles = {
  title: { font: 'Bold', size: 18, height: 28, colour: BLUE },
  heading: { font: 'Bold', size: 11, height: 26, colour: BLUE },
  text: { font: 'Plain', size: 10, height: 15, colour: INK },
  remark: { font: 'Slanted', size: 9, height: 13, colour: GREY },
};

const fonts = { Plain: 'Helvetica', Bold: 'Helvetica-Bold', Slanted: 'Helvetica-Oblique' };

/** Where the fonts' encoding departs from Latin-1. */
const letters: Record<string, string> = { '€': '\x80', '’': '\x92', œ: '\x9c' };

/** A PDF of plain lines, in the fonts that every reader has. */
export function pdf(lines: Line[]): Buffer {
  const pages = paginate(lines);
  const faces = Object.entries(fonts).map(
    ([name, face]) => `/${name}<</Type/Font/Subtype/Type1/BaseFont/${face}/Encoding/WinAnsiEncoding>>`,
  );
  // Objects count from 1: the catalogue, the list of pages, then each page and its content.
  const pageNumber = (rank: number) => 3 + 2 * rank;
  const kids = pages.map((_, rank) => `${pageNumber(rank)} 0 R`);
  return assemble([
    '<</Type/Catalog/Pages 2 0 R>>',
    `<</Type/Pages/Kids[${kids.join(' ')}]/Count ${pages.length}/MediaBox[0 0 ${PAGE.width} ${PAGE.height}]` +
      `/Resources<</Font<<${faces.join('')}>>>>>>`,
    ...pages.flatMap((content, rank) => [
      `<</Type/Page/Parent 2 0 R/Contents ${pageNumber(rank) + 1} 0 R>>`,
      `<</Length ${content.length}>>\nstream\n${content}\nendstream`,
    ]),
  ]);
}

function paginate(lines: Line[]): string[] {
  const pages: string[] = [];
  let y = 0;
  for (const line of lines) {
    const { height } = styles[line.style];
    // Twice the height, so that no heading stays alone at the foot of a page.
    if (y - 2 * height < PAGE.margin) {
      pages.push('');
      y = PAGE.height - PAGE.margin;
    }
    pages[pages.length - 1] += draw(line, y - height);
    y -= height + (line.style === 'heading' ? RULE_GAP : 0);
  }
  return pages;
}

function draw({ style, cells }: Line, y: number): string {
  const { font, size, colour } = styles[style];
  const texts = cells.map(
    (cell, rank) => `1 0 0 1 ${PAGE.margin + (COLUMNS[rank] ?? 0)} ${y} Tm(${escaped(cell)})Tj`,
  );
  const rule =
    style === 'heading' ? ` ${PAGE.margin} ${y - RULE_GAP} ${PAGE.width - 2 * PAGE.margin} 0.5 re f` : '';
  return `${colour} rg BT/${font} ${size} Tf ${texts.join(' ')} ET${rule}\n`;
}

function escaped(text: string): string {
  return text.replace(/[\\()]/g, '\\$&').replace(/[\u0100-\uffff]/g, (letter) => letters[letter] ?? '?');
}

/** Each character is one byte, so lengths of texts are places in the file. */
function assemble(objects: string[]): Buffer {
  let file = '%PDF-1.4\n';
  const places = objects.map((object, rank) => {
    const place = file.length;
    file += `${rank + 1} 0 obj\n${object}\nendobj\n`;
    return `${String(place).padStart(10, '0')} 00000 n \n`;
  });
  const size = objects.length + 1;
  const index = `xref\n0 ${size}\n0000000000 65535 f \n${places.join('')}`;
  return Buffer.from(
    `${file}${index}trailer\n<</Size ${size}/Root 1 0 R>>\nstartxref\n${file.length}\n%%EOF\n`,
    'latin1',
  );
}
