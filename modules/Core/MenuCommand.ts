/*
 * Holds a label, two flags and a function, and tells its observers whenever the label or a flag is
 * set, even to the same value. Being active decides whether the function runs; being visible is
 * only told to observers and does not stop it.
 */
import ObservableElement from 'observer/ObservableElement';
import type AbstractCommand from './AbstractCommand';

/** An entry of a menu: an action with its label, which menus follow. */
export default class MenuCommand extends ObservableElement implements AbstractCommand {
  #label = '';
  readonly #run: (() => unknown) | undefined;
  #active = true;
  #visible = true;

  constructor(label?: string | null, run?: () => unknown, owner?: object) {
    super();
    this.setLabel(label);
    this.#run = owner ? run?.bind(owner) : run;
  }

  getLabel(): string {
    return this.#label;
  }

  setLabel(label?: string | null): this {
    this.#label = label ?? '';
    this._notifyUpdate();
    return this;
  }

  isActive(): boolean {
    return this.#active;
  }

  setActive(active: boolean): this {
    this.#active = active;
    this._notifyUpdate();
    return this;
  }

  isVisible(): boolean {
    return this.#visible;
  }

  setVisible(visible: boolean): this {
    this.#visible = visible;
    this._notifyUpdate();
    return this;
  }

  /** False when there is nothing to run. */
  execute(): unknown {
    // An inactive entry also gives false, and a function's own false looks the same to the caller.
    return this.#active && this.#run ? this.#run() : false;
  }
}
