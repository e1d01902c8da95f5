import AbstractFormContainer from './AbstractFormContainer';

/** Containers shown one at a time, each under a tab that bears its name. */
export default class Tab extends AbstractFormContainer {}
