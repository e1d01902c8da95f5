import { setContent, type Content } from 'platform/toolkit/markup';
import type { Events } from 'platform/toolkit/Evented';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import Button from 'core/widget/Button';
import type { Item } from 'observer/Linker';
import type Linker from 'observer/Linker';
import LinkerAware from 'observer/LinkerAware';
import type List from 'observer/List';
import type { Observable } from 'observer/Observable';
import { counts, facts, isDate, squareMetres, START_LABELS } from '../survey';
import css from '../design/survey.css?inline';
import itemTemplate from './template/SurveyCard.html?raw';

export interface SurveyCard {
  i_card: HTMLElement;
  i_title: HTMLElement;
  i_place: HTMLElement;
  i_comment: HTMLElement;
  i_commentText: HTMLElement;
  i_facts: HTMLElement;
  i_counts: HTMLElement;
  i_tenant: HTMLElement;
  i_tenantFacts: HTMLElement;
  /** Both are out of sight until a list offers them. */
  m_model: Button;
  m_copy: Button;
  m_start: Button;
}

interface Measures {
  start: string | null;
  end: string | null;
  areas: readonly [floorArea: number | null, livingArea: number | null];
  numbers: Readonly<Record<string, number>>;
}

/** What a census surveys one after another, a card for each: its place, its measures and what has been counted in it. */
export default abstract class AbstractSurveyList<
  T extends Observable,
  E extends Events,
> extends AbstractWidget<E> {
  override templateString = '<div class="ov-column"></div>';
  override css = css;
  override widgets = { Button };
  readonly #linkers = LinkerAware.of<E>(this);
  #linker: Linker<T, SurveyCard, E> | undefined;

  /** Draws every card again. */
  refresh(): void {
    this.#linker?.refresh();
  }

  /** Narrow cards, for a list beside something else. */
  setResponsive(responsive: boolean): void {
    this.domNode.classList.toggle('ov-white-box-responsive', responsive);
  }

  protected show(list: List<T> | readonly T[], displayKind?: string): void {
    if (displayKind === 'houseDetails') this.domNode.classList.add('ie-hidden');
    this.#linker = this.#linkers.addLinker<T, SurveyCard>(
      list,
      this.domNode,
      (element, card) => this.fill(element, card),
      itemTemplate,
    );
  }

  protected cardOf(element: T): HTMLElement | undefined {
    return this.#linker?.getTemplate(element);
  }

  /** What the card says of its subject whatever that is. */
  protected describe(
    card: SurveyCard,
    {
      title,
      place,
      comment,
      finished,
    }: { title: Content; place: Content; comment: string | null; finished: unknown },
  ): void {
    setContent(card.i_title, title);
    setContent(card.i_place, place);
    card.i_comment.hidden = !comment;
    setContent(card.i_commentText, comment);
    card.m_start.label = START_LABELS[finished ? 'closed' : 'open'];
    card.i_card.classList.toggle('ov-green-border', Boolean(finished));
  }

  /** How long it is in service, how large it is, and how much has been counted in it. */
  protected measure(card: SurveyCard, { start, end, areas, numbers }: Measures): void {
    void this.helper('date', (date) => {
      const terms = {
        'Mise en service :': date(start, 'dd/MM/yyyy'),
        'Mise hors service :': isDate(end) ? date(end, 'dd/MM/yyyy') : undefined,
        'Surface réelle :': squareMetres(areas[0]),
        'Surface habitable :': squareMetres(areas[1]),
      };
      setContent(card.i_facts, facts(terms));
      setContent(card.i_counts, counts(numbers));
    });
  }

  protected abstract fill(element: T, card: Item<SurveyCard, E>): void;
}
