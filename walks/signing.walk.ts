/*
 * Settles a move-out by gestures, has its documents signed, refused and printed again, and reads
 * the resulting PDFs back. The sections are validated before the statement is opened, and its
 * closing line must reappear in the signed document. After synchronising, the digests of the files
 * kept at the office are compared with those of the downloads. The helpers for validating,
 * printing and signing share one page variable, which each walk sets first, so the walks must not
 * run at the same time.
 */
import { createHash } from 'node:crypto';
import { readFile } from 'node:fs/promises';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { visitNumbers } from '../back-office/demonstration/visitNumbers.ts';

import { useDay } from './day.ts';
import { arriveAt, button, doubleTap, goTo, observe, openVisit, popup, see, tap } from './gestures.ts';
import { look } from './look.ts';
import { readPaper } from './paper.ts';

const day = useDay();
let page: Page;

/**
 * Letters beyond Latin-1, tags and the sequence that ends a CDATA section in XML have to come
 * through to the printed text unchanged.
 */
const NOTE = 'Rendu par Łukasz Çağlayan Nguyễn <b>propre</b> ]]>';

/**
 * Anchored at the start, so that Constat does not also match the annex to it. The length serves
 * again below, as the number of signed documents.
 */
const DOCUMENTS = [
  /^Constat/,
  /^Annexe du constat/,
  /^Clés \/ Compteurs/,
  /^Réparations locatives/,
  /^Rép\. Loc\. \/ Clés/,
  /^Bons de retrait/,
  /^Pré-décompte/,
];

test('today’s move-out is settled, signed by both as one document, and the office holds the same bytes', async () => {
  const idVisit = day.idOf(visitNumbers.moveOut);
  // The names come from the office rather than from the page, and are later looked for in the
  // print.
  const [tenant] = day.rows('SELECT FIRST_NAME, LAST_NAME FROM QN_VISITS_IF WHERE ID = ?', idVisit);
  page = await day.newDevice();
  // Nothing has been printed yet: the engines and their fonts must be on the device all the same.
  await page.reload();
  await arriveAt('Home');
  await openVisit(visitNumbers.moveOut);
  await tap('Modifier l’observation');
  await observe(NOTE);
  await tap(/^remise des clés/);
  await finish('clés');
  await tap(/^relevé des compteurs/);
  const water = page.getByRole('article', { name: 'Eau froide', exact: true });
  await water.getByLabel('Index actuel').fill('855');
  await tap('Enregistrer', water);
  await finish('compteurs');
  await tap(/^réparations locatives/);
  await finish('travaux');
  await tap('Décompte de sortie');
  await arriveAt('final-statement');
  // Splits the closing line at its last space: a line "Vous nous devez 212.50€" would give the
  // words and 212.50. Without a match both stay undefined, and the comparison with the print
  // fails.
  const [, owing, balance] = /^(.*) ([\d.]+)€$/.exec(await page.locator('.conclusion').innerText()) ?? [];
  await tap('Retour');

  await tap('éditions');
  await arriveAt('print-selection');
  for (const name of [/^Edition concaténée/, ...DOCUMENTS]) await tap(name);
  await tap('Accepter');
  await sign('Le locataire');
  await sign('Le représentant');
  const signed = await printed(() => doubleTap('Valider'));
  await button(/^Edition concaténée.*Acceptée/).waitFor();
  // From here on the report is handled by itself, apart from the signed whole.
  await tap(/^Edition concaténée/);
  await tap(/^Constat/);
  await tap('Refuser');
  const refused = await printed(() => tap('Ok', popup('Refus')));
  await button(/^Constat.*Refusée/).waitFor();
  await tap('Imprimer');
  const reprinted = await printed(() => tap('Ok', popup('Suppression')));
  await button(/^Constat.*Editée/).waitFor();

  const { text, pages } = await readPaper(page, signed);
  // The print sets a space before the euro sign, which the page does not, so the line is put
  // together again from its parts.
  expect(text).toContain(`${owing} ${balance} € (`);
  for (const words of [
    `${tenant?.['FIRST_NAME']} ${tenant?.['LAST_NAME']}`,
    'Claire Morvan',
    'Annexe du constat',
    NOTE,
    '855.000',
    'Bons de retrait',
  ]) {
    expect(text).toContain(words);
  }
  // Eight rooms fill several pages, and none of them stands without its headings.
  const ofRooms = pages.filter((each) => each.text.includes('Point lumineux'));
  expect(ofRooms.length).toBeGreaterThan(1);
  for (const each of ofRooms) expect(each.text).toContain("Corps d'état Composant Etat");
  const pictures = pages.map((each) => each.pictures.map(({ width, height }) => width / height));
  // Counts the pages with exactly two pictures twice as wide as high. There must be seven, one for
  // each document, for two signatures apiece.
  expect(pictures.filter((ratios) => ratios.filter((ratio) => ratio === 2).length === 2)).toHaveLength(
    DOCUMENTS.length,
  );
  // A single picture of about 4:3 may appear in the whole print; the tolerance allows for sizes
  // rounded to whole pixels.
  expect(pictures.flat().filter((ratio) => Math.abs(ratio - 4 / 3) < 0.01)).toHaveLength(1);
  expect((await readPaper(page, refused)).text).toContain('REFUS DU LOCATAIRE');
  expect((await readPaper(page, reprinted)).text).not.toContain('REFUS');

  await goTo('Home');
  await day.synchronise(page);
  const stored = day.rows(
    `SELECT D.TYPE, D.STATUS, F.DONNEES FROM QN_VISIT_FICHIERS D
     JOIN QNR_FICHIERS F ON F.REFID = D.ID AND F.REFTABLE = 'QN_VISIT_FICHIERS' WHERE D.ID_VISIT_IF = ? ORDER BY D.ID`,
    idVisit,
  );
  // Two files are expected and no third: the reprint stands alone for the report, and the refused
  // print is not kept beside it. Content is stored as base64 and decoded before hashing, and
  // digests keep a failure readable.
  expect(
    stored.map((row) => [row['TYPE'], row['STATUS'], digest(Buffer.from(String(row['DONNEES']), 'base64'))]),
  ).toEqual([
    ['AL', 'S', digest(signed)],
    ['CS', 'P', digest(reprinted)],
  ]);
});

test('the statement and the documents stand in every shape', async () => {
  page = await day.newDevice();
  await goTo('final-statement', day.idOf(visitNumbers.begun));
  await see('Veuillez valider');
  await look(page, 'statement, refused');
  await goTo('final-statement', day.idOf(visitNumbers.repairs));
  await see('Vous nous devez');
  await look(page, 'statement');
  await goTo('print-selection', day.idOf(visitNumbers.repairs));
  await tap(/^Rép\. Loc\. \/ Clés/);
  await page.getByRole('region', { name: 'Aperçu' }).waitFor();
  await arriveAt('print-selection');
  await look(page, 'documents');
  await tap('Accepter');
  await sign('Le locataire');
  // The touch that follows a stroke at once is heard too.
  await tap('Vider');
  // The surface may be cleared a moment after the tap. Signing again afterwards shows that it
  // still takes strokes.
  await expect.poll(() => isBlank('Le locataire')).toBe(true);
  await sign('Le locataire');
  await look(page, 'documents, signatures');
});

/** Validates the section that is shown, and goes back to the sheet. */
async function finish(section: string): Promise<void> {
  await tap('Valider');
  await tap('Ok', popup(`Validation des ${section}`));
  // Going back waits until the section shows itself as validated.
  await button('Reprendre').waitFor();
  await tap('Retour');
  await arriveAt('MeetingDetail');
}

/** The document that the gesture brings. Without a viewer of its own, the browser puts it among its downloads. */
async function printed(gesture: () => Promise<void>): Promise<Buffer> {
  // The property lasts only as long as the loaded document, so it is set anew for each print;
  // being configurable, it can be defined repeatedly.
  await page.evaluate(() =>
    Object.defineProperty(navigator, 'pdfViewerEnabled', { value: false, configurable: true }),
  );
  // Listening starts before the gesture, so a quick download is not missed, and without a time
  // limit, since a print may take long.
  const [download] = await Promise.all([page.waitForEvent('download', { timeout: 0 }), gesture()]);
  return readFile(await download.path());
}

function digest(bytes: Buffer): string {
  return createHash('sha256').update(bytes).digest('hex');
}

function isBlank(who: string): Promise<boolean> {
  const surface = popup('Signature').getByRole('img', { name: who });
  return surface.evaluate((canvas: HTMLCanvasElement) => {
    // Pixels that were never drawn on are transparent, with all four bytes at zero, so any other
    // value counts as ink.
    const ink = canvas.getContext('2d')?.getImageData(0, 0, canvas.width, canvas.height).data;
    return !ink?.some(Boolean);
  });
}

/** By finger: a wave across the box. */
async function sign(who: string): Promise<void> {
  const surface = popup('Signature').getByRole('img', { name: who });
  // The touches below are sent to the browser directly and wait for nothing; this trial makes sure
  // first that the box is visible, still and not covered.
  await surface.tap({ trial: true });
  const { x, y, width, height } = (await surface.boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 };
  const screen = await page.context().newCDPSession(page);
  // Draws 25 points from 15 % to 87 % of the width, swinging between a quarter and three quarters
  // of the height. The length of the name sets the rhythm, so 12 and 15 letters and spaces give
  // two different strokes.
  for (let step = 0; step <= 24; step++) {
    const point = {
      x: x + width * (0.15 + step * 0.03),
      y: y + height * (0.5 + Math.sin(step * who.length) / 4),
    };
    await screen.send('Input.dispatchTouchEvent', {
      type: step ? 'touchMove' : 'touchStart',
      touchPoints: [point],
    });
  }
  // The protocol wants an empty list of points when the finger lifts.
  await screen.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  await screen.detach();
}
