/*
 * Asks for consent before a room gets a state, an element is deleted or a state is spread to what
 * lies below, and emits an event once the answer allows it. One confirmation popup serves both
 * state changes and deletions; a second one, with two buttons, serves the spreading. The listeners
 * do the deleting and the spreading, while a room's new state is set here, just before its event.
 */
import lazy from 'platform/toolkit/lazy';
import { markup } from 'platform/toolkit/markup';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type GeneralState from 'core/entity/GeneralState';
import Button from 'core/widget/Button';
import { unlessClosed } from 'core/widget/popup/closed';
import ConfirmationPopup from 'core/widget/popup/ConfirmationPopup';
import Popup from 'core/widget/popup/Popup';
import labelOf from 'visit/comment/labelOf';
import { levelOf, type Inspected, type VisitChildElement } from 'visit/estate/elements';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';

/** What has others below it. */
export type Holder = VisitRoom | VisitRoomBuildingTrade;

interface ConfirmationsEvents {
  /** The room has its new state already. */
  'visitRoom-state': [visitRoom: VisitRoom];
  'visitRoomChild-delete': [element: VisitChildElement];
  /**
   * `all` is true for "Tous" and false for "Sans état".
   */
  initializeGeneralState: [element: Holder, all: boolean];
}

/**
 * Keyed by the `link` that `levelOf` gives for an element, so a further level that can be deleted
 * needs its texts here.
 */
const DELETIONS = {
  visitRoom: {
    title: "Suppression d'une pièce",
    question: 'Voulez-vous supprimer la pièce : ',
    warning: "ATTENTION, vous supprimerez tous les composants, corps d'états et travaux associés.",
  },
  visitRoomBuildingTrade: {
    title: "Suppression d'un corps d'état",
    question: "Voulez-vous supprimer le corps d'état : ",
    warning: 'ATTENTION, vous supprimerez tous les éléments associés.',
  },
  visitRoomComponent: {
    title: "Suppression d'un composant",
    question: 'Voulez-vous supprimer le composant : ',
    warning: 'ATTENTION, vous supprimerez tous les travaux associés.',
  },
} as const;

/** What the room screen asks before it changes a room's state, deletes, or gives one state to many. */
export default class Confirmations extends AbstractWidget<ConfirmationsEvents> {
  override templateString = '<div></div>';
  /** The one whose state the popup offers to spread. */
  initStateVisitElement: Holder | undefined;

  readonly m_confirmationPopup = lazy(() => this.place(ConfirmationPopup.create()) as ConfirmationPopup);

  /**
   * The buttons are connected here, where the popup is built, and not at each opening, which would
   * emit the event once more for every earlier opening. `all` is returned as well because its
   * `enabled` changes with the element.
   */
  readonly m_initializeGeneralStatePopup = lazy(() => {
    const bulk = this.place(Popup.create()) as Popup<'all' | 'withoutGeneralState'>;
    bulk.apply({ title: 'Etat général des composants', width: '34rem' });
    const all = bulk.addActionButtonRight({ label: 'Tous', signal: 'all' });
    bulk.addActionButtonRight({
      label: 'Sans état',
      color: Button.COLOR.GREY,
      signal: 'withoutGeneralState',
    });
    this.connect(bulk, 'all', () => this.#spread(true));
    this.connect(bulk, 'withoutGeneralState', () => this.#spread(false));
    return { bulk, all };
  });

  /** Taking a state back needs no consent. The second half of a double tap looks like that, and is not. */
  async updateVisitRoomGeneralState(room: VisitRoom, state: GeneralState | null | undefined): Promise<void> {
    const popup = this.m_confirmationPopup();
    // The popup is shared, so a change that comes while any question is open, a deletion's
    // included, is dropped: no event, no refresh.
    if (popup.shown) return;
    const question = `Voulez-vous saisir un état pour la pièce : ${labelOf(room)}`;
    // With a state, a popup that is closed leads to `refresh` and the room keeps what it had. With
    // null or undefined, the test stops before `show`, and the room is set and the event emitted
    // at once.
    if (state && !(await unlessClosed(popup.show("Modification de l'état", question)))) room.refresh();
    else this.emit('visitRoom-state', room.set('generalState', state));
  }

  async confirmDeletion(element: VisitChildElement): Promise<void> {
    const { title, question, warning } = DELETIONS[levelOf(element).link];
    const message = markup`${question}${labelOf(element)} ?<br />${warning}`;
    // A closed popup ends it here without an event, and the element has not been touched.
    if (await unlessClosed(this.m_confirmationPopup().showDeletion(title, message)))
      this.emit('visitRoomChild-delete', element);
  }

  /** Without any state to give, "Tous" would wipe those of all below. */
  updateAllGeneralStates(holder: Holder): void {
    const element: Inspected = holder;
    const label = element.get('generalState.label') ?? 'Sans état';
    // Kept for `#spread`, which runs on a later click and gets nothing but the button's choice.
    this.initStateVisitElement = holder;
    const { bulk, all } = this.m_initializeGeneralStatePopup();
    // Set at each opening, since the popup is reused and would keep what the last element allowed.
    // `prevGeneralState` counts only where there is no current state.
    all.enabled = Boolean(element.get('generalState') ?? element.get('prevGeneralState'));
    bulk.message = `Attribuer l'état général "${label}" aux composants.`;
    bulk.show();
  }

  #spread(all: boolean): void {
    if (this.initStateVisitElement) this.emit('initializeGeneralState', this.initStateVisitElement, all);
    this.m_initializeGeneralStatePopup().bulk.hide();
  }
}
