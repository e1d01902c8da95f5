/*
 * Draws one row of a building: the floor number with its suffix and the number of houses. A row is
 * either filled through setVisitFloorItem or created as empty, to take up height.
 */
import { markup, setContent } from 'platform/toolkit/markup';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import { floorNumber, floorSuffix } from 'visit/estate/helper/FloorAttrHelper';
import { counted, plural } from '../survey';
import template from './template/VisitFloor.html?raw';

/** A floor of the building that `VisitAddressPanel` draws. */
export default class VisitFloor extends AbstractWidget {
  override templateString = template;
  declare domNode: HTMLButtonElement;
  i_floor!: HTMLElement;
  i_houses!: HTMLElement;

  setVisitFloorItem(floor: VisitEstate): void {
    this.floor = floorNumber(floor);
    void this.helper('countHouses', (count) => {
      const { nbHouses } = count(floor);
      setContent(this.i_houses, counted(nbHouses, plural(nbHouses, 'logement')));
    });
  }

  /**
   * The suffix depends on the number: 2 gives "2ème", 1 gives "1er" and 0 gives "0rdc".
   */
  set floor(number: number) {
    setContent(this.i_floor, markup`${number}<sup>${floorSuffix(number)}</sup>`);
  }

  /** Only makes the building as high as it is drawn. */
  set empty(empty: boolean) {
    this.domNode.classList.toggle('empty', empty);
    // A disabled button gets no clicks from the user, so an empty row can't be chosen; it is
    // hidden from assistive technology as well.
    this.domNode.disabled = empty;
    this.domNode.ariaHidden = String(empty);
  }

  setSelected(selected: boolean): void {
    this.domNode.ariaPressed = String(selected);
  }
}
