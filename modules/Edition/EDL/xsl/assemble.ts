import APPLICATION_NAME from 'core/const/APPLICATION_NAME';

interface Look {
  /** By which the page links its style sheet. */
  readonly path: string;
  /** The style sheet's text, which the page carries too: the browser's renderer reads no files. */
  readonly rules: string;
}

const SHARED = import.meta.glob<string>('./shared/*.xsl', { query: '?raw', import: 'default', eager: true });

/** What stands between the tags of a stylesheet's root. */
const TEMPLATES = /<xsl:stylesheet\b[^>]*>(.*)<\/xsl:stylesheet>/s;

/**
 * Gives a stylesheet all the templates of `shared`, and those of `more` files, as one text: a renderer is handed no
 * files to include. Of its own it needs a template for `edition` in the mode `body`.
 */
export default function assemble(stylesheet: string, { path, rules }: Look, ...more: string[]): string {
  const additions = [
    variable('application-name', APPLICATION_NAME),
    variable('look-path', path),
    variable('look-rules', rules),
    ...[...Object.values(SHARED), ...more].map((file) => TEMPLATES.exec(file)?.[1]),
  ];
  return stylesheet.replace('</xsl:stylesheet>', (end) => [...additions, end].join('\n'));
}

function variable(name: string, text: string): string {
  return `<xsl:variable name="${name}"><![CDATA[${text}]]></xsl:variable>`;
}
