/** In characters: in a narrow column a fifth of a page. */
const LONG = 500;
/** Of which a line break counts for as many as fit on a line. */
const LINE = 40;

const PARAGRAPH = /<p class="typed">(.*?)<\/p>/gs;
const LINE_BREAK = /<br ?\/>/;
/** With the spaces around it, but for those that part nothing, as before a "?". What stands in an element is one word. */
const WORD = /[ \t]*(?:<(\w+)\b[^>]*>.*?<\/\1>|[^ \t<])+[ \t]*/gs;

/**
 * The renderer never parts a text that a page can hold: a long one would drag all that belongs to it to the next page,
 * and more than fits there. So each of its lines becomes a box, and in a long line each word, in rows that wrap.
 */
export default function loosen(page: string): string {
  return page.replace(PARAGRAPH, (paragraph, text: string) => {
    const lines = text.split(LINE_BREAK);
    if (text.length + lines.length * LINE < LONG) return paragraph;
    return `<p class="typed">${lines.map(loosenLine).join('')}</p>`;
  });
}

function loosenLine(line: string): string {
  if (line.length < LONG) return `<span style="display: block">${line || '&#160;'}</span>`;
  return `<span style="display: flex; flex-wrap: wrap">${line.replace(WORD, '<span>$&</span>')}</span>`;
}
