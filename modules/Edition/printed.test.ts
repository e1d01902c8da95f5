/*
 * Prints visits of the demonstration through the real print service and device interface, then
 * reads the resulting files back to check their pages, text and pictures. Each test opens an
 * office, a device database and services of its own, and gets a lookup of visits by label and a
 * print function. A builder must be given its visit before it is printed, as the print function
 * passes none. The first test prints all documents as one file, the second prints them one by one.
 */
import { expect, onTestFinished, test } from 'vitest';
import { commands } from 'vitest/browser';
import misplaced from 'platform/testing/misplaced';
import readPrinted from 'platform/testing/readPrinted';
import Config from 'orvane/Config';
import DeviceHardwareInterface from 'DeviceInterface/DeviceHardwareInterface';
import type PrintAdapterAbstract from 'edition/adapter/PrintAdapterAbstract';
import { ALL_SEVEN, signedByBoth } from 'edition/testing/wholeReport';
import { openDevice } from 'synchro/testing/openDevice';
import { openServices } from 'visit/testing/openServices';

/**
 * Labels of visits, not their ids: `idOf` looks the ids up. The label is also what the paper
 * shows, as in "n° 5004".
 */
const [MOVE_IN, REPAIRS, SECOND_COMPANY] = ['5001', '5004', '5009'];

/** The demonstration's visits, ready to be printed by the device's own printer. */
async function openDemonstration() {
  const office = await commands.startOffice({ isDemonstration: true });
  // Registered right after the start, so that the office is stopped even if a later step of the
  // set-up fails.
  onTestFinished(() => commands.stopOffice(office));
  const { db, rows } = await openDevice(office);
  // Letters such as "Ł", "ğ" and "ễ" lie outside Latin-1, so a font or an encoding that can't
  // carry them shows in the printed text. Without a WHERE, every identity gets this name.
  await db.query(`UPDATE QNR_IDENTITES SET PRENOM = 'Łukasz', NOM = 'Çağlayan Nguyễn'`);
  const services = await openServices(db);
  const device = new DeviceHardwareInterface(new Config());
  // Set before the print service is asked for, since that one depends on it. `print` later loads
  // the file from this same device object.
  services.setService('hardware-interface', device);
  const printer = await services.get('print-service');
  return {
    services,
    idOf: async (label: string) => {
      const [visit] = await rows(`SELECT ID FROM QN_VISITS WHERE LABEL = '${label}'`);
      return Number(visit?.['ID']);
    },
    print: async (builder: PrintAdapterAbstract) => {
      const { filename } = await printer.print(builder, signedByBoth());
      return readPrinted(await device.loadFile(filename, true));
    },
  };
}

test('a move-in and the move-outs of both companies come out whole, as they are recorded', async () => {
  const { services, idOf, print } = await openDemonstration();
  const builder = await services.get('edition/all-print-adaptater');

  for (const label of [MOVE_IN, REPAIRS, SECOND_COMPANY]) {
    builder.setParams({ idVisit: await idOf(label) }, ALL_SEVEN);
    const printed = await print(builder);
    const { pages, text } = printed;
    const pagesWith = (words: string) => pages.filter((page) => page.text.includes(words));

    expect(misplaced(printed), label).toEqual([]);
    expect(text).not.toMatch(/NaN|-\.00|undefined|�/);
    expect(pagesWith('Date EDL').filter((page) => page.text.includes('Łukasz Çağlayan Nguyễn'))).toHaveLength(
      7,
    );

    // Withdrawal orders are signed without the sentence.
    const signed = pages.flatMap(({ runs, pictures }) =>
      runs
        .filter((run) => run.text.includes('Signatures certifiant'))
        .map(({ bottom }) => pictures.filter(({ top }) => top > bottom).length),
    );
    // Six sentences for seven documents, each with two pictures below it on its own page: a
    // signature pushed to the next page would lower its count.
    expect(signed).toEqual([2, 2, 2, 2, 2, 2]);

    // A sheet with nothing but signatures could be put behind any findings.
    for (const page of pagesWith('Signatures certifiant')) {
      expect(page.text, label).toMatch(/Corps d'état|Observation|Index|Total/);
    }

    const { json: report } = await builder.generate();
    // Splitting gives one piece more than there are images, hence the subtraction: no photo gives
    // 0.
    const photos = JSON.stringify(report.visitPhoto).split('data:image').length - 1;
    // Each document carries a logo and two signatures, so four photos would make 21 + 4 = 25
    // pictures.
    expect(pages.flatMap(({ pictures }) => pictures)).toHaveLength(7 * 3 + photos);
    // `Number` makes "12.50" equal to 12.5. If the total isn't printed, it gives NaN, which
    // differs from any real total.
    expect(Number(/Total global (\S+)/.exec(text)?.[1])).toBe(report.finalStatements.total);
    for (const room of report.visit.get('visitEstate.visitRooms') ?? []) {
      // With `||`, an empty tenant label falls back to the room's own label too.
      expect(text).toContain(room.get('room.tenantLabel') || room.get('room.label'));
    }
    for (const repair of report.tenantVisitWorks) {
      const figures = [repair.get('priceScheduleLine.unitPrice'), repair.get('totalAmount')];
      // Joined by one space, so both figures must stand side by side: 12.5 and 25 are sought as
      // "12.50 25.00".
      expect(text).toContain(figures.map((figure) => figure?.toFixed(2)).join(' '));
    }
  }
});

test('each document can be printed by a stylesheet of its own', async () => {
  const { services, idOf, print } = await openDemonstration();
  const idVisit = await idOf(REPAIRS);
  const [graph, statement] = await services.get([
    'visit/visit-info-service',
    'statement/final-statement-service',
  ]);
  // Comes before the loop, so that the statement has been generated when its builder runs.
  await statement.generateFinalStatement(await graph.retrieveVisit(idVisit));

  const owner = 'M(?:me|\\.) Çağlayan Nguyễn Łukasz';
  const [title, signed] = ['sortant n° 5004', 'constatations ci-dessus le :'];
  const totals = 'Total locataire Remise commerciale';
  // Each row holds the start of a service name, the number of signature pictures, and words in the
  // order in which they must be printed. `as const` keeps the names literal, so that the service
  // name built from them stays typed.
  const documents = [
    ['observations', 2, [title, 'Observation générale :', 'Entrée', "Corps d'état", signed]],
    ['keys-meters', 2, [title, 'Clés', 'Total 15.00', 'Compteurs quittancés', 'Compteurs privés', signed]],
    ['tenant-works', 2, [title, 'Réparations Locatives', totals, 'devoir la somme', signed]],
    ['tenant-works-keys', 2, ['Dépôt de garantie :', title, 'Clés', totals, 'devoir la somme', signed]],
    [
      'withdrawal-order',
      0,
      [title, 'Bons de retrait', 'Le titulaire du bail ou son représentant : Maëlle Kerjean'],
    ],
    [
      'final-statement',
      0,
      ['Décompte de sortie', 'n° 5004', 'Compte client', 'Synthèse', 'au titre du décompte'],
    ],
  ] as const;
  for (const [name, signatures, words] of documents) {
    const builder = await services.get(`${name}-print-adapter`);
    builder.setParams({ idVisit });
    const printed = await print(builder);
    expect(misplaced(printed), name).toEqual([]);
    expect(printed.text, name).not.toMatch(/NaN|-\.00|undefined|�/);
    expect(printed.text, name).toMatch(new RegExp([owner, ...words].join('.*')));
    // The logo, and the signatures of both.
    expect(
      printed.pages.flatMap(({ pictures }) => pictures),
      name,
    ).toHaveLength(1 + signatures);
  }
});
