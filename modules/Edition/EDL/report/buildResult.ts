import type { BuildResult } from 'edition/adapter/PrintAdapterAbstract';
import json, { toXMLPieces } from 'edition/tool/json';

/** The XML is written when it is first read: a preview never does. */
export function buildResult<Data extends object>(
  filename: string,
  xsl: string,
  data: Data,
): BuildResult<Data> {
  let xml: string | undefined;
  return {
    filename,
    xsl,
    json: data,
    xmlPieces: () => toXMLPieces(data, 'edition'),
    get xml() {
      return (xml ??= json.toXML(data, 'edition'));
    },
  };
}
