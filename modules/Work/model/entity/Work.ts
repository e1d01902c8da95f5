import { entity, idOf, link, number, text } from 'orvane/db/entity';
import type Identity from 'core/entity/Identity';
import type Estate from 'estate/model/entity/Estate';

/** Works that the office has ordered from a supplier. What an inspector records is a `VisitWork`. */
export default class Work extends entity({
  id: number,
  type: text,
  number: text,
  reference: text,
  idSupplier: idOf('supplier'),
  idEstate: idOf('estate'),
  supplier: link<Identity>(),
  estate: link<Estate>(),
}) {}
