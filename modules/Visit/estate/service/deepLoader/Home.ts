import { among } from 'orvane/db/condition';
import type { Services } from 'orvane/manager/ServiceManager';
import List from 'observer/List';
import ESTATE_TYPE from 'estate/const/ESTATE_TYPE';
import { withdrawnKey } from 'invOfFix/model/withdrawn';
import INFO from 'visit/base/const/INFO';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';
import type VisitKey from 'visit/invOfFix/entity/VisitKey';
import type VisitMeter from 'visit/invOfFix/entity/VisitMeter';
import type Elements from './Elements';

export type HomeNeeds = Pick<
  Services,
  | 'estate-store'
  | 'estate-service'
  | 'visitComment-store'
  | 'visit-file-service'
  | 'visitKey-store'
  | 'key-store'
  | 'visitMeter-store'
  | 'visit/if/meter-catalogue'
  | 'visitRoom-store'
>;

const ANY_ROOM = INFO.ROOM | INFO.ROOM_BUILDING_TRADE | INFO.ROOM_COMPONENT;

/** Fills a visited home: its place in the estate, and its observations, keys, meters and rooms. */
export default class Home {
  readonly #services: HomeNeeds;
  readonly #elements: Elements;

  constructor(services: HomeNeeds, elements: Elements) {
    this.#services = services;
    this.#elements = elements;
  }

  async load(home: VisitEstate, flags: number): Promise<void> {
    const id = home.get('id');
    const [comments, keys, meters, rooms] = await Promise.all([
      flags & INFO.COMMENT ? this.#readComments(id) : [],
      flags & INFO.VISIT_KEY ? this.#readKeys(id, flags) : [],
      flags & INFO.VISIT_METER ? this.#readMeters(id, flags) : [],
      flags & ANY_ROOM ? this.#readRooms(id, flags) : [],
      flags & INFO.ESTATE ? this.#linkEstate(home) : undefined,
    ]);
    home.fromArray({
      visitComments: new List(comments),
      visitKeys: new List(keys),
      visitMeters: new List(meters),
      visitRooms: new List(rooms),
    });
  }

  async #readComments(id: number | null): Promise<VisitComment[]> {
    const comments = await this.#services['visitComment-store'].list({ idVisitEstate: among([id]) });
    await this.#services['visit-file-service'].linkPhotos(comments);
    return comments;
  }

  async #readKeys(id: number | null, flags: number): Promise<VisitKey[]> {
    const keys = await this.#services['visitKey-store'].listByIdVisitEstate(id);
    if (!(flags & INFO.KEY)) return keys;
    const kinds = await this.#services['key-store'].find(keys.map((key) => key.get('idKey')));
    return keys.map((key) => {
      const id = key.get('idKey');
      return key.attach('key', kinds.get(id) ?? withdrawnKey(id));
    });
  }

  /** A meter is given the place at which this visit has found it. */
  async #readMeters(id: number | null, flags: number): Promise<VisitMeter[]> {
    const readings = await this.#services['visitMeter-store'].listByIdVisitEstate(id);
    if (flags & INFO.METER) await this.#services['visit/if/meter-catalogue'].complete(readings);
    for (const reading of readings)
      reading.get('meter')?.attach('meterLocation', reading.get('meterLocation'));
    return readings;
  }

  async #readRooms(id: number | null, flags: number): Promise<VisitRoom[]> {
    const rooms = await this.#services['visitRoom-store'].orderedListVisitRoomByIdVisitEstate(id);
    if (rooms.length) await this.#elements.loadRooms(rooms, flags);
    return rooms;
  }

  async #linkEstate(home: VisitEstate): Promise<void> {
    const estate = await this.#services['estate-store'].get({ id: among([home.get('idPatrimoine')]) });
    if (estate?.get('type') === ESTATE_TYPE.MODULE) {
      await this.#services['estate-service'].getHouseInfo(estate);
      await this.#services['estate-service'].getEstateAddress(estate);
    }
    home.attach('estate', estate);
  }
}
