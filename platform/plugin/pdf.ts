import { askPlugin, getPlugin } from './plugins';
import Printer, { piecesOf, type Xml } from './printer/Printer';

type Failed = (reason: unknown) => void;

declare global {
  interface OrvanePlugins {
    pdf: {
      print(
        filename: string,
        xml: string,
        stylesheet: string,
        done: (result: unknown) => void,
        failed: Failed,
      ): void;
      load(
        filename: string,
        relative: boolean,
        done: (file: { readonly data: string }) => void,
        failed: Failed,
      ): void;
    };
  }
}

/** For a browser without the phone's shell. Its engines and fonts load with the first print. */
const ownPrinter = new Printer();

/** Renders XML data with a stylesheet into a PDF file of that name; resolves with what the renderer says of it. */
export function renderPdf(filename: string, xml: Xml, stylesheet: string): Promise<unknown> {
  if (!getPlugin('pdf')) return ownPrinter.print(filename, xml, stylesheet);
  const whole = () => [...piecesOf(xml)].join('');
  return askPlugin('pdf', (plugin, ...answer) => plugin.print(filename, whole(), stylesheet, ...answer));
}

/** The content of a PDF file as Base64 text; `relative` names stand where `renderPdf` puts its files. */
export async function readPdf(filename: string, relative: boolean): Promise<string> {
  if (!getPlugin('pdf')) return ownPrinter.load(filename);
  const file = await askPlugin<'pdf', { readonly data: string }>('pdf', (plugin, ...answer) =>
    plugin.load(filename, relative, ...answer),
  );
  return file.data;
}
