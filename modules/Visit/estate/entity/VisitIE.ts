import { entity, idOf, link, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';
import type VisitIEType from './VisitIEType';

/** The header of a census, under the visit's own id. */
export default class VisitIE extends entity(
  {
    id: number,
    idVisitIEType: idOf('visitIEType'),
    number: number,
    reference: text,
    visitIEType: link<VisitIEType>(),
  },
  ObservableEntity,
) {}
