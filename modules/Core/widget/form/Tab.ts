import AbstractFormContainer from './AbstractFormContainer';
import template from './template/Block.html?raw';

export default class Tab extends AbstractFormContainer {
  override templateString = template;
}
