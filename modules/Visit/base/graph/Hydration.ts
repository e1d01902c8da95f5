/*
 * Relinks single rows to the objects that the graph holds, after their ids may have changed. The
 * method for each kind of row passes its pairs of id and link to one shared helper, which looks
 * the id up in the table that belongs to it. Works and comments are also hung on the elements that
 * hold them. Nothing is read from the database here, so the tables concerned must be loaded first.
 */
import type AbstractEntity from 'orvane/db/AbstractEntity';
import type { Id } from 'orvane/db/Index';
import { CHILD_LEVELS, LEVELS, type Inspected, type Level } from 'visit/estate/elements';
import VisitRoom from 'visit/estate/entity/VisitRoom';
import VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import type VisitRoomMeter from 'visit/estate/entity/VisitRoomMeter';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';
import VisitIF from 'visit/invOfFix/entity/VisitIF';
import VisitKey from 'visit/invOfFix/entity/VisitKey';
import VisitMeter from 'visit/invOfFix/entity/VisitMeter';
import VisitWork from 'visit/work/entity/VisitWork';
import { isEqual } from './Elements';
import type Graph from './Graph';
import { listOf } from './lists';

/** Brings the links of a row in line with its ids, from what is loaded, and gives it the lists that it lacks. */
export default class Hydration {
  readonly #graph: Graph;

  constructor(graph: Graph) {
    // Only the reference is kept, because Graph creates this object in a field initializer, when
    // its own constructor has not yet assigned catalogue, prices or meters. Reading those here
    // would give undefined.
    this.#graph = graph;
  }

  /** Those whose links an inspector can change; any other is left as it is. */
  any(row: AbstractEntity): void {
    if (row instanceof VisitRoom) this.room(row);
    else if (row instanceof VisitRoomBuildingTrade) this.trade(row);
    else if (row instanceof VisitRoomComponent) this.component(row);
    else if (row instanceof VisitWork) this.work(row);
    else if (row instanceof VisitKey) this.key(row);
    else if (row instanceof VisitMeter) this.reading(row);
    else if (row instanceof VisitIF) this.record(row);
  }

  room(room: VisitRoom): VisitRoom {
    this.#inspected(room);
    listOf(room, 'visitRoomMeters');
    listOf(room, 'visitRoomBuildingTrades');
    return follow(room, 'idRoom', 'room', this.#graph.catalogue.roomsOfVisits);
  }

  roomMeter(measure: VisitRoomMeter): VisitRoomMeter {
    follow(measure, 'idLocalization', 'localization', this.#graph.catalogue.localizations);
    return follow(measure, 'idMeasurementUnit', 'measurementUnit', this.#graph.catalogue.units);
  }

  trade(trade: VisitRoomBuildingTrade): VisitRoomBuildingTrade {
    this.#inspected(trade);
    listOf(trade, 'visitRoomComponents');
    return follow(trade, 'idBuildingTrade', 'buildingTrade', this.#graph.catalogue.tradesOfVisits);
  }

  component(component: VisitRoomComponent): VisitRoomComponent {
    this.#inspected(component);
    follow(component, 'idLocalization', 'localization', this.#graph.catalogue.localizations);
    return follow(component, 'idComponent', 'component', this.#graph.catalogue.componentsOfVisits);
  }

  work(work: VisitWork): VisitWork {
    this.#hang(work, CHILD_LEVELS);
    return follow(work, 'idPriceScheduleLine', 'priceScheduleLine', this.#graph.prices.lines);
  }

  comment(comment: VisitComment): VisitComment {
    this.#hang(comment, Object.values(LEVELS));
    return comment;
  }

  key(key: VisitKey): VisitKey {
    return follow(key, 'idKey', 'key', this.#graph.catalogue.keysOfVisits);
  }

  /**
   * The default is evaluated at each call, so it follows the graph when forgetMeters replaces its
   * meters. A caller that has loaded a particular set can pass it, and both lookups then stay
   * within that set.
   */
  reading(reading: VisitMeter, meters = this.#graph.meters): VisitMeter {
    follow(reading, 'idMeter', 'meter', meters.devices);
    return follow(reading, 'idMeterType', 'meterType', meters.types);
  }

  record(record: VisitIF): VisitIF {
    const { leavingReasons } = this.#graph.catalogue;
    const known = leavingReasons.get(record.get('idLeavingReason'));
    // A known reason is set even where the link already agrees with the id, so that the record
    // holds the catalogue's object. An unknown one goes through follow, which keeps a link that
    // still agrees with its id.
    return known
      ? record.set('leavingReason', known)
      : follow(record, 'idLeavingReason', 'leavingReason', leavingReasons);
  }

  #inspected(element: Inspected): void {
    follow(element, 'idGeneralState', 'generalState', this.#graph.catalogue.generalStates);
    follow(element, 'idPrevGeneralState', 'prevGeneralState', this.#graph.catalogue.generalStates);
    listOf(element, 'visitWorks');
    listOf(element, 'visitComments');
  }

  #hang(detail: AbstractEntity, levels: readonly Level[]): void {
    // The holder is looked up anew for each level, so a detail that has moved to another element
    // changes its links accordingly.
    for (const level of levels)
      detail.attach<string>(level.link, this.#graph.elements.holderOf(detail, level));
  }
}

/** Where a link and its id disagree, the id decides. */
function follow<E extends AbstractEntity>(
  row: E,
  id: keyof E['schema'] & string,
  link: keyof E['schema'] & string,
  rows: { get(id: Id): AbstractEntity | undefined },
): E {
  const entity: AbstractEntity = row;
  const wanted = entity.get<string>(id) as Id;
  // A link that agrees is left untouched, even if the table holds another object for that id. With
  // id 7 and a link to row 4, row 7 is looked up and attached; if it isn't loaded, undefined is
  // attached in place of row 4.
  if (!isEqual(wanted, entity.get<string>(link) as AbstractEntity | null))
    entity.attach<string>(link, rows.get(wanted));
  return row;
}
