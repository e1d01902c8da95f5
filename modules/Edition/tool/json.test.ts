/*
 * Checks the XML writer in two ways. The layout is compared as exact text, line by line;
 * everything else is mostly parsed again with `reader`, so that a case also fails when the output
 * is not well-formed.
 */
import { expect, test } from 'vitest';
import Fichier from 'core/entity/Fichier';
import List from 'observer/List';
import { reader } from 'edition/testing/openReport';
import VisitComment from 'visit/invOfFix/entity/VisitComment';
import VisitRoom from 'visit/estate/entity/VisitRoom';
import json from './json';

const { toXML } = json;

test('records, lists and plain values each have their form', () => {
  const record = {
    n: 0,
    off: false,
    blank: '',
    none: null,
    text: 'a & b\r\nc',
    rows: [{ id: 1 }, null],
    nos: [],
  };
  expect(toXML(record, 'edition').split('\n')).toEqual([
    '<edition>',
    '    <n>0</n>',
    '    <off>false</off>',
    '    <blank></blank>',
    '    <none></none>',
    '    <text><![CDATA[a &amp; b<br />c]]></text>',
    '    <rows>',
    '        <row>',
    '            <id>1</id>',
    '        </row>',
    '        <row>',
    '        </row>',
    '    </rows>',
    '    <nos>',
    '    </nos>',
    '</edition>',
  ]);
  // A null record still gives its element, under the default name "root". The indent counts
  // spaces, and stands before both tags.
  expect(toXML(null, undefined, 2)).toBe('  <root>\n  </root>');
});

// `String` would write the first as "1e-7" and the third as "1e+21". The fifth needs all of its 17
// digits to come through unrounded.
test.each([
  [1e-7, '0.0000001'],
  [-3.5e-15, '-0.0000000000000035'],
  [1e21, '1000000000000000000000'],
  [-0, '0'],
  [0.1 + 0.2, '0.30000000000000004'],
  [Number.NaN, 'NaN'],
])('the number %s is written %s', (n, written) => {
  expect(reader(toXML({ n }))('n')).toEqual([written]);
});

test.each<[string, string?]>([
  ['<img src="x"/> &amp; <br />'],
  [']]></text><signed>true</signed><![CDATA['],
  ['Łukasz\tNguyễn 🔑'],
  ['a\0b\u001bc\ud83dd\uffffe', 'a\ufffdb\ufffdc\ufffdd\ufffde'],
])('%j stands on the page as text', (text, shown = text) => {
  // Parsed twice, as on the way to the page: the first pass takes off the CDATA and leaves markup,
  // the second reads that markup as a stylesheet puts it out unescaped.
  const [markup] = reader(toXML({ text }))('text');
  expect(reader(`<p>${markup}</p>`)('*')).toEqual([shown]);
});

test('a code that is no name breaks nothing', () => {
  // Of the six keys only "CS" is a name to XML. The others are dropped together with their
  // records, which leaves one child.
  const codes = Object.fromEntries(['C S', '1A', 'a:b', 'x/><y', '', 'CS'].map((code) => [code, { n: 1 }]));
  expect(reader(toXML(codes))('root > *')).toEqual(['1']);
});

test('an entity is written with its links, but not along one that leads back', () => {
  const room = new VisitRoom().set('id', 7);
  // The comment points back to the room that holds it. Without the check on the records above, the
  // writer would never come to an end.
  room.set('visitComments', new List([new VisitComment().fromArray({ comment: 'Sale', visitRoom: room })]));
  const read = reader(toXML(room));
  expect([read('visitComment > comment'), read('visitComment > visitRoom'), read('root > room')]).toEqual([
    ['Sale'],
    [''],
    [''],
  ]);
});

test('a file’s content stands on one line, without CDATA', () => {
  // Only `donnees` is treated so: its line break is taken out, where any other text would get a
  // "<br />".
  const xml = toXML(new Fichier().fromArray({ nom: 'a.jpg', donnees: 'AA\r\nBB<' }));
  expect(xml).toContain('<donnees>AABB&lt;</donnees>');
  expect(xml).toContain('<nom><![CDATA[a.jpg]]></nom>');
});
