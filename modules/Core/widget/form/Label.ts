/*
 * Shows the text of a label model in a paragraph: setModel keeps the model and writes its text
 * once, while setText replaces what is shown and leaves the model alone.
 */
import type LabelModel from 'core/form/Label';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import { setContent, type Content } from 'platform/toolkit/markup';

/** A text among the inputs of a form. */
export default class Label extends AbstractWidget {
  override templateString = '<p></p>';
  #model: LabelModel | undefined;

  getModel(): LabelModel | undefined {
    return this.#model;
  }

  setModel(model: LabelModel): this {
    this.#model = model;
    this.setText(model.getText());
    return this;
  }

  setText(text: Content): void {
    setContent(this.domNode, text);
  }
}
