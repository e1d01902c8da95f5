/*
 * Joins a label to an input: `setInput` places the input, links the two by id and copies name and
 * label from the input's model. The model is read at that moment only, so one that is set later
 * changes neither.
 */
import { setContent, type Content } from 'platform/toolkit/markup';
import type AbstractInput from './AbstractInput';
import AbstractInputDecorator from './AbstractInputDecorator';
import template from './template/LabelDecorator.html?raw';

/** An input with its label. */
export default class LabelDecorator extends AbstractInputDecorator {
  override templateString = template;
  i_label!: HTMLLabelElement;

  override setInput(input: AbstractInput): this {
    super.setInput(input);
    this.place(input);
    this.i_label.htmlFor = input.getId();
    this.i_label.id = `${input.getId()}_label`;
    // For fields that are more than one element of the page.
    input.i_field.setAttribute('aria-labelledby', this.i_label.id);
    // Without a model the name is empty and the label is set to undefined.
    this.domNode.setAttribute('name', input.getModel()?.getName() ?? '');
    this.label = input.getModel()?.getLabel();
    return this;
  }

  get label(): Content {
    return this.i_label.textContent;
  }

  set label(label: Content) {
    setContent(this.i_label, label);
  }
}
