import type { Events } from 'platform/toolkit/Evented';
import AbstractViewObject from './AbstractViewObject';

/** The base of every widget. */
export default abstract class AbstractWidget<E extends Events = object> extends AbstractViewObject<E> {
  get visible(): boolean {
    return !this.domNode.classList.contains('ov-hidden');
  }

  set visible(visible: boolean) {
    this.domNode.classList.toggle('ov-hidden', !visible);
  }

  /** Runs once when the widget is made: nodes, defaults and settings are there, the page is not. */
  protected init(_settings: Readonly<Record<string, unknown>>): void {}

  protected override postCreate(settings: Readonly<Record<string, unknown>>): void {
    super.postCreate(settings);
    this.init(settings);
  }
}
