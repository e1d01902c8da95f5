import all from '../css/all.css?raw';
import assemble from './assemble';
import single from './single.xsl?raw';

/** The stylesheet of one document. It looks like all documents, but for the rules of its own. */
export default function assembleSingle(name: string, stylesheet: string, ...rules: string[]): string {
  const look = { path: `modules/Edition/EDL/css/${name}`, rules: [all, ...rules].join('\n') };
  return assemble(stylesheet, look, single);
}
