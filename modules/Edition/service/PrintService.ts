import CodedError from 'orvane/base/CodedError';
import type HardwareInterface from 'orvane/interface/HardwareInterface';
import type { PrintResult } from 'orvane/interface/HardwareInterface';
import PrintAdapterAbstract, {
  type BuildResult,
  type Signatures,
} from 'edition/adapter/PrintAdapterAbstract';

const DECLARATION = '<?xml version="1.0" encoding="utf-8"?>\n';

/** Takes what a builder makes to the screen or to a PDF. */
export default class PrintService {
  readonly #device: HardwareInterface;

  constructor(device: HardwareInterface) {
    this.#device = device;
  }

  async preview<Data>(
    builder: PrintAdapterAbstract<Data>,
    adapter: { generate(result: BuildResult<Data>): Promise<HTMLElement> },
  ): Promise<HTMLElement> {
    return adapter.generate(await builder.generate());
  }

  /** Renders the PDF and shows nothing: the caller stores it under the result's `filename`, then has it shown. */
  async print<Data>(builder: PrintAdapterAbstract<Data>, signatures: Signatures): Promise<PrintResult> {
    if (!(builder instanceof PrintAdapterAbstract))
      throw new CodedError('NO_BUILDER', 'Only a print adapter can be printed');
    builder.setSignatures(signatures);
    const result = await builder.generate(true);
    builder.checkPrintable(result.json);
    return this.#device.print(result.filename, result.xsl, declared(result.xmlPieces()));
  }

  /** Brings a printed document to the front. A tablet may drop the page behind it, with whatever is not stored yet. */
  showDocument(filename: string): Promise<void> {
    return this.#device.showDocument(filename);
  }
}

function* declared(xml: Iterable<string>): Generator<string> {
  yield DECLARATION;
  yield* xml;
}
