import type { EventSource } from 'platform/toolkit/Connected';
import type { Handle } from 'platform/toolkit/Handle';
import type Widget from 'platform/toolkit/Widget';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import css from './design/PopupManager.css?inline';
import template from './template/PopupManager.html?raw';

/** What the manager asks of a popup; those made around a `Popup` pass these on to it. */
export interface ManagedPopup extends Widget {
  removeBlackLayer(): void;
  restoreBlackLayer(): void;
  show(...values: never[]): unknown;
}

/**
 * Dims a screen once for a chain of popups, so that nothing flickers between them:
 *
 *     const room = await this.m_popups.show(this.m_rooms, 'Ajouter une pièce');
 *     this.m_popups.hide();
 */
export default class PopupManager extends AbstractWidget {
  override templateString = template;
  override css = css;
  #popup: ManagedPopup | undefined;
  #discarded: Handle | undefined;

  /** Shows a popup with the values that its own `show` takes, and gives back what that gives. */
  show<P extends ManagedPopup & EventSource<{ 'popup-discard': [] }>>(
    popup: P,
    ...values: Parameters<P['show']>
  ): ReturnType<P['show']> {
    this.clear();
    popup.removeBlackLayer();
    this.#discarded = popup.on('popup-discard', () => this.hide());
    this.visible = true;
    this.domNode.togglePopover(true);
    this.#popup = popup;
    return popup.show(...values) as ReturnType<P['show']>;
  }

  /** Lights the screen again; the popup itself hides by its own rules. */
  hide(): void {
    this.#popup?.restoreBlackLayer();
    this.visible = false;
    this.domNode.togglePopover(false);
  }

  /** Forgets the popup. */
  clear(): void {
    this.#discarded?.remove();
    this.#discarded = undefined;
    this.#popup = undefined;
  }

  override uninitialize(): void {
    this.clear();
    super.uninitialize();
  }
}
