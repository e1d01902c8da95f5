/*
 * Checks the texts and the order in which parts of an estate are shown. Small builders make the
 * nodes, and markup is turned into a string so that escaping and raised letters are compared too.
 */
import { expect, test } from 'vitest';
import Address from 'estate/model/entity/Address';
import Estate from 'estate/model/entity/Estate';
import EstateRoom from 'estate/model/entity/EstateRoom';
import Room from 'estate/model/entity/Room';
import estateSortFactory from 'estate/sort/estateSortFactory';
import FloorHelper from 'estate/view/helper/FloorHelper';
import extractEstateElementLabel from './extractEstateElementLabel';

const node = (type: string, code: string | null, libelle = '') =>
  new Estate().fromArray({ type, code, libelle });
/**
 * The street doubles as the code, so that the sorting test can tell entrances apart by code.
 */
const entrance = (rue1: string, ville = 'Sète') =>
  node('A', rue1).set('address', new Address().fromArray({ rue1, ville }));
/**
 * Its type is not that of a private room, which leads to the prefix "P.C.".
 */
const hall = new Room().fromArray({ type: 'C', code: 'H', label: 'Hall' });

// Each row holds an element, its short label and its long one. The last has no room and must give
// nothing.
test.each([
  [node('P', '012', '<Tilleuls>'), 'Prg. 012', 'Programme: [012] &lt;Tilleuls&gt;'],
  [entrance('4 quai Nord'), 'Adr. 4 quai Nord', 'Adresse: 4 quai Nord Sète'],
  [node('E', '01'), 'Etg. 1<sup>e</sup>', 'Etage: 1<sup>e</sup>'],
  [node('E', 'rdc'), 'Etg. RDC', 'Etage: RDC'],
  [node('E', '00'), 'Etg. RDC', 'Etage: RDC'],
  [node('E', 'ss'), 'Etg. SS', 'Etage: SS'],
  [node('L', '0231', 'Logement'), 'Lot. 0231', 'Lot: 0231'],
  [new EstateRoom().set('room', hall), 'P.C. H', 'Partie commune: [H] Hall'],
  [new EstateRoom(), '', ''],
])('label %#', (element, short, long) => {
  expect([false, true].map((atLength) => String(extractEstateElementLabel(element, atLength)))).toEqual([
    short,
    long,
  ]);
});

test('a floor is shown as it is coded, and as text', () => {
  // The helper keeps the zero of 01, whereas the labels above parse the code and drop it.
  const shown = ['00', '01', '<b>', null].map((code) => String(new FloorHelper().process(code)));
  expect(shown).toEqual(['RDC', '01<sup>e</sup>', '&lt;B&gt;<sup>e</sup>', '']);
});

test('floors go by number, entrances by town, street and number, all others by code', () => {
  const sorted = (of: string | Estate, nodes: Estate[]) =>
    nodes.toSorted(estateSortFactory(of)).map((one) => one.get('code'));
  const floors = ['2', '10', 'RDC', '-1'].map((code) => node('E', code));
  // The address node stands for its children, so floors go by number, with RDC as 0.
  expect(sorted(node('A', '1'), floors)).toEqual(['-1', 'RDC', '2', '10']);
  // The same nodes by code compare as text, which puts 10 before 2.
  expect(sorted('L', floors)).toEqual(['-1', '10', '2', 'RDC']);
  const entrances = [
    entrance('12 rue Basse'),
    entrance('1 rue Haute'),
    entrance('3 Rue basse'),
    entrance('9 rue Zola', 'Agde'),
  ];
  // Agde comes before Sète; then "basse" before "haute" whatever the case, and 3 before 12 within
  // one street.
  expect(sorted('A', entrances)).toEqual(['9 rue Zola', '3 Rue basse', '12 rue Basse', '1 rue Haute']);
});
