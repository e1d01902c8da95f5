import type { Xml } from 'platform/plugin/printer/Printer';

export interface Coordinates {
  readonly latitude: number;
  readonly longitude: number;
}

export interface PrintResult {
  /** The name under which the document was produced. */
  readonly filename: string;
  readonly result: unknown;
}

/**
 * The way to the device's camera, position, documents and archives. Every operation fails here; the package that
 * knows the device registers its own under the same service name.
 */
export default class HardwareInterface {
  getGpsCoordinates(): Promise<Coordinates> {
    return missing('getGpsCoordinates');
  }

  /** The picture just taken, as the Base64 text of a JPEG image. */
  getPhoto(): Promise<string> {
    return missing('getPhoto');
  }

  /**
   * Renders XML data with a stylesheet into a document, and shows nothing. The result's `filename` is what `loadFile`
   * and `showDocument` take. A failure that the inspector can do something about has an `errorMessage` in French.
   */
  print(_filename: string, _xsl: string, _xml: Xml): Promise<PrintResult> {
    return missing('print');
  }

  /**
   * Brings a printed document to the front, in the device's viewer. A tablet may drop the page that lies behind it:
   * store the document first, then show it, also when storing has failed. Does not wait for the viewer to be closed.
   */
  showDocument(_filename: string): Promise<void> {
    return missing('showDocument');
  }

  saveFile(_filename: string, _content: string): Promise<void> {
    return missing('saveFile');
  }

  /** The file's content as Base64 text; `relative` names stand where `print` puts its documents. */
  loadFile(_filename: string, _relative: boolean): Promise<string> {
    return missing('loadFile');
  }

  saveJson(_filename: string, _objects: Record<string, unknown>): Promise<void> {
    return missing('saveJson');
  }

  loadJson(_filename: string): Promise<Record<string, unknown>> {
    return missing('loadJson');
  }
}

function missing(operation: string): Promise<never> {
  // Callers show the reason as it stands.
  // oxlint-disable-next-line prefer-promise-reject-errors
  return Promise.reject(`No implementation of ${operation}`);
}
