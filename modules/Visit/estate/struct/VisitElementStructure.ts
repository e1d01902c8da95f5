/*
 * Sorts the path that leads to a census element into one text per level, ready to be shown as
 * columns or lines. The constructor does all the work: it walks the path once, and each step fills
 * the field of its level. Levels that the path lacks keep the shared empty markup, so a reader
 * needs no null check.
 */
import { markup, type Markup } from 'platform/toolkit/markup';
import formatAddress from 'core/tool/formatAddress';
import ESTATE_TYPE from 'estate/const/ESTATE_TYPE';
import Estate from 'estate/model/entity/Estate';
import Room from 'estate/model/entity/Room';
import { floorOf } from 'estate/tools/floor';
import { placeOf, type Placed } from 'visit/estate/census/place';

const NOTHING = markup``;

/** The place of an element of a census, a text for each level; a level that it doesn't have is empty. */
export default class VisitElementStructure {
  company = NOTHING;
  program = NOTHING;
  slice = NOTHING;
  building = NOTHING;
  address = NOTHING;
  floor = NOTHING;
  module = NOTHING;
  commonArea = NOTHING;
  room = NOTHING;
  component = NOTHING;

  constructor(element: Placed) {
    const path = placeOf(element);
    // Looked up over the whole path before the walk, because it decides where a room goes: with a
    // MODULE on the path a room fills the room field, without one it fills commonArea.
    const isInHouse = path.some((each) => each instanceof Estate && each.get('type') === ESTATE_TYPE.MODULE);
    for (const each of path) {
      if (each instanceof Estate) this.#addEstate(each);
      else if (!(each instanceof Room)) this.component = coded(each.get('code'), each.get('label'));
      else this[isInHouse ? 'room' : 'commonArea'] = coded(each.get('code'), each.get('label'));
    }
  }

  /**
   * An estate of a type without a case here changes no field. If two estates of one type were on
   * the path, the later would replace the earlier.
   */
  #addEstate(estate: Estate): void {
    const code = estate.get('code');
    const name = coded(code, estate.get('libelle'));
    switch (estate.get('type')) {
      case ESTATE_TYPE.COMPANY:
        this.company = name;
        break;
      case ESTATE_TYPE.PROGRAM:
        this.program = name;
        break;
      case ESTATE_TYPE.SLICE:
        this.slice = name;
        break;
      case ESTATE_TYPE.BUILDING:
        this.building = name;
        break;
      case ESTATE_TYPE.ADDRESS:
        this.address = markup`${formatAddress(estate.get('address'))}`;
        break;
      case ESTATE_TYPE.FLOOR:
        // The floor is worked out from the code alone; the label is not used, nor is it for a
        // module.
        this.floor = markup`${floorOf(code)}`;
        break;
      case ESTATE_TYPE.MODULE:
        this.module = markup`${code}`;
    }
  }
}

function coded(code: string | null, label: string | null): Markup {
  return markup`<span class="ov-code">${code}</span> ${label}`;
}
