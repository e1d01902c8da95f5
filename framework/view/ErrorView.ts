import AbstractView from 'orvane/mvc/AbstractView';
import css from './design/ErrorView.css?inline';
import template from './template/ErrorView.html?raw';

interface ErrorViewEvents {
  back: [];
}

/** Stands in for a screen that could not be opened, and leads back. */
export default class ErrorView extends AbstractView<ErrorViewEvents> {
  override templateString = template;
  override css = css;
  i_message!: HTMLElement;
  i_back!: HTMLButtonElement;

  set message(message: string) {
    this.i_message.textContent = message;
  }

  override init(): void {
    this.connect(this.i_back, 'click', 'back');
  }
}
