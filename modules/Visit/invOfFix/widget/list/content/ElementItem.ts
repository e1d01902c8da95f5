import type Drawing from 'core/widget/list/Drawing';
import { ignoreDoubleTap } from 'core/widget/pressed';
import countArticles from 'invOfFix/tools/countArticles';
import { drawWear, type WearNodes } from 'invOfFix/widget/button/wear';
import Comment from 'invOfFix/widget/detail/Comment';
import type { Observable } from 'observer/Observable';
import { makePrototype } from 'orvane/mvc/prototype';
import { Connected } from 'platform/toolkit/Connected';
import type { Evented } from 'platform/toolkit/Evented';
import VisitCommentTypes from 'invOfFix/const/VisitCommentTypes';
import type { Inspected } from 'visit/estate/elements';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';
import type { Actions, ContentEvents, Gate, RoomChild } from './actions';

/** What an item needs of the list that it stands in. */
export interface ContentList extends Evented<ContentEvents> {
  readonly componentLocalizationShowed: boolean;
  readonly drawing: Drawing;
  refuses(gate: Gate, element: RoomChild): boolean;
}

interface ElementNodes extends WearNodes {
  readonly line: HTMLElement;
  readonly label: HTMLElement;
  readonly tick: HTMLElement;
  readonly commentButton: HTMLElement;
  readonly worksButton: HTMLElement;
  readonly nbWorks: HTMLElement;
}

/** A tap comes to the list, which finds here what it means. */
const taps = new WeakMap<Element, () => void>();

export function answerTap(target: Element): void {
  const control = target.closest('[data-ov-action]');
  if (control) taps.get(control)?.();
}

/**
 * The line of a building trade or of a component: a clone of its template, which follows the element until `destroy`.
 * A room has dozens, so it is no widget, and gets the widget for observations only once it has one.
 */
export default abstract class ElementItem<E extends RoomChild, N extends object> {
  readonly node: HTMLElement;
  protected readonly list: ContentList;
  protected readonly element: E;
  /** The nodes of the template by their names. It owns the item's connections. */
  protected readonly attachPoint: Connected & ElementNodes & N;
  readonly #gates: (readonly [HTMLButtonElement, Gate])[] = [];
  readonly #followedComments = new Connected();
  #pair: Comment | undefined;

  constructor(list: ContentList, element: E, template: string, actions: Actions<E>) {
    this.list = list;
    this.element = element;
    this.attachPoint = new Connected() as typeof this.attachPoint;
    this.node = makePrototype(template, this.attachPoint).node;
    for (const control of this.node.querySelectorAll<HTMLButtonElement>('[data-ov-action]'))
      this.#wire(control, actions);
  }

  /** Draws the element and follows it from now on. */
  start(): this {
    this.attachPoint.connect(this.element as Observable, 'update', () => this.draw());
    const comments = this.#inspected.get('visitComments');
    if (comments) this.attachPoint.connect(comments, ['insert', 'delete'], () => this.#followComments());
    this.#followComments();
    this.draw();
    return this;
  }

  draw(): void {
    const { attachPoint: nodes } = this;
    const element = this.#inspected;
    const finished = Boolean(element.get('finished'));
    const works = countArticles(element.get('visitWorks'));
    this.describe();
    nodes.line.ariaLabel = nodes.label.textContent;
    drawWear(nodes, element.get('generalState'), element.get('prevGeneralState'));
    this.node.classList.toggle('validated', finished);
    nodes.tick.ariaPressed = String(finished);
    nodes.nbWorks.textContent = String(works);
    nodes.worksButton.ariaLabel = `Travaux : ${works}`;
    nodes.worksButton.classList.toggle('filled', works > 0);
    this.drawLocks();
  }

  /** Shows which controls would refuse a tap. What is locked still hears it, and tells why; works that are off don't. */
  drawLocks(): void {
    for (const [control, gate] of this.#gates) {
      const refused = this.list.refuses(gate, this.element);
      if (control.classList.contains('disable') === refused) continue;
      if (gate === 'works') control.disabled = refused;
      else control.ariaDisabled = String(refused);
      control.classList.toggle('disable', refused);
    }
  }

  destroy(): void {
    this.attachPoint.release();
    this.#followedComments.release();
    this.#pair?.destroy();
    this.node.remove();
  }

  /** Writes what the element is. */
  protected abstract describe(): void;

  get #inspected(): Inspected {
    return this.element;
  }

  #wire(control: HTMLButtonElement, actions: Actions<E>): void {
    const action = actions[control.dataset['ovAction'] ?? ''];
    if (!action) throw new TypeError(`An item has the unknown action ${control.dataset['ovAction']}`);
    const [gate, announce] = action;
    this.#gates.push([control, gate]);
    taps.set(control, () => {
      if (this.list.refuses(gate, this.element))
        return this.list.emit('visitRoomChild-refused', this.element);
      // A second touch would take the tick back.
      ignoreDoubleTap(control);
      announce(this.list, this.element);
    });
  }

  #followComments(): void {
    this.#followedComments.release();
    for (const comment of this.#inspected.get('visitComments') ?? [])
      this.#followedComments.connect(comment, 'update', () => this.#drawComments());
    this.#drawComments();
  }

  #drawComments(): void {
    const comments = [...(this.#inspected.get('visitComments') ?? [])];
    if (comments.length === 0 && !this.#pair) return;
    (this.#pair ??= this.#addPair()).visitComments = comments;
    markObserved(this.attachPoint.commentButton, comments);
  }

  #addPair(): Comment {
    const pair = Comment.create();
    for (const event of ['onClickVisitCommentNew', 'onClickVisitCommentOld'] as const)
      this.attachPoint.connect(pair, event, () => this.list.emit(event, this.element));
    this.attachPoint.line.after(pair.domNode);
    return pair;
  }
}

/** An observation that is a photo alone has no box: the button tells of it. */
export function markObserved(button: HTMLElement, comments: readonly VisitComment[]): void {
  const written = comments.findLast((each) => each.get('type') === VisitCommentTypes.NEW);
  const filled = Boolean(written?.get('comment') || written?.get('photo'));
  button.classList.toggle('filled', filled);
  button.ariaLabel = filled ? 'Observation saisie' : 'Observation';
}
