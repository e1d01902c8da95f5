/*
 * Draws one element of a visit's observation list: a heading with a short addition, and the old
 * and new observation side by side in a single Comment widget. The kind of element, settled once
 * in init, decides the heading's style and level, and only a room gets a toggle that can fold its
 * details. The texts are read from the entity on each fill, so the owner has to call it after
 * creation and again after a change. The exported hasObservations lets that owner decide whether a
 * block is wanted at all.
 */
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import Comment from 'invOfFix/widget/detail/Comment';
import labelOf from 'visit/comment/labelOf';
import VisitCommentTypes from 'invOfFix/const/VisitCommentTypes';
import { childrenOf, elementsFrom, type Observed, type VisitChildElement } from 'visit/estate/elements';
import VisitRoom from 'visit/estate/entity/VisitRoom';
import VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';
import css from './design/CommentBlock.css?inline';
import template from './template/CommentBlock.html?raw';
import toggleTemplate from './template/CommentBlockToggle.html?raw';

interface CommentBlockEvents {
  /** Of a room only. */
  titleClick: [];
}

/** A room, a building trade or a component in the list of observations: its title, its pair, and the blocks below it. */
export default class CommentBlock extends AbstractWidget<CommentBlockEvents> {
  override templateString = template;
  override css = css;
  override widgets = { Comment };
  i_titleBlock!: HTMLElement;
  i_names!: HTMLElement;
  i_title!: HTMLElement;
  i_titleAddon!: HTMLElement;
  i_detailBlock!: HTMLElement;
  /**
   * Holds both observations of the element, and its clicks are left for the owner to connect.
   */
  m_comment!: Comment;
  /** Given at creation. */
  visitElement!: VisitChildElement;
  /**
   * Stays undefined for building trades and components.
   */
  #toggle: HTMLElement | undefined;

  protected override init(): void {
    if (this.visitElement instanceof VisitRoom) this.#becomeRoom();
    else if (this.visitElement instanceof VisitRoomComponent) this.#styleTitle('basic-style', 4);
    else this.#styleTitle('grey-style', 3);
  }

  /**
   * The CSS class is the only record of the state, so there is no separate flag to keep in step.
   */
  get folded(): boolean {
    return this.i_detailBlock.classList.contains('ov-hidden');
  }

  set folded(folded: boolean) {
    this.i_detailBlock.classList.toggle('ov-hidden', folded);
    // Keeps the expanded state announced by the toggle the opposite of folded; blocks without a
    // toggle skip this.
    this.#toggle?.setAttribute('aria-expanded', String(!folded));
  }

  fill(): void {
    this.i_title.textContent = labelOf(this.visitElement);
    this.i_titleAddon.textContent = addonOf(this.visitElement);
    // Assigned even when nothing is found, so that undefined replaces an observation shown by an
    // earlier fill.
    this.m_comment.visitCommentOld = written(this.visitElement, VisitCommentTypes.OLD);
    this.m_comment.visitCommentNew = written(this.visitElement, VisitCommentTypes.NEW);
  }

  #becomeRoom(): void {
    this.domNode.classList.add('main-block', 'ov-card');
    this.#styleTitle('full-blue-style', 2);
    this.#toggle = this.clonePrototype(toggleTemplate).node;
    // Prepending an element that is already in the page moves it, so the names leave their old
    // place and become part of the clickable toggle.
    this.#toggle.prepend(this.i_names);
    this.i_titleBlock.append(this.#toggle);
    // A click only emits the event; the fold itself is changed by whoever listens.
    this.connect(this.#toggle, 'click', 'titleClick');
    // Has to follow the creation of the toggle, otherwise aria-expanded would not be set.
    this.folded = true;
  }

  #styleTitle(style: string, level: number): void {
    this.i_titleBlock.classList.add(style);
    this.i_titleBlock.ariaLevel = String(level);
  }
}

/** Whether the element, or one below it, has an observation with a text. */
export function hasObservations(element: VisitChildElement): boolean {
  return elementsFrom(element).some(
    (each) => written(each, VisitCommentTypes.NEW) ?? written(each, VisitCommentTypes.OLD),
  );
}

/**
 * The last match wins, and one with an empty text is passed over: with "a" followed by "" of the
 * same type, the result is the comment "a".
 */
function written(element: Observed, type: string): VisitComment | undefined {
  const comments = element.get('visitComments')?.valueOf();
  return comments?.findLast((comment) => comment.get('type') === type && comment.get('comment'));
}

/**
 * A room counts the elements that have a new observation, not the old ones: two of them give " - 2
 * OBSERVATIONS", none gives nothing. A component shows its code, if it has one. A building trade
 * shows its number of components, and zero still appears as " (0 COMPOSANT)", since that text is
 * not empty.
 */
function addonOf(element: VisitChildElement): string {
  if (element instanceof VisitRoom) {
    const count = elementsFrom(element).filter((each) => written(each, VisitCommentTypes.NEW)).length;
    return count > 0 ? ` - ${counted(count, 'OBSERVATION')}` : '';
  }
  const detail =
    element instanceof VisitRoomComponent
      ? element.get('component.code')
      : counted(childrenOf(element).length, 'COMPOSANT');
  return detail ? ` (${detail})` : '';
}

function counted(count: number, word: string): string {
  return `${count} ${word}${count > 1 ? 'S' : ''}`;
}
