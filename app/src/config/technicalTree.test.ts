/*
 * Fills six tables with linked rows, starts the services of three packages on that database, and
 * reads the technical tree back through dotted paths.
 */
import { expect, onTestFinished, test } from 'vitest';
import { openLocalData } from 'orvane/db/testing/openLocalData';
import ServiceConfig from 'orvane/manager/config/ServiceConfig';
import ServiceManager from 'orvane/manager/ServiceManager';

test('one print configuration leads to its document, text and type of report', async () => {
  const id = 'INTEGER PRIMARY KEY';
  const [text, link] = ['TEXT', 'INTEGER'];
  const data = await openLocalData({
    QN_VISITS_IF_TYPES: { ID: id, REFERENCE: text },
    QN_PRINT_TYPES: { ID: id, CODE: text },
    QN_PRINT_POSITIONS: { ID: id, CODE: text },
    QN_PRINT_TEXTS: { ID: id, TEXT: text, ID_PRINT_TYPE: link },
    QN_PRINT_NATURES: { ID: id, ID_VISIT_IF_TYPE: link },
    QN_PRINT_CONFIGS: {
      ID: id,
      ID_PRINT_TYPE: link,
      ID_PRINT_POSITION: link,
      ID_PRINT_TEXT: link,
      ID_PRINT_NATURE: link,
      ORDER: link,
    },
  });
  onTestFinished(() => data.drop());
  await data.db.query("INSERT INTO QN_VISITS_IF_TYPES VALUES (1, 'O')");
  await data.db.query("INSERT INTO QN_PRINT_TYPES VALUES (2, 'CS')");
  await data.db.query("INSERT INTO QN_PRINT_POSITIONS VALUES (3, 'AVS')");
  await data.db.query("INSERT INTO QN_PRINT_TEXTS VALUES (4, 'Lu et approuvé', 2)");
  await data.db.query('INSERT INTO QN_PRINT_NATURES VALUES (5, 1)');
  // Configuration 6 finds a row behind each of its links; 7 differs in its text, 99, which no row
  // has.
  await data.db.query('INSERT INTO QN_PRINT_CONFIGS VALUES (6, 2, 3, 4, 5, 10), (7, 2, 3, 99, 5, 20)');

  const config = new ServiceConfig({
    files: ['app', 'visit', 'edition'].map((name) => `${name}/config/service-manager.cfg`),
  });
  await config.loadConfig();
  const services = new ServiceManager(config);
  services.setService('db', data.db);
  // The tree declares this service as its dependency, so it is set by hand before the tree is
  // asked for.
  services.setService('system/service-manager', services);
  const tree = await services.get('app/technical-tree');

  const [whole, textless] = await tree.listElements('printConfig');
  // Configuration 6 leads to nature 5, which leads to type 1, whose reference is 'O'.
  expect(whole?.get('printNature.visitIFType.reference')).toBe('O');
  expect([whole?.get('printPosition.code'), whole?.get('printText.printType.code')]).toEqual(['AVS', 'CS']);
  // A link to no row leaves the configuration in the list with its other links working; `?? null`
  // accepts null and undefined alike.
  expect([textless?.get('printType.code'), textless?.get('printText') ?? null]).toEqual(['CS', null]);
});
