/*
 * Shows one key of a visit with its quantities, prices and comments, and turns the user's input
 * into events. A new quantity is written into the entity at once, whereas full editing and
 * deletion are only requested from the listener. The card refills itself whenever the key emits an
 * update. Mode and lock together decide which of the two quantities can be edited.
 */
import NumberHelper from 'core/view/helper/NumberHelper';
import Button from 'core/widget/Button';
import AbstractKeyCard from 'invOfFix/widget/list/AbstractKeyCard';
import type VisitKey from 'visit/invOfFix/entity/VisitKey';

export interface VisitKeyEvents {
  /** A quantity has been written into the key, which has been neither priced nor saved. */
  onModifyVisitKey: [visitKey: VisitKey];
  /**
   * Asks for the key to be edited in full; nothing has been changed yet.
   */
  onFullModifyVisitKey: [visitKey: VisitKey];
  /**
   * Asks for deletion; the card neither removes the key nor itself.
   */
  onDeleteVisitKey: [visitKey: VisitKey];
}

/** At a move-in the keys that are given are counted, otherwise those that come back. */
export type KeyMode = 'ingoing' | 'standard';

/** The card of a visit's key, which it follows. */
export default class VisitKeyBlock extends AbstractKeyCard<VisitKeyEvents> {
  visitKey!: VisitKey;
  i_comments!: HTMLElement;
  /**
   * Until a mode is given, neither quantity can be edited.
   */
  #mode: KeyMode | undefined;
  #locked = false;

  protected override init(): void {
    const { visitKey } = this;
    const modify = Button.create({ label: false, icon: Button.ICON.MODIFY, description: 'Modifier la clé' });
    this.place(modify, this.i_actionButton, this.m_delete.domNode);
    this.i_comments = this.domNode.appendChild(document.createElement('p'));
    this.domNode.setAttribute('data-ov-visitWorkKey', String(visitKey.get('id')));
    this.connect(modify, 'clickButton', 'onFullModifyVisitKey', visitKey);
    this.connect(this.m_delete, 'clickButton', 'onDeleteVisitKey', visitKey);
    this.connect(this.m_given, 'changed', (quantity) => this.#count('givenQuantity', quantity));
    this.connect(this.m_returned, 'changed', (quantity) => this.#count('returnedQuantity', quantity));
    // Changes made elsewhere, such as a new total price, reach the card through this event.
    this.connect(visitKey, 'update', () => this.#fill());
    this.#fill();
  }

  /** What a move-in has hidden stays hidden. */
  set mode(mode: KeyMode | undefined) {
    this.#mode = mode;
    if (mode === 'ingoing') this.displayReturned = this.displayTotal = false;
    // Mode and lock may be set in either order, since each setter works out the controls again
    // from both.
    this.#offer();
  }

  set locked(locked: boolean) {
    this.#locked = locked;
    this.#offer();
  }

  /**
   * An unlocked card in 'ingoing' mode opens the given quantity, in 'standard' the returned one. A
   * lock closes both and hides the action buttons.
   */
  #offer(): void {
    this.i_actionButton.classList.toggle('ov-hidden', this.#locked);
    this.m_given.editable = !this.#locked && this.#mode === 'ingoing';
    this.m_returned.editable = !this.#locked && this.#mode === 'standard';
  }

  #fill(): void {
    const { visitKey } = this;
    const comments = visitKey.get('comments');
    this.title = visitKey.get('key.label');
    this.m_given.value = visitKey.get('givenQuantity');
    this.m_returned.value = visitKey.get('returnedQuantity');
    this.i_price.textContent = new NumberHelper().process(visitKey.get('totalPrice'));
    // A key without a price shows 0.
    this.i_unitPrice.textContent = String(visitKey.get('key.price') ?? 0);
    this.i_comments.textContent = comments;
    // The border goes away again once the comments are empty.
    this.i_comments.classList.toggle('ov-text-bordered-yellow', Boolean(comments));
  }

  /**
   * The entity is changed before the event goes out, so a listener already reads the new quantity,
   * while the total price is still the earlier one.
   */
  #count(name: 'givenQuantity' | 'returnedQuantity', quantity: number): void {
    this.emit('onModifyVisitKey', this.visitKey.set(name, quantity));
  }
}
