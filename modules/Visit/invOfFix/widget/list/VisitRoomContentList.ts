import buttonCss from 'core/widget/design/Button.css?inline';
import Drawing from 'core/widget/list/Drawing';
import wearCss from 'invOfFix/widget/button/design/WearButton.css?inline';
import commentCss from 'invOfFix/widget/detail/design/Comment.css?inline';
import lineCss from 'invOfFix/widget/list/design/elementLine.css?inline';
import AbstractWidget from 'read-only/AbstractWidget';
import { levelOf, roomOf, type VisitChildElement } from 'visit/estate/elements';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import { isLocked } from 'visit/view/helper/VisitReadOnlyHelper';
import type { ContentEvents, Gate, RoomChild } from './content/actions';
import { answerTap, type ContentList } from './content/ElementItem';
import Items from './content/Items';
import TradeItem from './content/TradeItem';
import css from './design/VisitRoomContentList.css?inline';
import template from './template/VisitRoomContentList.html?raw';

/** An upright tablet shows no more below what the room itself has to tell. */
const IN_SIGHT = 8;

/**
 * The building trades of a room with their components. It follows the graph by itself, draws again only the item that
 * changed, and saves nothing: each tap becomes an event.
 *
 * A closed visit locks everything but the works and the reading of observations. In consultation mode, a finished
 * element also locks itself and all below it, but for its own tick and for observations.
 */
export default class VisitRoomContentList extends AbstractWidget<ContentEvents> implements ContentList {
  override templateString = template;
  /** The sheets of what the items are made of stay in the page while rooms come and go. */
  override css = [buttonCss, wearCss, commentCss, lineCss, css];
  /** The company's consultation mode. */
  readOnlyMode: boolean | null = null;
  /** Counts from the next drawing of an item. */
  componentLocalizationShowed = false;
  /** Held for the screen. */
  visitCommentPopup: unknown;
  /** Of the room that is shown. */
  drawing = new Drawing(IN_SIGHT);
  #room: VisitRoom | undefined;
  #trades: Items<VisitRoomBuildingTrade> | undefined;
  #isWorksButtonDisabled = false;

  protected override init(): void {
    this.connect(this.domNode, 'click', ({ target }) => answerTap(target as Element));
  }

  get visitRoom(): VisitRoom | undefined {
    return this.#room;
  }

  set visitRoom(room: VisitRoom) {
    this.clear();
    if (this.destroyed) return;
    this.#room = room;
    this.drawing = new Drawing(IN_SIGHT);
    this.#trades = new Items(room.get('visitRoomBuildingTrades'), this.drawing, (trade, next) => {
      const item = new TradeItem(this, trade).start();
      this.containerNode.insertBefore(item.node, next);
      return item;
    });
    this.drawing.pause();
  }

  set worksButtonEnabled(enabled: boolean) {
    this.#isWorksButtonDisabled = !enabled;
    this.#trades?.drawLocks();
  }

  /** Gives the lines that are out of sight their true height, so that a scroll position means what it once meant. */
  layOutWhole(): void {
    this.drawing.finish();
    this.domNode.classList.add('whole');
  }

  /** Scrolls to the line of what has just been added, which may stand far below the button that was touched. */
  reveal(element: RoomChild): void {
    this.layOutWhole();
    const line = this.domNode.querySelector(`[data-ov-${levelOf(element).id}="${element.get('id')}"]`);
    line?.scrollIntoView({ block: 'nearest' });
  }

  /** Lets go of the room and of all that it holds. */
  clear(): void {
    this.drawing.cancel();
    this.#trades?.destroy();
    this.#room = this.#trades = undefined;
    this.domNode.classList.remove('whole');
  }

  /** Decides both the look of a control and, at the tap, whether it answers. */
  refuses(gate: Gate, element: RoomChild): boolean {
    switch (gate) {
      case 'element':
        return this.isBuildingTradeOrComponentReadOnly(element);
      case 'ancestor':
        return this.isParentOfBuildingTradeOrComponentReadOnly(element);
      case 'visit':
        return isLocked(element, false);
      case 'works':
        return this.#isWorksButtonDisabled;
    }
  }

  isBuildingTradeOrComponentReadOnly(element: RoomChild): boolean {
    return this.isVisitRoomReadOnly(element) || this.#isLockedFromAbove();
  }

  isParentOfBuildingTradeOrComponentReadOnly(element: RoomChild): boolean {
    const trade = element instanceof VisitRoomComponent ? element.get('visitRoomBuildingTrade') : null;
    const parent = trade ?? roomOf(element);
    return (parent !== null && this.isVisitRoomReadOnly(parent)) || this.#isLockedFromAbove();
  }

  /** Of a room, or of what it holds. */
  isVisitRoomReadOnly(element: VisitChildElement): boolean {
    return isLocked(element, Boolean(this.readOnlyMode));
  }

  override uninitialize(): void {
    this.clear();
    super.uninitialize();
  }

  protected override readOnly(): void {
    this.#trades?.drawLocks();
  }

  #isLockedFromAbove(): boolean {
    return Boolean(this.readOnlyMode && (this.getReadOnly() || this.isParentReadOnly()));
  }
}
