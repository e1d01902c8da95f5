import { expect, onTestFinished, test } from 'vitest';
import { commands } from 'vitest/browser';
import misplaced from 'platform/testing/misplaced';
import readPrinted from 'platform/testing/readPrinted';
import Config from 'orvane/Config';
import DeviceHardwareInterface from 'DeviceInterface/DeviceHardwareInterface';
import { ALL_SEVEN, signedByBoth } from 'edition/testing/wholeReport';
import { openDevice } from 'synchro/testing/openDevice';
import { openServices } from 'visit/testing/openServices';

const [MOVE_IN, REPAIRS, SECOND_COMPANY] = ['5001', '5004', '5009'];

test('a move-in and the move-outs of both companies come out whole, as they are recorded', async () => {
  const office = await commands.startOffice({ isDemonstration: true });
  onTestFinished(() => commands.stopOffice(office));
  const { db, rows } = await openDevice(office);
  await db.query(`UPDATE QNR_IDENTITES SET PRENOM = 'Łukasz', NOM = 'Çağlayan Nguyễn'`);
  const services = await openServices(db);
  const device = new DeviceHardwareInterface(new Config());
  services.setService('hardware-interface', device);
  const [builder, printer] = await services.get(['edition/all-print-adaptater', 'print-service']);

  for (const label of [MOVE_IN, REPAIRS, SECOND_COMPANY]) {
    const [visit] = await rows(`SELECT ID FROM QN_VISITS WHERE LABEL = '${label}'`);
    const idVisit = Number(visit?.['ID']);
    builder.setParams({ idVisit }, ALL_SEVEN);
    const { filename } = await printer.print(builder, signedByBoth());
    const printed = await readPrinted(await device.loadFile(filename, true));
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
    expect(signed).toEqual([2, 2, 2, 2, 2, 2]);

    // A sheet with nothing but signatures could be put behind any findings.
    for (const page of pagesWith('Signatures certifiant')) {
      expect(page.text, label).toMatch(/Corps d'état|Observation|Index|Total/);
    }

    const { json: report } = await builder.generate();
    const photos = JSON.stringify(report.visitPhoto).split('data:image').length - 1;
    expect(pages.flatMap(({ pictures }) => pictures)).toHaveLength(7 * 3 + photos);
    expect(Number(/Total global (\S+)/.exec(text)?.[1])).toBe(report.finalStatements.total);
    for (const room of report.visit.get('visitEstate.visitRooms') ?? []) {
      expect(text).toContain(room.get('room.tenantLabel') || room.get('room.label'));
    }
    for (const repair of report.tenantVisitWorks) {
      const figures = [repair.get('priceScheduleLine.unitPrice'), repair.get('totalAmount')];
      expect(text).toContain(figures.map((figure) => figure?.toFixed(2)).join(' '));
    }
  }
});
