import createLibxslt from 'libxslt-wasm/output/libxslt';
import { REFUSAL } from './PrintError';

// The engine asks for promise integration, which WebKit lacks, only to fetch other files. With these stand-ins it
// runs everywhere and fetches none: there is no `xsl:include`, `xsl:import` or `document()`.
Object.assign(WebAssembly, {
  Suspending: function (call: unknown) {
    return call;
  },
  promising: (call: unknown) => call,
});

const PARSER = { NO_NETWORK: 1 << 11, CDATA_AS_TEXT: 1 << 14, HUGE: 1 << 19, NO_EXTERNAL_ENTITIES: 1 << 23 };
const PARSER_OPTIONS = Object.values(PARSER).reduce((all, option) => all | option);

/** What XML forbids, and what is no character but an order to the typesetter, such as to write backwards. */
const CONTROLS = /(?![\t\n\r])[\p{Cc}\p{Cs}\u202A-\u202E\u2066-\u2069\uFFFE\uFFFF]/gu;

/** Applies an XSLT 1.0 stylesheet. Nothing is freed: the worker ends after one document. */
export default async function transform(xml: string, stylesheet: string): Promise<string> {
  const complaints: string[] = [];
  // The engine speaks through the console alone. This worker's has no other user.
  console.error = (line: unknown) => complaints.push(String(line));
  const engine = await createLibxslt();
  const fail = (what: string): never => {
    throw new Error(complaints.find((line) => line.startsWith(REFUSAL)) ?? [what, ...complaints].join('\n'));
  };
  const parse = (text: string, what: string) =>
    engine._xmlReadDoc(engine.stringToNewUTF8(text), 0, 0, PARSER_OPTIONS) || fail(`Malformed ${what}`);

  const data = parse(xml.replace(CONTROLS, '\uFFFD'), 'data');
  const sheet =
    (await engine._xsltParseStylesheetDoc(parse(stylesheet, 'stylesheet'))) || fail('Invalid stylesheet');
  const result = (await engine._xsltApplyStylesheet(sheet, data, 0)) || fail('The transformation failed');
  const output = engine._xmlAllocOutputBuffer(0);
  if (engine._xsltSaveResultTo(output, result, sheet) < 0) fail('The result could not be written');
  return engine.UTF8ToString(engine._xmlOutputBufferGetContent(output));
}
