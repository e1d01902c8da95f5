/*
 * Gives the components of a room as records, with their catalogue entry and general states, either
 * one in detail or all those of a trade. The store supplies the rows, `visit-info-service` links
 * them in place, and `#describe` reads the links afterwards.
 */
import { required } from 'orvane/db/MissingRowError';
import type { Services } from 'orvane/manager/ServiceManager';
import type GeneralState from 'core/entity/GeneralState';
import type Localization from 'core/entity/Localization';
import type Component from 'estate/model/entity/Component';
import INFO from 'visit/base/const/INFO';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';

type Needs = Pick<Services, 'visitRoomComponent-store' | 'visit-info-service'>;

export interface ComponentRecord {
  visitComponent: VisitRoomComponent;
  component: Component | null;
  generalState: GeneralState | null;
  prevGeneralState: GeneralState | null;
}

export interface FullComponentRecord extends ComponentRecord {
  localization: Localization | null;
  visitRoomComponentComments: VisitComment[];
}

/** The same as `visitRoom-service` for components. */
export default class VisitComponentService {
  readonly #services: Needs;

  constructor(services: Needs) {
    this.#services = services;
  }

  async getVisitComponent(id: number): Promise<FullComponentRecord> {
    const row = required(await this.#services['visitRoomComponent-store'].get({ id }), 'Composant');
    // The order matters: the spread awaits `#describe`, and only then are the two properties below
    // evaluated. Placed above it, they would be read from a row whose links are not loaded yet.
    return {
      ...(await this.#describe(row, INFO.COMMENT)),
      localization: row.get('localization'),
      visitRoomComponentComments: [...(row.get('visitComments') ?? [])],
    };
  }

  /** Those of the trade and of its sub-trades; null when there is none. */
  async listVisitComponentsByBT(
    idVisitRoom: number,
    idBuildingTrade: number | null,
  ): Promise<ComponentRecord[] | null> {
    const store = this.#services['visitRoomComponent-store'];
    const records: ComponentRecord[] = [];
    // One row after another, in the order of the store. No comments are asked for, since this
    // record has no place for them.
    for (const row of await store.getVisitRoomComponents(idVisitRoom, idBuildingTrade))
      records.push(await this.#describe(row, INFO.NONE));
    return records.length ? records : null;
  }

  /**
   * A component without a catalogue entry keeps its record, with `component` null; the trades'
   * counterpart gives null for the whole record.
   */
  async #describe(row: VisitRoomComponent, flags: number): Promise<ComponentRecord> {
    await this.#services['visit-info-service'].getVisitRoomComponentInfo(row, flags);
    return {
      visitComponent: row,
      component: row.get('component'),
      generalState: row.get('generalState'),
      prevGeneralState: row.get('prevGeneralState'),
    };
  }
}
