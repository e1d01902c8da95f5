import { Evented, type Arguments } from 'platform/toolkit/Evented';
import type { Handle } from 'platform/toolkit/Handle';
import { isObservable, type ElementEvents, type Observable } from './Observable';

/** An object that announces its own change and its own end, so that lists and the page follow it. */
export default class ObservableElement
  extends Evented<ElementEvents<ObservableElement>>
  implements Observable
{
  declare readonly eventTypes: ElementEvents<this>;

  /** True for every observable element, entities included. */
  static instanceOf(value: unknown): value is Observable {
    return isObservable(value);
  }

  get isObservable(): true {
    return true;
  }

  override on<K extends keyof ElementEvents<this>>(
    type: K,
    listener: (...values: Arguments<ElementEvents<this>, K>) => void,
  ): Handle {
    return super.on(type, listener as never);
  }

  _notifyUpdate(element: this = this): void {
    this.emit('update', element);
  }

  _notifyDelete(element: this = this): void {
    this.emit('delete', element);
  }
}
