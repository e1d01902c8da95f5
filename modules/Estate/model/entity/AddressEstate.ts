import { entity, link, number, text } from 'orvane/db/entity';
import type Identity from 'core/entity/Identity';

/** The entrance of a building; it has the id of its node in the estate tree. */
export default class AddressEstate extends entity({
  id: number,
  digicode: text,
  idCaretaker: number,
  caretaker: link<Identity>(),
}) {}
