import AbstractWidget from 'orvane/mvc/AbstractWidget';
import Button from 'core/widget/Button';
import css from './design/HalfWrittenNotice.css?inline';
import template from './template/HalfWrittenNotice.html?raw';

/** Names the observations that an inspector has begun and not validated, and leads back to them. */
export default class HalfWrittenNotice extends AbstractWidget {
  override templateString = template;
  override css = css;
  override widgets = { Button };
  i_text!: HTMLElement;
  m_resume!: Button;
  /** Leads to the first of them. */
  resume = () => {};

  protected override init(): void {
    this.visible = false;
    this.connect(this.m_resume, 'clickButton', () => this.resume());
  }

  /** Without a text there is nothing to see. */
  set text(text: string) {
    this.i_text.textContent = text;
    this.visible = text !== '';
  }
}
