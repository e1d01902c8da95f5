import AbstractEntity, { type SaveOptions, type WriteOptions } from 'orvane/db/AbstractEntity';
import { Evented, type Arguments } from 'platform/toolkit/Evented';
import type { Handle } from 'platform/toolkit/Handle';
import type { ElementEvents, Observable } from './Observable';

interface ObservableRow extends Observable {
  refresh(): void;
  save(options?: SaveOptions, noNotify?: boolean): Promise<unknown>;
  delete(options?: WriteOptions, noNotify?: boolean): Promise<boolean>;
  _notifyUpdate(element?: this): void;
  _notifyDelete(element?: this): void;
}

/**
 * The base of entities that tell the page: saving a row draws it again wherever it stands, deleting it takes it
 * away.
 *
 *     class Room extends entity({ id: number, label: text }, ObservableEntity) {}
 */
export default class ObservableEntity extends AbstractEntity implements ObservableRow {
  declare readonly adds: ObservableRow;
  declare readonly eventTypes: ElementEvents<this>;
  /** Most rows are never listened to. */
  #events: Evented<ElementEvents<this>> | undefined;

  get isObservable(): true {
    return true;
  }

  on<K extends keyof ElementEvents<this>>(
    type: K,
    listener: (...values: Arguments<ElementEvents<this>, K>) => void,
  ): Handle {
    this.#events ??= new Evented();
    return this.#events.on(type, listener);
  }

  /** Shows a change made in memory; nothing is stored. */
  refresh(): void {
    this._notifyUpdate();
  }

  override async save(options?: SaveOptions, noNotify = false): Promise<unknown> {
    const result = await super.save(options);
    if (!noNotify) this._notifyUpdate();
    return result;
  }

  /** A row that is still in the database stays on the page too. */
  override async delete(options?: WriteOptions, noNotify = false): Promise<boolean> {
    const deleted = await super.delete(options);
    if (!noNotify && (deleted || !this.hasIdentity())) this._notifyDelete();
    return deleted;
  }

  _notifyUpdate(element: this = this): void {
    this.#events?.emit('update', element);
  }

  _notifyDelete(element: this = this): void {
    this.#events?.emit('delete', element);
  }
}
