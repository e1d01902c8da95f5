/*
 * Saves, copies and prints files on an opened device whose camera and file reading are replaced by
 * fixed answers, then reads the tables back. `open` prepares three observations: one with a photo,
 * one with only a text, and one with neither. The photo tests check which row a photo ends in; the
 * print tests check that a document's status and its file change together or not at all. `refuse`
 * makes the database reject chosen writes, and `writes` hands over those logged since it was last
 * called.
 */
import { expect, test, vi } from 'vitest';
import { required } from 'orvane/db/MissingRowError';
import { openVisits } from 'visit/testing/openVisits';
import { MOVE_OUT } from 'visit/testing/smallAgency';

/**
 * The left join keeps a document that has no file, with null for its name and content. The table's
 * name belongs in the join condition: in a `WHERE` it would drop such documents.
 */
const DOCUMENTS = `SELECT d.TYPE, d.STATUS, f.NOM, f.DONNEES FROM QN_VISIT_FICHIERS d
  LEFT JOIN QNR_FICHIERS f ON f.REFTABLE = 'QN_VISIT_FICHIERS' AND f.REFID = d.ID`;

async function open() {
  const device = await openVisits({
    QN_VISIT_COMMENTS: [
      { ID: 1, ID_VISIT_ROOM: 1, COMMENT: 'Rayures', TYPE: 'O' },
      { ID: 2, ID_VISIT_ROOM: 1, COMMENT: 'Trou', TYPE: 'N' },
      { ID: 3, ID_VISIT_ESTATE: 1, COMMENT: '', TYPE: 'N' },
    ],
    QNR_FICHIERS: [
      {
        NOM: 'a.png',
        TYPE: 'image/png',
        TAILLE: 900,
        DONNEES: 'b2xk',
        REFTABLE: 'QN_VISIT_COMMENTS',
        REFID: 1,
        DATE: '2020-03-02',
      },
    ],
    QN_PRINT_TYPES: [{ ID: 1, CODE: 'CS', LABEL: 'Constat' }],
  });
  const [files, hardware, store] = await device.services.get([
    'visit-file-service',
    'hardware-interface',
    'visitComment-store',
  ]);
  const comments = await store.listAll();
  await files.linkPhotos(comments);
  vi.spyOn(hardware, 'getPhoto').mockResolvedValue('bmV3IQ==');
  // The content repeats the name it was asked for, so a test can tell which file was read.
  const loadFile = vi
    .spyOn(hardware, 'loadFile')
    .mockImplementation((name) => Promise.resolve(`pdf ${name}`));
  const [old, written, empty] = comments;
  return { ...device, files, loadFile, old, written, empty };
}

test('a photo is read when it is copied, not when it is found', async () => {
  const { files, old, written, rows } = await open();
  // Linking brings the photo without its content; the copy has to fetch that itself, or it would
  // store nothing.
  expect(old?.get('photo.donnees')).toBeNull();
  await files.copyPhoto(old?.get('photo'), written);
  expect(await rows('SELECT NOM, TYPE, DONNEES, REFSUBID FROM QNR_FICHIERS WHERE REFID = 2')).toEqual([
    {
      NOM: expect.stringMatching(/^visitRoom\d{13}\.jpeg$/),
      TYPE: 'image/png',
      DONNEES: 'b2xk',
      REFSUBID: 1,
    },
  ]);
  expect(written?.get('photo.refid')).toBe(2);
});

test('a retaken photo keeps its row, with the type and size of its new content', async () => {
  const { files, old, rows } = await open();
  // Given the observation, `getPhoto` returns a photo that belongs to its present row, and saving
  // it updates that row instead of adding one.
  await files.savePhoto(await files.getPhoto(old), old);
  // Eight base64 characters, two of them padding, hold 8 × 3/4 − 2 = 4 bytes, in place of the
  // former 900.
  expect(await rows('SELECT NOM, TYPE, TAILLE, DONNEES FROM QNR_FICHIERS')).toEqual([
    { NOM: 'a.png', TYPE: 'image/jpeg', TAILLE: 4, DONNEES: 'bmV3IQ==' },
  ]);
});

test('an observation whose photo has been deleted has none, and takes a new one', async () => {
  const { files, old, rows, services } = await open();
  const deletion = await services.get('visit/visit-delete-service');
  await deletion.deleteVisitCommentPhoto(required(old?.get('photo'), 'Photo'));
  // The observation object outlives its photo's row. Were the old photo still used, the save would
  // aim at a row that is gone.
  await files.savePhoto(await files.getPhoto(old), old);
  expect(await rows('SELECT REFID, DONNEES FROM QNR_FICHIERS')).toEqual([{ REFID: 1, DONNEES: 'bmV3IQ==' }]);
});

test('an observation takes no second photo, and none without a text', async () => {
  const { files, old, empty, writes } = await open();
  // Without an observation `getPhoto` gives a new photo, which may not take the place of the one
  // already there.
  await expect(files.savePhoto(await files.getPhoto(), old)).rejects.toThrow('has another');
  await expect(files.savePhoto(await files.getPhoto(), empty)).rejects.toThrow('no observation');
  expect(await writes()).toEqual([]);
});

test('two taps that save or copy a photo make one row', async () => {
  const { files, old, written, rows } = await open();
  // One of the two calls may be refused, which `allSettled` lets pass: only the number of rows
  // counts.
  await Promise.allSettled([
    files.copyPhoto(old?.get('photo'), written),
    files.copyPhoto(old?.get('photo'), written),
  ]);
  expect(await rows('SELECT ID FROM QNR_FICHIERS WHERE REFID = 2')).toHaveLength(1);
});

test('a second print replaces the first', async () => {
  const { files, rows, writes, services } = await open();
  await files.uploadPdf(MOVE_OUT, 'un.pdf', 'CS', { signed: true });
  await files.uploadPdf(MOVE_OUT, 'ÉTAT Relevé Œ/2.pdf', 'CS', { signed: true, refused: true });
  await files.uploadPdf(MOVE_OUT, 'dd.pdf', 'DD');
  // A refusal outranks a signature, hence `R`, and a print without options gets `0`. The stored
  // name is reduced to plain characters (`É` to `E`, `Œ` to `OE`, the space, `é` and `/` to `_`),
  // while the file is read under its original name.
  expect(await rows(DOCUMENTS)).toEqual([
    { TYPE: 'CS', STATUS: 'R', NOM: 'ETAT_Relev__OE_2.pdf', DONNEES: 'pdf ÉTAT Relevé Œ/2.pdf' },
    { TYPE: 'DD', STATUS: '0', NOM: 'dd.pdf', DONNEES: 'pdf dd.pdf' },
  ]);
  // The second print of the same type updates both rows that the first inserted, the document
  // before its file.
  expect((await writes()).slice(0, 4)).toEqual([
    'INSERT QN_VISIT_FICHIERS',
    'INSERT QNR_FICHIERS',
    'UPDATE QN_VISIT_FICHIERS',
    'UPDATE QNR_FICHIERS',
  ]);
  const record = await files.findVisitFichier(
    (await services.get('visitIF-store')).create().set('id', MOVE_OUT),
  );
  const listed = [...(record.get('visitFichiers') ?? [])];
  // No print type is stored for `DD`, so its document is listed without a label.
  expect(listed.map((document) => document.get('printType.label'))).toEqual(['Constat', null]);
  expect(await listed[1]?.get('fichier')?.fetch('donnees')).toBe('pdf dd.pdf');
});

test.each(['unreadable', 'not stored', 'document refused'])(
  'a print that fails (%s) changes no status',
  async (fault) => {
    const { files, loadFile, refuse, rows } = await open();
    await files.uploadPdf(MOVE_OUT, 'un.pdf', 'CS', { printed: true });
    const before = await rows(DOCUMENTS);
    if (fault === 'unreadable') loadFile.mockResolvedValue('');
    else {
      const table = fault === 'not stored' ? 'QNR_FICHIERS' : 'QN_VISIT_FICHIERS';
      // Both kinds of write are refused because the two prints below differ: `CS` has a row to
      // update, `RL` would be a first insert.
      await refuse('INSERT', table);
      await refuse('UPDATE', table);
    }
    await expect(files.uploadPdf(MOVE_OUT, 'deux.pdf', 'CS', { signed: true })).rejects.toThrow();
    await expect(files.uploadPdf(MOVE_OUT, 'deux.pdf', 'RL', { signed: true })).rejects.toThrow();
    expect(await rows(DOCUMENTS)).toEqual(before);
  },
);

test('a device that dies between a print’s status and its file keeps neither', async () => {
  const { files, refuse, rows, writes } = await open();
  await files.uploadPdf(MOVE_OUT, 'un.pdf', 'CS', { printed: true });
  const before = await rows(DOCUMENTS);
  // Empties the log, so that the last check sees only what the failing prints wrote.
  await writes();
  // Whatever would come after the status, be it to take it back, no longer happens.
  await refuse('UPDATE', 'QNR_FICHIERS');
  await refuse('INSERT', 'QNR_FICHIERS');
  // Changing a status to signed is still allowed, but no change back. Together with the refused
  // deletion, this means that the old state can only return if status and file are written as one
  // unit.
  await refuse('UPDATE', 'QN_VISIT_FICHIERS', "NEW.STATUS <> 'S'");
  await refuse('DELETE', 'QN_VISIT_FICHIERS');
  await expect(files.uploadPdf(MOVE_OUT, 'deux.pdf', 'CS', { signed: true })).rejects.toThrow();
  await expect(files.uploadPdf(MOVE_OUT, 'deux.pdf', 'RL', { signed: true })).rejects.toThrow();
  expect(await rows(DOCUMENTS)).toEqual(before);
  expect(await writes()).toEqual([]);
});

test('a document that two devices have printed can be printed again, in the row whose status is shown', async () => {
  const { add, files, rows } = await open();
  const printed = { ID_VISIT_IF: MOVE_OUT, TYPE: 'CS', STATUS: 'P' };
  await add({
    QN_VISIT_FICHIERS: [
      { ...printed, ID: 1 },
      { ...printed, ID: 2 },
    ],
  });
  await files.uploadPdf(MOVE_OUT, 'trois.pdf', 'CS', { signed: true });
  // The second row takes the new status and file; the first keeps its own status and still has no
  // file.
  expect((await rows(DOCUMENTS)).map((row) => [row['STATUS'], row['NOM']])).toEqual([
    ['P', null],
    ['S', 'trois.pdf'],
  ]);
});
