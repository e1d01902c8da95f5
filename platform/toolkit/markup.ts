/**
 * The only place of the application where text becomes page nodes. Text from data, people or the server is set as
 * text; where the program itself wants a bold word or a line break, it writes it with the tag `markup`, which
 * escapes everything that is put into it:
 *
 *     setContent(node, markup`EDL n° <b>${visit.label}</b>`)
 */
export class Markup {
  readonly #source: string;

  /** Only the tag below makes markup. */
  constructor(source: string, key: symbol) {
    if (key !== maker) throw new TypeError('Markup is made by its tag only');
    this.#source = source;
  }

  toString(): string {
    return this.#source;
  }
}

const maker = Symbol('markup');

/** What a node can show: a text, a number, markup of the program's own, or nothing. */
export type Content = string | number | Markup | null | undefined;

const entities: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
};

function escape(text: string): string {
  return text.replace(/[&<>"']/g, (character) => entities[character] ?? character);
}

export function markup(parts: TemplateStringsArray, ...values: (Content | readonly Content[])[]): Markup {
  const source = parts.reduce((all, part, index) => all + write(values[index - 1]) + part);
  return new Markup(source, maker);
}

function write(value: Content | readonly Content[]): string {
  if (value === null || value === undefined) return '';
  if (typeof value === 'object' && !(value instanceof Markup)) return value.map(write).join('');
  return value instanceof Markup ? value.toString() : escape(String(value));
}

/** Replaces what a node holds. */
export function setContent(node: Element, content: Content): void {
  if (content instanceof Markup) node.replaceChildren(parse(content.toString()));
  else node.textContent = content === null || content === undefined ? '' : String(content);
}

const parsed = new Map<string, DocumentFragment>();

/** Fresh nodes of a template. Its text stands in a file of the program, never in data. */
export function cloneTemplate(text: string): DocumentFragment {
  let fragment = parsed.get(text);
  if (!fragment) parsed.set(text, (fragment = parse(text.trim())));
  return document.importNode(fragment, true);
}

function parse(source: string): DocumentFragment {
  const template = document.createElement('template');
  template.innerHTML = source;
  return template.content;
}
