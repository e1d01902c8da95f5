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

/**
 * Writes a record as one element, with a child for each field; an entity with all its attributes and links. The
 * entries of a list are named by its key less the last letter. Texts are markup within CDATA, so that a stylesheet that
 * puts them out unescaped shows them as they were typed, with their line breaks.
 */
function toXML(object: object | null | undefined, rootName = 'root', indent = 0): string {
  return element(rootName, object, ' '.repeat(indent), []);
}

export default { toXML };

/** A link that leads back to a record `above` is written empty. */
function element(name: string, record: object | null | undefined, margin: string, above: object[]): string {
  let xml = `${margin}<${name}>\n`;
  if (record && !above.includes(record)) {
    above.push(record);
    xml += isList(record)
      ? entries(name, record, margin + STEP, above)
      : fields(record, margin + STEP, above);
    above.pop();
  }
  return `${xml}${margin}</${name}>`;
}

function entries(name: string, list: Iterable<unknown>, margin: string, above: object[]): string {
  let xml = '';
  for (const entry of list) xml += field(name.slice(0, -1) || name, entry ?? {}, margin, above);
  return xml;
}

function fields(record: object, margin: string, above: object[]): string {
  const isEntity = record instanceof AbstractEntity;
  let xml = '';
  for (const name of Object.keys(isEntity ? (record.schema as object) : record)) {
    const value: unknown = isEntity ? record.get(name) : (record as Record<string, unknown>)[name];
    if (isEntity && name === 'donnees') xml += `${margin}<${name}>${fileContent(value)}</${name}>\n`;
    else if (isEntity || NAME.test(name)) xml += field(name, value, margin, above);
  }
  return xml;
}

function field(name: string, value: unknown, margin: string, above: object[]): string {
  if (typeof value === 'object' && value) return `${element(name, value, margin, above)}\n`;
  return `${margin}<${name}>${textOf(value)}</${name}>\n`;
}

function isList(value: object): value is Iterable<unknown> {
  return Array.isArray(value) || value instanceof List;
}

function textOf(value: unknown): string {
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
