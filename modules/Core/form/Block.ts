import AbstractFormContainer from './AbstractFormContainer';

const DIRECTION = { VERTICAL: 'vertical', HORIZONTAL: 'horizontal' } as const;

/**
 * Elements that stand together. Options: `floatingLabel` false puts the labels above their fields; `displayBar`, with
 * a `label` and `initDisplay`, folds the block behind a question answered by yes or no.
 */
export default class Block extends AbstractFormContainer {
  static readonly DIRECTION = DIRECTION;
}
