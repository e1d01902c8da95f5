/*
 * Puts the building trades of a room together with their catalogue entry, pictogram and general
 * states, as plain records. A row comes from its store, `visit-info-service` fills in its links as
 * the flags ask, and `#describe` reads the record off those links. A separate listing offers the
 * catalogue trades that the room does not have yet.
 */
import { required } from 'orvane/db/MissingRowError';
import type { Services } from 'orvane/manager/ServiceManager';
import type Fichier from 'core/entity/Fichier';
import type GeneralState from 'core/entity/GeneralState';
import type BuildingTrade from 'estate/model/entity/BuildingTrade';
import INFO from 'visit/base/const/INFO';
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';

type Needs = Pick<Services, 'visitRoomBuildingTrade-store' | 'buildingTrade-store' | 'visit-info-service'>;

export interface TradeRecord {
  visitBuildingTrade: VisitRoomBuildingTrade;
  buildingTrade: BuildingTrade;
  pictogram: Fichier | null;
  generalState: GeneralState | null;
  prevGeneralState: GeneralState | null;
}

export interface FullTradeRecord extends TradeRecord {
  visitRoomBuildingTradeComments: VisitComment[];
}

/** The same as `visitRoom-service` for the building trades of a room. */
export default class VisitBuildingTradeService {
  readonly #services: Needs;

  constructor(services: Needs) {
    this.#services = services;
  }

  async getVisitBuildingTrade(id: number): Promise<FullTradeRecord> {
    const row = required(
      await this.#services['visitRoomBuildingTrade-store'].get({ id }),
      'Corps d’état d’une pièce',
    );
    // A null from `#describe` ends in `required` like an unknown id, so callers need not expect
    // null here as they do from the lists.
    const record = required(await this.#describe(row, INFO.PICTOGRAM | INFO.COMMENT), 'Corps d’état');
    return { ...record, visitRoomBuildingTradeComments: [...(row.get('visitComments') ?? [])] };
  }

  /** Main trades only; null for a room without any trade. */
  async listVisitBtByVisitRoom(idVisitRoom: number): Promise<TradeRecord[] | null> {
    const rows = await this.#services['visitRoomBuildingTrade-store'].list({ idVisitRoom });
    const records: TradeRecord[] = [];
    for (const row of rows) {
      const record = await this.#describe(row, INFO.PICTOGRAM);
      if (record && !record.buildingTrade.get('idBuildingTradeParent')) records.push(record);
    }
    // Decided by the rows, not the records: a room that holds nothing but sub-trades gives an
    // empty array, and only one without rows gives null.
    return rows.length ? records : null;
  }

  /** The main trades that the room lacks, by their label. */
  async listAvailableBuildingTrades(
    idVisitRoom: number,
    text?: string | null,
  ): Promise<{ buildingTrade: BuildingTrade; pictogram: Fichier | null }[] | null> {
    // Not awaited, because it is no result but the condition that the query below puts on `id`.
    const taken = this.#services['visitRoomBuildingTrade-store'].notIn('idBuildingTrade', { idVisitRoom });
    const trades = await this.#services['buildingTrade-store'].list({
      id: taken,
      label: `%${text ?? ''}%`,
      idBuildingTradeParent: null,
    });
    // The pictograms are asked for all at once; `Promise.all` still returns the records in the
    // order of the query.
    const records = trades.map(async (buildingTrade) => ({
      buildingTrade,
      ...(await this.#services['visit-info-service'].getBuildingTradeInfo(buildingTrade)),
    }));
    return trades.length ? Promise.all(records) : null;
  }

  /** Null for one whose trade the catalogue has lost. */
  async #describe(row: VisitRoomBuildingTrade, flags: number): Promise<TradeRecord | null> {
    // Fills the row itself and returns nothing used here, so it must be finished before the links
    // are read below.
    await this.#services['visit-info-service'].getVisitRoomBuildingTradeInfo(row, flags);
    const buildingTrade = row.get('buildingTrade');
    return (
      buildingTrade && {
        visitBuildingTrade: row,
        buildingTrade,
        pictogram: buildingTrade.get('pictogram'),
        generalState: row.get('generalState'),
        prevGeneralState: row.get('prevGeneralState'),
      }
    );
  }
}
