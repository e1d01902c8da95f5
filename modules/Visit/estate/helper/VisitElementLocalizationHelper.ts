import { markup, type Content, type Markup } from 'platform/toolkit/markup';
import AbstractHelper from 'orvane/mvc/AbstractHelper';
import extractEstateElementLabel from 'estate/tools/extractEstateElementLabel';
import { placeOf, type Placed } from 'visit/estate/census/place';

/** Where an element of a census stands: "Prg. SA > Tr. 1 > … > Pie. CUI", or in full on lines of their own. */
export default class VisitElementLocalizationHelper extends AbstractHelper {
  override process(element: Placed, separator = '>', long = false): Markup {
    const between: Content = long ? markup`<br />` : ` ${separator} `;
    const labels = placeOf(element).map((each) => extractEstateElementLabel(each, long));
    return markup`${labels.map((label, depth) => markup`${depth > 0 ? between : ''}${label}`)}`;
  }
}
