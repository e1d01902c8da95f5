import AbstractFormContainer from './AbstractFormContainer';
import template from './template/Block.html?raw';

/** Elements that stand together, one below the other or side by side. */
export default class Block extends AbstractFormContainer {
  override templateString = template;
}
