/*
 * Draws a census as a title, a comment and one card for each programme, and lets two marks change
 * its status. setVisit keeps the visit and redraws the card at each of its updates. A mark changes
 * the status on the visit and announces it, but is not drawn as pressed until the visit sends its
 * next update. What the programme cards announce is passed on as this widget's own events.
 */
import { setContent } from 'platform/toolkit/markup';
import type { Handle } from 'platform/toolkit/Handle';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import { ignoreDoubleTap } from 'core/widget/pressed';
import VISIT_STATUS from 'invOfFix/const/VISIT_STATUS';
import type Visit from 'visit/base/entity/Visit';
import css from './design/InventoryVisit.css?inline';
import { relay } from './AbstractPlace';
import InventoryVisitEstateProgram, { type ProgramEvents } from './InventoryVisitEstateProgram';
import template from './template/InventoryVisit.html?raw';

interface InventoryVisitEvents extends ProgramEvents {
  /** Its status is to be saved; the marks follow the saved visit. */
  'visit-status-changed': [visit: Visit];
}

const RELAYED = [
  'visit-program-start',
  'visit-address-start',
  'geolocation',
  'mapView',
  'photo-change',
] as const;

const { INGOING, VALIDATED, CANCELLED } = VISIT_STATUS;

/** What the marks know; any other status is the office's. */
const MARKED: readonly string[] = [INGOING, VALIDATED, CANCELLED];

/** A census with its programmes, and two marks that close it or take it up again. */
export default class InventoryVisit extends AbstractWidget<InventoryVisitEvents> {
  override templateString = template;
  override css = css;
  i_title!: HTMLElement;
  i_comment!: HTMLElement;
  i_commentText!: HTMLElement;
  i_validate!: HTMLElement;
  i_cancel!: HTMLElement;
  i_programmes!: HTMLElement;
  #visit: Visit | undefined;
  #following: Handle | undefined;
  #programmes: InventoryVisitEstateProgram[] = [];

  protected override init(): void {
    this.connect(this.i_validate, 'click', () => this.#mark(this.i_validate, VALIDATED));
    this.connect(this.i_cancel, 'click', () => this.#mark(this.i_cancel, CANCELLED));
  }

  setVisit(visit: Visit): void {
    // Without this, an update of the visit shown before would draw that visit over the new one.
    this.#following?.remove();
    this.#visit = visit;
    this.#following = this.connect(visit, 'update', () => this.refreshVisit(visit));
    this.refreshVisit(visit);
  }

  /** Draws all of it anew, with new cards. */
  refreshVisit(visit: Visit): void {
    setContent(this.i_title, `${visit.get('visitIE.number') ?? ''} ${visit.get('label') ?? ''}`);
    const comment = visit.get('comment');
    setContent(this.i_commentText, comment);
    this.i_comment.hidden = !comment;
    // Taking the cards out of the list while destroying them leaves no dead card behind for the
    // next redraw.
    for (const card of this.#programmes.splice(0)) card.destroy();
    for (const programme of visit.get('visitEstates') ?? []) {
      const card = this.place(InventoryVisitEstateProgram.create(), this.i_programmes);
      relay<ProgramEvents>(card, this, RELAYED);
      this.#programmes.push(card.setVisitEstateProgram(programme));
    }
    this.refreshVisitStatus(visit);
  }

  refreshVisitStatus(visit: Visit): void {
    const status = visit.get('status') ?? '';
    // Any other status leaves the marks as they were: a visit that goes from VALIDATED to one
    // outside MARKED still shows the first mark pressed.
    if (!MARKED.includes(status)) return;
    this.i_validate.ariaPressed = String(status === VALIDATED);
    this.i_cancel.ariaPressed = String(status === CANCELLED);
  }

  #mark(mark: HTMLElement, status: string): void {
    const visit = this.#visit;
    if (!visit) return;
    // The marks toggle, so a double tap taken as two clicks would set the status and take it
    // straight back.
    ignoreDoubleTap(mark);
    const current = visit.get('status') ?? '';
    // Touching the mark that already holds goes back to INGOING; touching the other one switches
    // directly. From INGOING, validate gives VALIDATED, validate again INGOING, and cancel
    // CANCELLED. A status outside MARKED is left alone, though the event is still sent.
    if (MARKED.includes(current)) visit.set('status', current === status ? INGOING : status);
    this.emit('visit-status-changed', visit);
  }
}
