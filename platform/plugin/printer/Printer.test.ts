/*
 * Prints small documents through the worker and its engines, then reads the PDF back to check its
 * text, runs and pictures. Most tests go through `print`, which wraps the data in `<data>`, prints
 * it with the given stylesheet and loads the file by the same name. The others call a `Printer`
 * directly, to hand over the XML in pieces or to see what a failed print leaves behind.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { toBase64 } from 'platform/cipher/base64';
import readPrinted from 'platform/testing/readPrinted';
import Printer from './Printer';

/**
 * The body stands in the template for `/data`, so "." in it is the text of the data.
 */
const sheet = (body: string) => `
  <xsl:stylesheet version="1.0" xmlns:xsl="http://www.w3.org/1999/XSL/Transform">
    <xsl:output method="xml" encoding="utf-8"/>
    <xsl:template match="/data">
      <html><head><title>Visite 12 &amp; 13</title></head><body>${body}</body></html>
    </xsl:template>
  </xsl:stylesheet>`;

/**
 * The brackets show whether a sign was lost at either end of the text.
 */
const TEXT = sheet('<p style="font-size: 2px; overflow-wrap: anywhere">(<xsl:value-of select="."/>)</p>');
/**
 * At three dots to the pixel, 200 by 150 make a frame of 600 by 450 dots. An empty `alt` makes the
 * picture an ornament.
 */
const image = (alt: string) => sheet(`<p>Vue</p><img src="{.}" alt="${alt}" width="200" height="150"/>`);

/**
 * CDATA lets markup in the data count as text, as long as it holds no "]]>".
 */
async function print(data: string, stylesheet: string, printer = new Printer()) {
  await printer.print('a.pdf', `<data><![CDATA[${data}]]></data>`, stylesheet);
  return readPrinted(printer.load('a.pdf'));
}

async function jpeg(width: number, height: number): Promise<Uint8Array> {
  const canvas = new OffscreenCanvas(width, height);
  canvas.getContext('2d')?.fillRect(0, 0, width / 2, height);
  return new Uint8Array(await (await canvas.convertToBlob({ type: 'image/jpeg' })).arrayBuffer());
}

const address = (content: Uint8Array) => `data:image/jpeg;base64,${toBase64(content)}`;

beforeEach(() => void vi.spyOn(console, 'warn').mockImplementation(() => {}));

test('a long table runs over numbered pages, under its heading on each', async () => {
  const rows = '<tr><td>Plinthe</td></tr>'.repeat(60);
  const { pages, text } = await print(
    '',
    sheet(`<table><thead><tr><th>Composant</th></tr></thead><tbody>${rows}</tbody></table>`),
  );
  // The topmost run of each page must be the heading; two entries also mean exactly two pages.
  expect(pages.map(({ runs }) => runs.toSorted((a, b) => a.top - b.top)[0]?.text)).toEqual([
    'Composant',
    'Composant',
  ]);
  expect(pages[1]?.text).toContain('Visite 12 & 13 Page 2 / 2');
  expect(text.match(/Plinthe/g)).toHaveLength(60);
});

// The 300 characters of "Ab0" exceed the 256 from which `Luggage` takes a run for a picture, so
// this text is checked in and must be put back unchanged.
test.each([
  ['names from afar', 'Łukasz Çağlayan Nguyễn', 'Łukasz Çağlayan Nguyễn'],
  ['a name whose accents stand apart', 'Nguyễn'.normalize('NFD'), 'Nguyễn'],
  ['markup', '<img src="x" alt="y"/> &amp; </p>', '<img src="x" alt="y"/> &amp; </p>'],
  [
    'what looks like a picture',
    `data:image/png;base64,${'Ab0'.repeat(100)}`,
    `data:image/png;base64,${'Ab0'.repeat(100)}`,
  ],
  ['controls, as a sign', 'a\0b\u001Bc\u202Ede\uD83D', 'a�b�c�de�'],
  ['what the font lacks, as a sign', 'fuite 💧 水', 'fuite � �'],
])('text stands as it was typed: %s', async (_, typed, printed) => {
  expect((await print(typed, TEXT)).text).toContain(`(${printed})`);
});

test('a line ends where it was ended, also after a space, and its last sign is read back alone elsewhere', async () => {
  const lines = sheet('<p style="white-space: pre-wrap">Mur sain.<br/>Sol rayé <br/>Porte</p><p>209.00</p>');
  const { text, pages } = await print('', lines);
  expect(text).toContain('Mur sain. Sol rayé Porte 209.00');
  // Were the break after "rayé " dropped, "Porte" would share a run with the words before it.
  expect(pages[0]?.runs.find((run) => run.text.includes('Porte'))?.text).toBe('Porte');
});

test('a photo full of grain, as of a carpet in poor light, is light enough for sixty of them', async () => {
  const grain = new ImageData(640, 480);
  // Every fourth byte is the alpha. The others give each dot one grey from 64 to 192: for dot 100,
  // 10000 % 8191 = 1809, and 64 + 1809 / 64 is about 92.
  grain.data.forEach((_, at) => (grain.data[at] = at % 4 === 3 ? 255 : 64 + ((at >> 2) ** 2 % 8191) / 64));
  const canvas = Object.assign(document.createElement('canvas'), { width: 640, height: 480 });
  canvas.getContext('2d')?.putImageData(grain, 0, 0);
  const printer = new Printer();
  const { pages } = await print(canvas.toDataURL('image/jpeg'), image('la photo'), printer);
  expect(pages[0]?.pictures).toMatchObject([{ width: 600, height: 450 }]);
  // That is 83,333 bytes for the whole file. The darkroom aims at 600 × 450 × 0.25 = 67,500 for
  // such a frame, which leaves the rest to the fonts and the page.
  expect(atob(printer.load('a.pdf')).length).toBeLessThan(5_000_000 / 60);
});

test('a photo is reduced to what its frame needs, and stands upright', async () => {
  const lying = await jpeg(1600, 1200);
  const quarterTurn = atob('/+EAIkV4aWYAAE1NACoAAAAIAAEBEgADAAAAAQAGAAAAAAAA');
  // The extra bytes go in right after the two that open a JPEG, so `lying` is taken up again from
  // its third.
  const turned = new Uint8Array([
    0xff,
    0xd8,
    ...[...quarterTurn].map((sign) => sign.charCodeAt(0)),
    ...lying.subarray(2),
  ]);
  // Upright, the turned photo is 1200 by 1600: its height sets the scale, 450 / 1600, and 337.5
  // dots of width round up to 338. The small one is never enlarged.
  for (const [photo, width, height] of [
    [lying, 600, 450],
    [turned, 338, 450],
    [await jpeg(40, 30), 40, 30],
  ] as const) {
    expect((await print(address(photo), image('la photo'))).pages[0]?.pictures).toMatchObject([
      { width, height },
    ]);
  }
});

test.each([
  ['damaged', 'data:image/jpeg;base64,/9j/AAAA'],
  ['empty', 'data:image/jpeg;base64,'],
  ['a damaged drawing', `data:image/svg+xml;base64,${btoa('<svg><g')}`],
  ['elsewhere', '/assets/images/mark.svg'],
])('a picture that is %s is left out as an ornament, and else fails the print', async (_, source) => {
  expect((await print(source, image(''))).pages).toMatchObject([
    { text: expect.stringMatching(/^Vue/) as string, pictures: [] },
  ]);
  // The stylesheet's `&amp;` is still escaped in the page, so the message must decode it to read
  // "&".
  await expect(print(source, image('la photo « Évier &amp; bac »'))).rejects.toMatchObject({
    errorMessage: 'Édition impossible : la photo « Évier & bac » est illisible.',
  });
});

test('a stylesheet may refuse in words for the inspector; a fault of its own has none', async () => {
  const refusing = sheet(
    '<xsl:message terminate="yes">Édition impossible : <xsl:value-of select="."/></xsl:message>',
  );
  await expect(print('évier', refusing)).rejects.toMatchObject({
    errorMessage: 'Édition impossible : évier',
  });
  // In turn: a template that doesn't exist, a root that is no stylesheet, and data that closes its
  // CDATA early and leaves a stray "<".
  for (const [data, stylesheet] of [
    ['', sheet('<xsl:call-template name="none"/>')],
    ['', '<html/>'],
    [']]><', TEXT],
  ] as const) {
    await expect(print(data, stylesheet)).rejects.toMatchObject({
      name: 'PrintError',
      errorMessage: undefined,
    });
  }
});

// The file is stored only after the rendering succeeds, so a late print leaves nothing to load.
test('a print that takes too long is ended, and leaves no file', async () => {
  const ended = vi.spyOn(Worker.prototype, 'terminate');
  const printer = new Printer(0);
  await expect(print('', TEXT, printer)).rejects.toThrow('trop de temps');
  expect(ended).toHaveBeenCalledOnce();
  expect(() => printer.load('a.pdf')).toThrow('No printed file');
});

test('a report in many pieces arrives whole and in order, and one that breaks off fails the print', async () => {
  function* rows(last: () => string) {
    yield '<data>';
    // Rows 0, 1000 and 2000 exceed the 50,000 characters of a batch and travel alone; the small
    // ones between them are joined.
    for (let row = 0; row < 3000; row++)
      yield `<row n="${row}">${'é'.repeat(row % 1000 ? 100 : 60_000)}</row>`;
    yield last();
  }
  const printer = new Printer();
  // A row counts only if its number fits its place, so one that is lost, doubled or swapped
  // changes the total.
  const counting = sheet('<p><xsl:value-of select="count(row[@n = position() - 1])"/> lignes</p>');
  await printer.print(
    'a.pdf',
    rows(() => '</data>'),
    counting,
  );
  expect((await readPrinted(printer.load('a.pdf'))).text).toContain('3000 lignes');
  // It throws only when the last piece is drawn, after all the rows, and the error reaches the
  // caller as it is.
  const broken = rows(() => {
    throw new Error('unwritable');
  });
  await expect(printer.print('b.pdf', broken, counting)).rejects.toThrow('unwritable');
});
