import { entity, link, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';
import type Fichier from 'core/entity/Fichier';
import type Article from 'work/model/entity/Article';
import type Component from './Component';

/** Trades have two levels: a main trade has no parent, a sub-trade's parent is a main trade. */
export default class BuildingTrade extends entity(
  {
    id: number,
    idBuildingTradeParent: number,
    idPictogram: number,
    code: text,
    label: text,
    reference: text,
    pictogram: link<Fichier>(),
    buildingTradeParent: link<BuildingTrade>(),
    articles: link<Article[]>(),
    components: link<Component[]>(),
  },
  ObservableEntity,
) {
  /** The trade under which this one is shown: its parent where that is linked, else itself. */
  get main(): BuildingTrade {
    return this.get('buildingTradeParent') ?? this;
  }
}
