import Block from 'core/widget/Block';
import Pictogram from 'core/widget/Pictogram';
import Comment from 'invOfFix/widget/detail/Comment';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type { Events } from 'platform/toolkit/Evented';
import type { Content } from 'platform/toolkit/markup';
import type Widget from 'platform/toolkit/Widget';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';
import css from './design/AbstractFoldingDetail.css?inline';
import template from './template/AbstractFoldingDetail.html?raw';
import fact from './template/FoldingDetailFact.html?raw';

/** An element of a home, only to be read: its name over what is known of it, which may fold, and its observations. */
export default abstract class AbstractFoldingDetail<E extends Events = object> extends AbstractWidget<E> {
  override templateString = template;
  override css = css;
  override widgets = { Block, Comment };
  m_block!: Block;
  m_comment!: Comment;
  i_facts!: HTMLElement;

  protected override _initDefault(): void {
    this.m_block.headBarClass = Block.HEADBAR_STYLE.GREY;
    this.m_comment.touchable = false;
  }

  set title(title: Content) {
    this.m_block.title = title;
  }

  set visitCommentTypes(types: unknown) {
    this.m_comment.visitCommentTypes = types;
  }

  set visitComments(comments: Iterable<VisitComment> | null | undefined) {
    this.m_comment.visitComments = comments;
  }

  /** With it, a touch on the head folds and unfolds what stands below. Folded at first. */
  set toggleMode(toggles: boolean) {
    this.setToggleMode(toggles);
  }

  setToggleMode(toggles: boolean, open = false): void {
    this.m_block.toggle = toggles;
    if (open) this.show();
    else this.hide();
  }

  show(): void {
    this.m_block.show();
  }

  hide(): void {
    this.m_block.hide();
  }

  /** In brackets beside the title. */
  protected set addon(text: string) {
    this.m_block.setAddon(text && `(${text})`);
  }

  protected addPicture<W extends Widget>(picture: W): W {
    return this.place(picture, this.m_block.containerNode, this.i_facts);
  }

  /** A drawing that is only to be seen. */
  protected addPictogram(): Pictogram {
    const pictogram = this.addPicture(Pictogram.create({ disableClick: true }));
    pictogram.domNode.ariaHidden = 'true';
    return pictogram;
  }

  /** Adds a line to what is known; gives the place of its value. */
  protected addFact(name: string): HTMLElement {
    const { node, attachPoint } = this.clonePrototype<{ name: HTMLElement; value: HTMLElement }>(fact);
    attachPoint.name.textContent = name;
    this.i_facts.append(node);
    return attachPoint.value;
  }

  protected showDay(node: HTMLElement, day: string | null): void {
    void this.helper('date', (write) => (node.textContent = write(day, 'dd/MM/yyyy')));
  }
}
