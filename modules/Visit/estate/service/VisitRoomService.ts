/*
 * Turns visited rooms into plain records, with the room's kind, pictogram and states beside the
 * entity. The info service first links these onto the entity, and the record is then read off it;
 * trades and components come from their own services and are added on request. Reads over several
 * rooms or trades run one after another, in the order of the list. Lists of rooms and trades come
 * back as null when empty, whereas the meters come back as an empty array.
 */
import { required } from 'orvane/db/MissingRowError';
import type { Services } from 'orvane/manager/ServiceManager';
import type Fichier from 'core/entity/Fichier';
import type GeneralState from 'core/entity/GeneralState';
import type MeasurementUnit from 'core/entity/MeasurementUnit';
import type Room from 'estate/model/entity/Room';
import INFO from 'visit/base/const/INFO';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitRoomMeter from 'visit/estate/entity/VisitRoomMeter';
import type { TradeRecord } from './VisitBuildingTradeService';
import type { ComponentRecord } from './VisitComponentService';

type Needs = Pick<
  Services,
  | 'visitRoom-store'
  | 'room-store'
  | 'visitBuildingTrade-service'
  | 'visitComponent-service'
  | 'visit-info-service'
>;

/** A main trade of a room with what hangs under it. */
export interface FilledTradeRecord extends TradeRecord {
  components: ComponentRecord[] | null;
}

/**
 * `buildingTrades` is also null when the trades were asked for but the room has none, so null
 * alone doesn't tell the two cases apart.
 */
export interface RoomRecord {
  visitRoom: VisitRoom;
  room: Room | null;
  pictogram: Fichier | null;
  generalState: GeneralState | null;
  prevGeneralState: GeneralState | null;
  /** Null unless they were asked for. */
  buildingTrades: FilledTradeRecord[] | null;
}

/** Reads visited rooms one by one, each as a plain record of all that is needed to show it. */
export default class VisitRoomService {
  readonly #services: Needs;

  constructor(services: Needs) {
    this.#services = services;
  }

  /**
   * Fails when no room has this number, and leaves `buildingTrades` null.
   */
  async getVisitRoom(id: number): Promise<RoomRecord> {
    return this.#describe(required(await this.#services['visitRoom-store'].get({ id }), 'Pièce'));
  }

  async listVisitRoomsByVisitEstate(idVisitEstate: number, withTrades = false): Promise<RoomRecord[] | null> {
    const records: RoomRecord[] = [];
    for (const visitRoom of await this.#services['visitRoom-store'].list({ idVisitEstate })) {
      const record = await this.#describe(visitRoom);
      if (withTrades)
        record.buildingTrades = await this.listComponentsByVisitRoom(required(visitRoom.get('id'), 'Pièce'));
      records.push(record);
    }
    return records.length ? records : null;
  }

  /** The kinds of room that the home lacks, by their label. */
  async listAvailableRooms(
    idVisitEstate: number,
    text?: string | null,
  ): Promise<{ room: Room; pictogram: Fichier | null }[] | null> {
    // The kinds already in the home are excluded by a condition on `idRoom`. Without a text the
    // pattern becomes `%%`, which filters nothing out by name.
    const taken = this.#services['visitRoom-store'].notIn('idRoom', { idVisitEstate });
    const rooms = await this.#services['room-store'].list({ id: taken, label: `%${text ?? ''}%` });
    // The pictograms are read concurrently, and one failed read fails the whole list.
    // `getRoomInfo` returns the pictogram without linking it to the room, so it is spread into the
    // record here.
    const records = rooms.map(async (room) => ({
      room,
      ...(await this.#services['visit-info-service'].getRoomInfo(room)),
    }));
    return rooms.length ? Promise.all(records) : null;
  }

  /**
   * Each trade record is copied and extended with the components found for this room and that
   * trade's kind. A trade without components is still listed.
   */
  async listComponentsByVisitRoom(idVisitRoom: number): Promise<FilledTradeRecord[] | null> {
    const trades = await this.#services['visitBuildingTrade-service'].listVisitBtByVisitRoom(idVisitRoom);
    const records: FilledTradeRecord[] = [];
    for (const trade of trades ?? []) {
      const components = await this.#services['visitComponent-service'].listVisitComponentsByBT(
        idVisitRoom,
        trade.buildingTrade.get('id'),
      );
      records.push({ ...trade, components });
    }
    return records.length ? records : null;
  }

  async getVisitRoomMetersByIdVisitRoom(
    idVisitRoom: number,
  ): Promise<{ visitRoomMeter: VisitRoomMeter; measurementUnit: MeasurementUnit | null }[]> {
    // The info service has already linked the measures, so the unit can be read straight from each
    // one.
    const measures = await this.#services['visit-info-service'].listVisitRoomMeter(idVisitRoom);
    return measures.map((visitRoomMeter) => ({
      visitRoomMeter,
      measurementUnit: visitRoomMeter.get('measurementUnit'),
    }));
  }

  async #describe(visitRoom: VisitRoom): Promise<RoomRecord> {
    // Must be awaited before the links are read below, since it fills this same entity. The
    // explicit flag replaces the service's default `ROOM_COMPONENT`.
    await this.#services['visit-info-service'].getVisitRoomInfo(visitRoom, INFO.PICTOGRAM);
    const room = visitRoom.get('room');
    return {
      visitRoom,
      room,
      pictogram: room?.get('pictogram') ?? null,
      generalState: visitRoom.get('generalState'),
      prevGeneralState: visitRoom.get('prevGeneralState'),
      buildingTrades: null,
    };
  }
}
