import { askPlugin } from './plugins';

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

/** Renders XML data with a stylesheet into a PDF file of that name; resolves with what the renderer says of it. */
export function renderPdf(filename: string, xml: string, stylesheet: string): Promise<unknown> {
  return askPlugin('pdf', (plugin, ...answer) => plugin.print(filename, xml, stylesheet, ...answer));
}

/** The content of a PDF file as Base64 text; `relative` names stand where `renderPdf` puts its files. */
export async function readPdf(filename: string, relative: boolean): Promise<string> {
  const file = await askPlugin<'pdf', { readonly data: string }>('pdf', (plugin, ...answer) =>
    plugin.load(filename, relative, ...answer),
  );
  return file.data;
}
