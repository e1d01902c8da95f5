import AbstractEntity from 'orvane/db/AbstractEntity';
import List from 'observer/List';

const STEP = '    ';
const ESCAPES: Readonly<Record<string, string>> = { '&': '&amp;', '<': '&lt;', '>': '&gt;' };
/** Markup, line breaks, and what no XML may hold: control characters, halves of a pair, the two non-characters. */
// oxlint-disable-next-line no-control-regex
const SPECIAL = /[&<>\0-\x08\v\f\x0e-\x1f\n\ufffe\uffff\p{Cs}]|\r\n?/gu;
/** Shows that something stood there. */
const UNPRINTABLE = '\ufffd';
/** Some names are codes of the office. One that is no name to XML is left out: no stylesheet could ask for it. */
const NAME = /^[A-Za-z_][\w.-]*$/;
/** In characters: a field of this length holds a picture. */
const LONG = 10_000;

/** A record or a list, or the text that is written for any other value. */
type Child = readonly [name: string, content: object | string];

/**
 * Writes a record as one element, with a child for each field; an entity with all its attributes and links. The
 * entries of a list are named by its key less the last letter. Texts are markup within CDATA, so that a stylesheet that
 * puts them out unescaped shows them as they were typed, with their line breaks.
 */
function toXML(object: object | null | undefined, rootName = 'root', indent = 0): string {
  return [...element(rootName, object, ' '.repeat(indent), [])].join('');
}

export default { toXML };

/** The same text, written as it is asked for, in pieces that end between tags. Each picture is a piece of its own. */
export function toXMLPieces(object: object, rootName: string): Iterable<string> {
  return element(rootName, object, '', []);
}

/** A link that leads back to a record `above` is written empty. */
function* element(
  name: string,
  record: object | null | undefined,
  margin: string,
  above: readonly object[],
): Generator<string> {
  let xml = `${margin}<${name}>\n`;
  if (record && !above.includes(record)) {
    const inner = margin + STEP;
    for (const [child, content] of isList(record) ? entries(name, record) : fields(record)) {
      if (typeof content === 'string' && content.length < LONG) {
        xml += `${inner}<${child}>${content}</${child}>\n`;
        continue;
      }
      yield xml;
      if (typeof content === 'string') yield `${inner}<${child}>${content}</${child}>`;
      else yield* element(child, content, inner, [...above, record]);
      xml = '\n';
    }
  }
  yield `${xml}${margin}</${name}>`;
}

function entries(name: string, list: Iterable<unknown>): Child[] {
  return Array.from(list, (entry) => [name.slice(0, -1) || name, contentOf(entry ?? {})]);
}

function fields(record: object): Child[] {
  if (!(record instanceof AbstractEntity)) {
    const named = Object.entries(record).filter(([name]) => NAME.test(name));
    return named.map(([name, value]) => [name, contentOf(value)]);
  }
  return Object.keys(record.schema as object).map((name) => {
    const value: unknown = record.get(name);
    return [name, name === 'donnees' ? fileContent(value) : contentOf(value)];
  });
}

function isList(value: object): value is Iterable<unknown> {
  return Array.isArray(value) || value instanceof List;
}

function contentOf(value: unknown): object | string {
  if (typeof value === 'object' && value) return value;
  if (typeof value === 'number') return decimal(value);
  if (typeof value === 'boolean') return String(value);
  return typeof value === 'string' && value ? `<![CDATA[${escape(value)}]]>` : '';
}

function fileContent(base64: unknown): string {
  return typeof base64 === 'string' ? escape(base64.replace(/[\r\n]/g, '')) : '';
}

/** With every ">" escaped, no text can end its CDATA section. */
function escape(text: string): string {
  return text.replace(SPECIAL, (found) => ESCAPES[found] ?? (/[\r\n]/.test(found) ? '<br />' : UNPRINTABLE));
}

/** A stylesheet reads no exponent. */
function decimal(value: number): string {
  const shortest = String(value);
  if (!shortest.includes('e')) return shortest;
  return value.toLocaleString('en-US', { useGrouping: false, maximumSignificantDigits: 17 });
}
