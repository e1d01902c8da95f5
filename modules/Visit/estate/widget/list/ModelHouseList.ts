/*
 * Offers houses as rows, each with the path of estate nodes above it, and emits the whole current
 * selection after a touch, not just the house touched. The base class draws a row by calling the
 * functions in columns, which read a floor suffix that init asks a view helper for. Rows may be
 * drawn before that suffix arrives, so its arrival draws them again.
 */
import { markup, type Markup } from 'platform/toolkit/markup';
import type { ViewHelpers } from 'orvane/mvc/AbstractHelper';
import ESTATE_TYPE from 'estate/const/ESTATE_TYPE';
import type List from 'observer/List';
import { nodesAbove } from 'visit/estate/census/walk';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import { floorNumber } from 'visit/estate/helper/FloorAttrHelper';
import { coded, streetOf, townOf } from '../survey';
import AbstractRowList, { type Selection } from './AbstractRowList';

interface ModelHouseListEvents {
  'visit-estate-house-selected': [selection: Selection<VisitEstate>];
}

/** Houses to choose from, each with its way through the estate. */
export default class ModelHouseList extends AbstractRowList<VisitEstate, ModelHouseListEvents> {
  /**
   * Without 'single', a touch toggles one row and leaves the others, so several houses can be
   * selected.
   */
  protected override readonly looks = ['stacked', 'introduced'] as const;
  protected override readonly none = 'Aucun logement';
  protected override readonly columns = {
    Situation: (house: VisitEstate) => this.#wayTo(house),
    Logement: (house: VisitEstate) => house.get('estate.libelle'),
    Type: (house: VisitEstate) => {
      const type = house.get('estate')?.houseDetail?.get('houseType');
      return type && coded(type.get('code'), type.get('label'));
    },
  };
  #suffixOf: ViewHelpers['visit/estate/floor-attr'] | undefined;

  protected override init(): void {
    super.init();
    void this.helper('visit/estate/floor-attr', (suffixOf) => {
      // Does nothing while no list is shown; rows drawn later find the suffix in place.
      this.#suffixOf = suffixOf;
      this.refresh();
    });
  }

  set modelHouseList(houses: List<VisitEstate> | readonly VisitEstate[]) {
    this.show(houses);
  }

  protected override selected(): void {
    this.emit('visit-estate-house-selected', this.selection);
  }

  #wayTo(house: VisitEstate): Markup {
    const steps = nodesAbove(house).toReversed();
    // The separator goes before each step but the first, so three nodes give A > B > C.
    return markup`${steps.flatMap((node, depth) => [depth > 0 ? ' > ' : '', this.#nameOf(node)])}`;
  }

  #nameOf(node: VisitEstate): Markup {
    const estate = node.get('estate');
    const address = estate?.get('address');
    if (estate?.get('type') === ESTATE_TYPE.FLOOR)
      return markup`${floorNumber(node)}<sup>${this.#suffixOf?.(node)}</sup>`;
    // An address node without an address falls through to its code and libelle.
    if (estate?.get('type') === ESTATE_TYPE.ADDRESS && address)
      return markup`${streetOf(address)} ${townOf(address)}`;
    return coded(estate?.get('code'), estate?.get('libelle'));
  }
}
