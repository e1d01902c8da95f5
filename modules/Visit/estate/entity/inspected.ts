import { flag, idOf, link, number, text } from 'orvane/db/entity';
import type List from 'observer/List';
import type GeneralState from 'core/entity/GeneralState';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';
import type VisitWork from 'visit/work/entity/VisitWork';

/** What rooms, building trades and components have in common: an inspector judges them. */
export const inspected = {
  id: number,
  idGeneralState: idOf('generalState'),
  /** The state that the visit before has found. */
  idPrevGeneralState: idOf('prevGeneralState'),
  finished: flag,
  reference: text,
  generalState: link<GeneralState>(),
  prevGeneralState: link<GeneralState>(),
  visitComments: link<List<VisitComment>>(),
  visitWorks: link<List<VisitWork>>(),
};
