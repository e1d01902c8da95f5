/** The same helper under the name by which older callers ask for its module. */
export { default } from './VisitElementLocalizationHelper';
