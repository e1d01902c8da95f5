import { markup, type Content, type Markup } from 'platform/toolkit/markup';
import AbstractHelper from 'orvane/mvc/AbstractHelper';
import extractEstateElementLabel from 'estate/tools/extractEstateElementLabel';
import { placeOf, type Placed } from 'visit/estate/census/place';

/** Where an element of a census stands: "Prg. SA > Tr. 1 > … > Pie. CUI", or in full on lines of their own. */
export default class VisitElementLocalizationHelper extends AbstractHelper {
  override process(element: Placed, separator = '>', long = false): Markup {
    const between: Content = long ? markup`<br />` : ` ${separator} `;
    return placeOf(element)
      .map((each) => extractEstateElementLabel(each, long))
      .reduce((path, label) => markup`${path}${between}${label}`);
  }
}
