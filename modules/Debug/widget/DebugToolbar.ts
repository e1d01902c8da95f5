import AbstractWidget from 'orvane/mvc/AbstractWidget';
import css from './design/DebugToolbar.css?inline';
import template from './template/DebugToolbar.html?raw';

/** Stays at the bottom of the window while the application is being debugged. */
export default class DebugToolbar extends AbstractWidget<{ reload: [] }> {
  override templateString = template;
  override css = css;
  i_reload!: HTMLButtonElement;

  protected override init(): void {
    this.connect(this.i_reload, 'click', 'reload');
  }
}
