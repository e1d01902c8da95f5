import ScrollableView from 'core/widget/ScrollableView';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type WorkCreationDetailItem from './WorkCreationDetailItem';

/** The works entered so far, of which one card at a time is unfolded. */
export default class WorkCreationList extends AbstractWidget {
  override templateString =
    '<div class="WorkCreationList"><div class="ov-column" data-ov-type="ScrollableView" data-ov-attach="m_scrollableView"></div></div>';
  override widgets = { ScrollableView };
  m_scrollableView!: ScrollableView;
  readonly t_items: WorkCreationDetailItem[] = [];

  protected override _initDefault(): void {
    this.m_scrollableView.height = 'min(500px, 80dvh)';
  }

  get display(): boolean {
    return this.visible;
  }

  set display(display: boolean) {
    if (typeof display === 'boolean') this.visible = display;
  }

  addWork(card: WorkCreationDetailItem): void {
    this.t_items.push(this.m_scrollableView.addChild(card));
    // A touch that has just folded the card leaves it so.
    this.connect(card.domNode, 'click', () => card.visible && this.displayWork(card));
    this.displayWork(card);
  }

  /** Folds all the others. */
  displayWork(card: WorkCreationDetailItem): void {
    for (const each of this.t_items) each.visible = each === card;
  }

  /** One that is not in the list stays as it is. */
  deleteWork(card: WorkCreationDetailItem): void {
    const position = this.t_items.indexOf(card);
    if (position >= 0) this.t_items.splice(position, 1)[0]?.destroy();
  }

  clear(): void {
    for (const card of this.t_items.splice(0)) card.destroy();
  }
}
