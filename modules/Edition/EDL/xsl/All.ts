import css from '../css/all.css?raw';
import sections from './All.xsl?raw';
import assemble from './assemble';

/** The stylesheet by which the print screen prints every document of a visit, alone or concatenated. */
export default assemble(sections, { path: 'modules/Edition/EDL/css/all', rules: css });
