import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import HardwareInterface from 'orvane/interface/HardwareInterface';
import { openLocalData, type LocalData } from 'orvane/db/testing/openLocalData';
import ServiceConfig from 'orvane/manager/config/ServiceConfig';
import ServiceManager from 'orvane/manager/ServiceManager';

class Camera extends HardwareInterface {
  override getPhoto = () => Promise.resolve('data:image/jpeg;base64,AAAA');
}

const key = 'INTEGER PRIMARY KEY';
let data: LocalData;
let services: ServiceManager;

beforeAll(async () => {
  data = await openLocalData({
    QNR_IDENTITES: { ID: key, NOM: 'TEXT', ID_CIVILITE: 'INTEGER', REFERENCE: 'TEXT' },
    QN_COMPOSITION: { ID_CONTRAT: 'INTEGER', ID_LOCATAIRE: 'INTEGER', STATUT: 'TEXT' },
    QNR_CIVILITES: { ID: key, ABREVIATION: 'TEXT' },
    QN_GENERAL_STATES: { ID: key, LABEL: 'TEXT', ORDER: 'INTEGER', ACTIVE: 'INTEGER' },
    QNR_FICHIERS: {
      ID: key,
      NOM: 'TEXT',
      TYPE: 'TEXT',
      DONNEES: 'TEXT',
      DATE: 'TEXT',
      REFTABLE: 'TEXT',
      REFID: 'INTEGER',
      REFSUBID: 'INTEGER',
    },
    QNM_APPLICATION_PARAMS: { KEY: 'TEXT', ID_SOCIETE: 'INTEGER', VALUE: 'TEXT' },
  });
  const files = ['core', 'param-manager'].map((name) => `${name}/config/service-manager.cfg`);
  const config = new ServiceConfig({ files });
  await config.loadConfig();
  services = new ServiceManager(config);
  services.setService('db', data.db);
  services.setService('hardware-interface', new Camera());
});

afterAll(() => data.drop());

const fill = (statement: string, ...rows: (string | number | null)[][]) =>
  Promise.all(rows.map((row) => data.db.query(`${statement} VALUES (${row.map(() => '?').join()})`, row)));

test('reference tables are read by the names that they were declared with', async () => {
  await fill('INSERT INTO QNR_CIVILITES', [1, 'Mme']);
  await fill('INSERT INTO QN_GENERAL_STATES', [1, 'Usure', 3, 1], [2, 'Neuf', 1, 1], [3, 'Ancien', 2, 0]);
  await fill('INSERT INTO QNR_IDENTITES', [1, 'Roy', 1, null], [2, 'Diallo', 1, null], [3, 'Roy', 1, null]);
  await fill('INSERT INTO QN_COMPOSITION', [7, 1, 'P'], [7, 2, 'S'], [8, 3, 'P']);
  const [civilities, states, identities] = await services.get([
    'core/civility-store',
    'generalState-store',
    'identity-store',
  ]);
  const [tenant, ...others] = await identities.getTenantByContract(7);
  tenant?.set('civility', await civilities.get({ abbreviation: 'Mme' }));
  expect([tenant?.get('nom'), tenant?.get('civility.abbreviation'), others]).toEqual(['Roy', 'Mme', []]);
  expect((await states.orderedList()).map((state) => state.get('label'))).toEqual([
    'Neuf',
    'Ancien',
    'Usure',
  ]);
});

test('a photo becomes a file row, found again by its owner', async () => {
  const [files, store, caches] = await services.get([
    'core/file-service',
    'fichier-store',
    'cache-manager/core',
  ]);
  const photo = await files.getPhoto();
  expect(photo.toArray()).toMatchObject({ id: null, nom: null, type: 'image/jpeg', donnees: 'AAAA' });
  await photo.fromArray({ reftable: 'QN_PICTOGRAMS', refid: 5, refsubid: 1, date: '2024-02-03' }).save();
  const found = await caches.get('pictogram')?.get(5);
  expect(found?.get('id')).toBe(photo.get('id'));
  expect(await store.list()).toHaveLength(1);
  expect((await files.getPhoto(found)).get('date')).toBe('2024-02-03');
});

test('a company parameter is read for its company alone', async () => {
  await fill(
    'INSERT INTO QNM_APPLICATION_PARAMS',
    ['PROTECTED_CONFIG', 4, '01'],
    ['PROTECTED_CONFIG', null, null],
    ['TWICE', 4, 'a'],
    ['TWICE', 4, 'b'],
  );
  const parameters = await services.get('parameter-manager');
  expect(await Promise.all([4, 5, null].map((id) => parameters.get('protected_config', id)))).toEqual([
    '01',
    null,
    null,
  ]);
  expect([await parameters.is('PROTECTED_CONFIG'), await parameters.is('OTHER', 4)]).toEqual([true, null]);
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  expect([await parameters.get('TWICE', 4), await parameters.is('TWICE', 4)]).toEqual(['a', true]);
  expect(warn).toHaveBeenCalledTimes(2);
  warn.mockRestore();
  const asked = [
    ['PROTECTED_CONFIG', 1],
    ['PROTECTED_CONFIG', '1'],
    ['protected_config', 1],
    ['PROTECTED_CONFIG', 0],
  ] as const;
  expect(await Promise.all(asked.map(([name, value]) => parameters.some(name, value)))).toEqual([
    true,
    false,
    false,
    false,
  ]);
});
