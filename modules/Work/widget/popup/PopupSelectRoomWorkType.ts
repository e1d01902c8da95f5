import type List from 'core/widget/List';
import type Pictogram from 'core/widget/Pictogram';
import Slot from 'core/widget/popup/Slot';
import AbstractWorkTypePopup, { empty, tileOf, type TypeEntry } from './AbstractWorkTypePopup';
import template from './template/PopupSelectRoomWorkType.html?raw';

type Trades<V> = readonly TypeEntry<readonly TypeEntry<V>[]>[];

interface RoomWorkTypeEvents {
  /** The host answers with other `setData`. */
  search: [keywords: string];
}

/** The choice of a building trade, then of one of its types of work. */
export default class PopupSelectRoomWorkType<V = unknown> extends AbstractWorkTypePopup<RoomWorkTypeEvents> {
  override templateString = template;
  m_buildingTrades!: List<Pictogram<readonly TypeEntry<V>[]>>;
  m_articles!: List<Pictogram<V>>;

  /** Of tiles that have none of their own. */
  color: string | null | undefined;
  #choice: Slot<V> | undefined;

  protected override init(): void {
    super.init();
    this.connect(this.m_buildingTrades, 'onClickItem', ({ data }) => this.#showArticles(data ?? []));
    this.connect(this.m_articles, 'onClickItem', ({ data }) => {
      this.hide();
      this.#choice?.resolve(data as V);
    });
  }

  /** Resolves with the chosen type. A popup that is closed leaves its promise open. */
  show(): Promise<V> {
    this.keywords = '';
    this.m_articles.reset();
    this.m_popup.show();
    this.#choice = new Slot();
    return this.#choice.promise;
  }

  /** The first trade is chosen. */
  setData(trades: Trades<V> | Readonly<Record<string, Trades<V>[number]>>, color?: string | null): void {
    this.color = color;
    this.clearLists();
    for (const trade of Object.values(trades))
      this.m_buildingTrades.addItem(tileOf(trade, trade.value, color));
    this.m_buildingTrades.selectFirstItem();
  }

  clearLists(): void {
    this.clearBuildingTradePictogramList();
    this.clearArticlePictogramList();
  }

  clearBuildingTradePictogramList(): void {
    empty(this.m_buildingTrades);
  }

  clearArticlePictogramList(): void {
    empty(this.m_articles);
  }

  protected search(keywords: string): void {
    this.emit('search', keywords);
  }

  #showArticles(articles: readonly TypeEntry<V>[]): void {
    this.clearArticlePictogramList();
    for (const article of articles) this.m_articles.addItem(tileOf(article, article.value, this.color));
    // A turned phone has room for one row.
    this.m_articles.domNode.scrollIntoView({ block: 'nearest' });
  }
}
