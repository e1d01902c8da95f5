import PopupSequence from 'core/widget/popup/PopupSequence';
import { pathTo, type VisitChildElement } from 'visit/estate/elements';
import VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';

/** An article that the schedule for condition reports does not price stands out. */
export const TILE_COLOR = { PLAIN: '#ffd48c', UNLINKED: '#2288CC' } as const;

/** The choice of an article, with its filters. Its steps are given by the controller. */
export default class ArticlePopup extends PopupSequence {
  /** Whether the choice for a component begins among the articles that apply to it. */
  componentArticleByDefault = false;

  protected override init(): void {
    super.init();
    this.title = 'Sélection nomenclature';
    this.addSearchBoxFilter('keywords');
    this.addStandardFilter('componentArticle', 'Associés au composant');
  }

  /** They bear the colours of the tiles, and so serve as their legend. */
  addScheduleFilters(): void {
    this.addStandardFilter('priceScheduleIF', 'Lié au Bordereau EDL', TILE_COLOR.PLAIN, [
      'noPriceScheduleIF',
    ]);
    this.addStandardFilter('noPriceScheduleIF', 'Non lié au Bordereau EDL', TILE_COLOR.UNLINKED, [
      'priceScheduleIF',
    ]);
  }

  /** For a building trade or a component, it goes on to the articles of that trade, where there are any. */
  async showFor(element: VisitChildElement): Promise<void> {
    const isComponent = element instanceof VisitRoomComponent;
    this.setFilterVisible('componentArticle', isComponent);
    await this.show(element);
    const trade = pathTo(element).find((each) => each instanceof VisitRoomBuildingTrade);
    const goOn = () => trade && this.selectPictogramByBuldingTradeId(trade.get('buildingTrade.id'));
    if (isComponent && this.componentArticleByDefault)
      this.setFilterCheckboxChecked('componentArticle', true, goOn);
    else goOn();
  }
}
