/*
 * Shows one component with its quantity, code, count of works and observations. Assigning the
 * component draws it and follows both the component and its list of observations, each of which
 * can set off a redraw. The buttons change nothing themselves: each click becomes an event that
 * carries the component.
 */
import formatMeasure from 'core/tool/formatMeasure';
import countArticles from 'invOfFix/tools/countArticles';
import WearButton from 'invOfFix/widget/button/WearButton';
import Comment from 'invOfFix/widget/detail/Comment';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import { markObserved } from '../content/ElementItem';
import AbstractElementItem from './AbstractElementItem';
import template from './template/VisitRoomComponentItem.html?raw';

interface ComponentItemEvents {
  clickEdit: [component: VisitRoomComponent];
  clickDelete: [component: VisitRoomComponent];
  clickComment: [component: VisitRoomComponent];
}

/** One component of a room, with its observations. */
export default class VisitRoomComponentItem extends AbstractElementItem<
  VisitRoomComponent,
  ComponentItemEvents
> {
  override templateString = template;
  override widgets = { Comment, WearButton };
  i_quantity!: HTMLElement;
  i_code!: HTMLElement;
  i_nbWorks!: HTMLElement;
  i_editButton!: HTMLButtonElement;
  i_detailButton!: HTMLButtonElement;
  i_deleteButton!: HTMLButtonElement;
  i_commentButton!: HTMLButtonElement;
  m_comment!: Comment;

  /**
   * The base connects the wear button; without that call ticks and state clicks would go unheard.
   */
  protected override init(): void {
    super.init();
    this.connect(this.i_editButton, 'click', () => this.announce('clickEdit'));
    this.connect(this.i_detailButton, 'click', () => this.announce('clickDetail'));
    this.connect(this.i_deleteButton, 'click', () => this.announce('clickDelete'));
    this.connect(this.i_commentButton, 'click', () => this.announce('clickComment'));
  }

  set quantity(quantity: string) {
    this.i_quantity.textContent = quantity;
  }

  set code(code: string | null) {
    this.i_code.textContent = code;
  }

  /**
   * The button's aria-label repeats the count: 0 gives 'Travaux : 0' without the 'filled' class, 2
   * gives 'Travaux : 2' with it.
   */
  set nbWorks(count: number) {
    this.i_nbWorks.textContent = String(count);
    this.i_detailButton.ariaLabel = `Travaux : ${count}`;
    this.i_detailButton.classList.toggle('filled', count > 0);
  }

  get visitRoomComponent(): VisitRoomComponent | undefined {
    return this.element;
  }

  set visitRoomComponent(component: VisitRoomComponent) {
    this.show(component);
    const comments = component.get('visitComments');
    // Has to follow show(), which releases `following` and would drop this subscription at once.
    // The list sends its own events, so an added observation appears without a refresh() of the
    // component.
    if (comments) this.following.connect(comments, ['insert', 'delete'], () => this.#drawComments(component));
  }

  protected override draw(component: VisitRoomComponent): void {
    super.draw(component);
    const unit = component.get('component.measurementUnit.code');
    // Quantity 1 with unit code 'U' reads '(1 U)'.
    this.quantity = `(${formatMeasure(component.get('quantity'), unit)})`;
    this.label = component.get('component.label');
    this.code = component.get('component.code');
    // Articles are counted, not works: works with articles 1, 1, 2 and none come to 2.
    this.nbWorks = countArticles(component.get('visitWorks'));
    this.#drawComments(component);
  }

  #drawComments(component: VisitRoomComponent): void {
    this.m_comment.visitCommentTypes = this.visitCommentTypes;
    // A missing list counts as no observations. The spread makes a new array for each draw, so the
    // comment widget does not receive the entity's own list.
    const comments = [...(component.get('visitComments') ?? [])];
    this.m_comment.visitComments = comments;
    markObserved(this.i_commentButton, comments);
  }
}
