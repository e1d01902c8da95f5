import { entity, link, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';
import type VisitIFType from 'visit/invOfFix/entity/VisitIFType';

/** Ties a print configuration to one type of condition report. */
export default class PrintNature extends entity(
  {
    id: number,
    code: text,
    label: text,
    idVisitIfType: number,
    reference: text,
    visitIFType: link<VisitIFType>(),
  },
  ObservableEntity,
) {}
