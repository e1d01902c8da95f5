import { Connected } from 'platform/toolkit/Connected';
import AbstractWidget from 'read-only/AbstractWidget';
import {
  CHILD_LEVELS,
  childrenOf,
  levelOf,
  type Inspected,
  type VisitChildElement,
  type VisitElement,
} from 'visit/estate/elements';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import VisitComment from 'visit/invOfFix/entity/VisitComment';
import CommentBlock, { hasObservations } from './CommentBlock';

interface VisitCommentListEvents {
  onOldVisitCommentClick: [element: VisitChildElement];
  onNewVisitCommentClick: [element: VisitChildElement];
  /** A room has been folded or unfolded by its title. */
  onTitleBlockClick: [];
}

interface TreeNode {
  readonly visitElement: VisitChildElement;
  readonly parent: TreeNode | undefined;
  /** Only as long as there is something to read in it. */
  block?: CommentBlock | undefined;
}

/**
 * All observations on the rooms, building trades and components of a home, room by room. It follows them as they are
 * written, changed and deleted, and changes nothing itself.
 */
export default class VisitCommentList extends AbstractWidget<VisitCommentListEvents> {
  override templateString = '<div class="VisitCommentList ov-column"></div>';
  /** Kept for the screen. */
  visitCommentPopup: unknown;
  readonly #nodes = new Map<string, TreeNode>();
  readonly #following = new Connected();

  /** Every room starts folded. */
  set visitEstate(home: VisitEstate | null | undefined) {
    this.clear();
    if (home) this.#addChildren(home);
  }

  /** Whether every room is folded. */
  get wrap(): boolean {
    return [...this.#nodes.values()].every(({ parent, block }) => parent ?? block?.folded ?? true);
  }

  set wrap(folded: boolean) {
    for (const { parent, block } of this.#nodes.values()) if (block && !parent) block.folded = folded;
  }

  /** Folds or unfolds the one room that holds an element or an observation. */
  wrapRoomOf(folded: boolean, held: VisitChildElement | VisitComment): void {
    const room = wayUp(this.#nodes.get(keyOf(held))).at(-1)?.block;
    if (room) room.folded = folded;
  }

  /** Brings the observations of an element into sight, if its room is unfolded. */
  reveal(held: VisitChildElement | VisitComment): void {
    this.#nodes.get(keyOf(held))?.block?.m_comment.domNode.scrollIntoView({ block: 'nearest' });
  }

  /** Its block comes after those that its parent has already. */
  addVisitElement(visitElement: VisitChildElement, parent?: VisitChildElement): void {
    const node: TreeNode = { visitElement, parent: parent && this.#nodes.get(keyOf(parent)) };
    this.#nodes.set(keyOf(visitElement), node);
    this.#follow(node);
    this.#draw(node);
  }

  clear(): void {
    this.#following.release();
    for (const { block } of this.#nodes.values()) block?.destroy();
    this.#nodes.clear();
  }

  override uninitialize(): void {
    this.clear();
    super.uninitialize();
  }

  #addChildren(element: VisitElement, parent?: VisitChildElement): void {
    for (const child of childrenOf(element)) {
      this.addVisitElement(child, parent);
      this.#addChildren(child, child);
    }
  }

  #follow(node: TreeNode): void {
    const element: Inspected = node.visitElement;
    const comments = element.get('visitComments');
    if (!comments) return;
    const redraw = () =>
      wayUp(node)
        .toReversed()
        .forEach((each) => this.#draw(each));
    const follow = (comment: VisitComment) => this.#following.connect(comment, 'update', redraw);
    for (const comment of comments) follow(comment);
    this.#following.connect(comments, 'insert', (comment) => {
      follow(comment);
      redraw();
    });
    this.#following.connect(comments, 'delete', redraw);
  }

  /** The parent is drawn first. */
  #draw(node: TreeNode): void {
    if (hasObservations(node.visitElement)) (node.block ??= this.#addBlock(node)).fill();
    else {
      node.block?.destroy();
      node.block = undefined;
    }
  }

  #addBlock({ visitElement, parent }: TreeNode): CommentBlock {
    const block = CommentBlock.create({ visitElement });
    block.connect(block.m_comment, 'onClickVisitCommentOld', () =>
      this.emit('onOldVisitCommentClick', visitElement),
    );
    block.connect(block.m_comment, 'onClickVisitCommentNew', () =>
      this.emit('onNewVisitCommentClick', visitElement),
    );
    block.connect(block, 'titleClick', () => {
      block.folded = !block.folded;
      this.emit('onTitleBlockClick');
    });
    return this.place(block, parent?.block?.containerNode);
  }
}

/** The node, and those above it up to the room's. */
function wayUp(node: TreeNode | undefined): TreeNode[] {
  return node ? [node, ...wayUp(node.parent)] : [];
}

/** An observation has the key of its element. */
function keyOf(held: VisitChildElement | VisitComment): string {
  if (held instanceof VisitComment) {
    const level = CHILD_LEVELS.find(({ id }) => held.get(id));
    return level ? `${level.link}${held.get(level.id)}` : '';
  }
  const element: Inspected = held;
  return `${levelOf(held).link}${element.get('id')}`;
}
