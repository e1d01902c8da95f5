/*
 * Binds one element to a label, a state label and a wear button. show() swaps the element together
 * with its subscription, and draw() copies the element's values into the widgets, again at each
 * 'update'. Touches travel the other way: the button's events go through announce(), which puts
 * the current element in front of them.
 */
import buttonCss from 'core/widget/design/Button.css?inline';
import type { MaybeState } from 'invOfFix/tools/generalState';
import WearButton from 'invOfFix/widget/button/WearButton';
import lineCss from 'invOfFix/widget/list/design/elementLine.css?inline';
import type { Observable } from 'observer/Observable';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import { Connected } from 'platform/toolkit/Connected';
import type { Events } from 'platform/toolkit/Evented';
import type { Inspected } from 'visit/estate/elements';
import type { RoomChild } from '../content/actions';
import listCss from '../design/VisitRoomContentList.css?inline';
import css from './design/AbstractElementItem.css?inline';

/** Each carries the element. The items change none: whoever hears of a tick sets it. */
export interface ElementItemEvents<E> {
  finishedStateChanged: [element: E, finished: boolean];
  clickGeneralState: [element: E];
  clickDetail: [element: E];
}

/** The line of one element as a widget of its own, in the look of the room's list. It follows its element. */
export default abstract class AbstractElementItem<
  E extends RoomChild,
  V extends Events,
> extends AbstractWidget<V & ElementItemEvents<E>> {
  override css = [buttonCss, lineCss, listCss, css];
  i_line!: HTMLElement;
  i_label!: HTMLElement;
  i_generalStateLabel!: HTMLElement;
  m_wearButton!: WearButton;
  /** Passed on to the boxes of observations. */
  visitCommentTypes: unknown;
  /**
   * Undefined until the first show(); until then announce() stays silent.
   */
  protected element: E | undefined;
  /** Ends when another element comes. */
  protected readonly following = new Connected().endWith(this);

  /**
   * Connected here and not in show(), so neither a redraw nor a change of element adds a second
   * listener.
   */
  protected override init(): void {
    this.connect(this.m_wearButton, 'onClickGeneralState', () => this.announce('clickGeneralState'));
    this.connect(this.m_wearButton, 'checkedStateChanged', (finished) =>
      this.announce('finishedStateChanged', finished),
    );
  }

  /**
   * Null empties the text and takes the aria-label off the line.
   */
  set label(label: string | null) {
    this.i_label.textContent = this.i_line.ariaLabel = label;
  }

  set generalStateLabel(label: string | null) {
    this.i_generalStateLabel.textContent = label;
  }

  set generalState(state: MaybeState) {
    this.m_wearButton.generalState = state;
    this.#nameState();
  }

  set prevGeneralState(state: MaybeState) {
    this.m_wearButton.prevGeneralState = state;
    this.#nameState();
  }

  /**
   * The release must come first: the listener draws the element it closed over, so a former
   * element would go on drawing its own values here. Whatever a subclass adds to `following` has
   * to come after this call.
   */
  protected show(element: E): void {
    this.following.release();
    this.element = element;
    this.following.connect(element as Observable, 'update', () => this.draw(element));
    this.draw(element);
  }

  protected draw(element: E): void {
    const inspected: Inspected = element;
    const [state, before] = [inspected.get('generalState'), inspected.get('prevGeneralState')];
    this.generalState = state;
    this.prevGeneralState = before;
    // Locked only while neither state is known; a former state alone keeps the button usable.
    this.m_wearButton.readonly = !state && !before;
    this.m_wearButton.checked = Boolean(inspected.get('finished'));
    this.domNode.classList.toggle('validated', Boolean(inspected.get('finished')));
  }

  /**
   * With an element shown, announce('finishedStateChanged', true) emits (element, true). The casts
   * switch off the check of name and details against the event map, so callers must match them by
   * hand.
   */
  protected announce(event: string, ...details: unknown[]): void {
    if (this.element) this.emit(event as never, ...([this.element, ...details] as never));
  }

  /**
   * The present state wins and the former one fills in: null and 'Bon état' give 'Bon état', and
   * two nulls an empty label.
   */
  #nameState(): void {
    const { generalState, prevGeneralState } = this.m_wearButton;
    this.generalStateLabel = (generalState ?? prevGeneralState)?.get('label') ?? '';
  }
}
