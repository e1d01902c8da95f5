/*
 * Draws the card of one surveyed element and keeps it in step with that element. A subclass passes
 * its element to show, which remembers it, listens for its updates and calls draw; the subclass's
 * draw then fills the card through the setters. The setters for areas, place and dates store their
 * fact by row and rebuild the list in a fixed order, so the order of the calls doesn't matter.
 * Touches on the photo and the observations are emitted under the names that the subclass lists in
 * events, with the element.
 */
import { setContent, type Content } from 'platform/toolkit/markup';
import formatMeasure from 'core/tool/formatMeasure';
import AbstractInspectedDetail from 'estate/widget/detail/AbstractInspectedDetail';
import roomCss from 'estate/widget/detail/design/RoomDetail.css?inline';
import type List from 'observer/List';
import type { Inspected, VisitChildElement } from 'visit/estate/elements';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';
import { facts } from '../survey';
import css from './design/ElementDetail.css?inline';
import template from './template/ElementDetail.html?raw';

/** The bar of what has no colour of its own. */
export const TITLE_COLOR = '#ffd48c';

/**
 * The position gives the meaning, since init unpacks the names in order: photo, new observation,
 * old observation. A subclass with names of its own must keep that order.
 */
export const EVENTS = ['changePhoto', 'onClickVisitCommentNew', 'onClickVisitCommentOld'] as const;

type Row = 'Surface réelle' | 'Surface habitable' | 'Situé sur' | 'Mise en service' | 'Mise hors service';

/** In this order, whatever came first. */
const ROWS: readonly Row[] = [
  'Surface réelle',
  'Surface habitable',
  'Situé sur',
  'Mise en service',
  'Mise hors service',
];

/** One element of a visited home: its facts, its photo and its observations. It only shows them, and tells of touches. */
export default abstract class AbstractElementDetail<
  T extends VisitChildElement,
  N extends string = (typeof EVENTS)[number],
> extends AbstractInspectedDetail<{ [event in N]: [element: T] }> {
  override templateString = template;
  override css = [roomCss, css];
  i_subtitle!: HTMLElement;
  i_facts!: HTMLElement;
  /** What a touch of the photo announces, of the new observation, and of the old one. */
  protected abstract readonly events: readonly [photo: N, newComment: N, oldComment: N];
  #element: T | undefined;
  /**
   * Replaced by a new object on each clear, not emptied. Dates that arrive late compare this
   * object to learn whether the card has been redrawn since.
   */
  #facts: Partial<Record<Row, Content>> = {};

  protected override init(): void {
    const [photo, newComment, oldComment] = this.events;
    this.connect(this.m_photo, 'changePhoto', () => this.#announce(photo));
    this.connect(this.m_comment, 'onClickVisitCommentNew', () => this.#announce(newComment));
    this.connect(this.m_comment, 'onClickVisitCommentOld', () => this.#announce(oldComment));
  }

  set subtitle(subtitle: string | null) {
    // A null or empty subtitle passes through unchanged, so no empty brackets appear.
    this.i_subtitle.textContent = subtitle && `(${subtitle})`;
  }

  set floorArea(area: number | null) {
    this.#tell('Surface réelle', formatMeasure(area, 'm²'));
  }

  set livingArea(area: number | null) {
    this.#tell('Surface habitable', formatMeasure(area, 'm²'));
  }

  set localization(label: string | null) {
    this.#tell('Situé sur', label);
  }

  set commissioningDate(day: string | null) {
    this.#tellDay('Mise en service', day);
  }

  set decommissioningDate(day: string | null) {
    this.#tellDay('Mise hors service', day);
  }

  /** Leaves no fact in sight. */
  clear(): void {
    this.#facts = {};
    setContent(this.i_facts, null);
  }

  /**
   * Each update redraws from scratch: the facts and the subtitle are cleared first, because draw
   * sets only what its kind has and leftovers would stay in sight. The observations are handed
   * over only when the element holds another list object than at the last draw. Since listed
   * starts undefined, the first draw passes on even a null list, which removes the observations of
   * the element before.
   */
  protected show(element: T): void {
    let listed: List<VisitComment> | null | undefined;
    const draw = () => {
      this.clear();
      this.subtitle = null;
      this.draw(element);
      const comments = (element as Inspected).get('visitComments');
      if (comments !== listed) this.visitComments = listed = comments;
    };
    this.#element = element;
    this.follow('element')?.connect(element as Inspected & T, 'update', draw);
    draw();
  }

  protected abstract draw(element: T): void;

  protected override readOnly(state: unknown): void {
    this.m_photo.setReadOnly(state);
  }

  /**
   * A null fact becomes an empty text, so its row stays with the label alone, while a row that was
   * never told remains undefined. The whole list is rebuilt on each call.
   */
  #tell(row: Row, fact: Content): void {
    this.#facts[row] = fact ?? '';
    setContent(this.i_facts, facts(Object.fromEntries(ROWS.map((each) => [each, this.#facts[each]]))));
  }

  /**
   * The row is emptied first, so it holds its place until the date helper answers. If the card was
   * cleared meanwhile, the facts object is no longer the same and the day is dropped; otherwise a
   * slow answer could put the date of one element on the card of the next.
   */
  #tellDay(row: Row, day: string | null): void {
    const facts = this.#facts;
    this.#tell(row, '');
    void this.helper('date', (write) => facts === this.#facts && this.#tell(row, write(day, 'dd/MM/yyyy')));
  }

  #announce(event: N): void {
    // Before an element has been shown, touches announce nothing.
    if (this.#element) this.emit(event, ...([this.#element] as never));
  }
}
