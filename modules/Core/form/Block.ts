import AbstractFormContainer from './AbstractFormContainer';

const DIRECTION = { VERTICAL: 'vertical', HORIZONTAL: 'horizontal' } as const;

/** Elements that stand together, one below the other or side by side. */
export default class Block extends AbstractFormContainer {
  static readonly DIRECTION = DIRECTION;
}
