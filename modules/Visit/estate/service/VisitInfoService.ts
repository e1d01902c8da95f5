import { among } from 'orvane/db/condition';
import type { Services } from 'orvane/manager/ServiceManager';
import type Fichier from 'core/entity/Fichier';
import type MeasurementUnit from 'core/entity/MeasurementUnit';
import type BuildingTrade from 'estate/model/entity/BuildingTrade';
import type Component from 'estate/model/entity/Component';
import type Room from 'estate/model/entity/Room';
import INFO from 'visit/base/const/INFO';
import type Visit from 'visit/base/entity/Visit';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import type VisitRoomMeter from 'visit/estate/entity/VisitRoomMeter';
import type VisitIF from 'visit/invOfFix/entity/VisitIF';
import type VisitWork from 'visit/work/entity/VisitWork';
import type PriceScheduleLine from 'work/model/entity/PriceScheduleLine';
import Elements, { type ElementNeeds } from './deepLoader/Elements';
import Home, { type HomeNeeds } from './deepLoader/Home';
import type Offers from './deepLoader/Offers';
import Prices, { type PriceNeeds } from './deepLoader/Prices';
import References, { type ReferenceNeeds } from './deepLoader/References';
import Tenancy, { type TenancyNeeds } from './deepLoader/Tenancy';

type Needs = Pick<Services, 'visit-store' | 'visitIF-store' | 'visitEstate-store' | 'visitRoomMeter-store'> &
  ElementNeeds &
  HomeNeeds &
  PriceNeeds &
  ReferenceNeeds &
  TenancyNeeds;

const USUAL_VISIT =
  INFO.ROOM_COMPONENT | INFO.TENANT | INFO.COMPANY | INFO.VISIT_ESTATE | INFO.ESTATE | INFO.COMMENT;

/**
 * The deep loader: reads afresh what hangs below a visit or one of its elements, as deep as the flags ask, and puts it in
 * the place of what the entity held. It is therefore never given an object of the screens' graph. Links lead downwards
 * only, and photos come without their content. A missing row leaves its link empty; a failed read fails the load.
 */
export default class VisitInfoService {
  readonly INFO = INFO;
  readonly #stores: Needs;
  readonly #references: References;
  readonly #prices: Prices;
  readonly #elements: Elements;
  readonly #home: Home;
  readonly #tenancy: Tenancy;

  constructor(services: Needs) {
    this.#stores = services;
    this.#references = new References(services);
    this.#prices = new Prices(services);
    this.#elements = new Elements(services, this.#references, this.#prices);
    this.#home = new Home(services, this.#elements);
    this.#tenancy = new Tenancy(services);
  }

  /** The record comes whatever the flags; rooms come only with the home. A closed visit shows the amounts that it has stored. */
  async getVisitInfo(visit: Visit, info?: number): Promise<Visit> {
    const flags = info || USUAL_VISIT;
    const wantsHome = flags & (INFO.VISIT_ESTATE | INFO.ESTATE);
    const [record, home] = await Promise.all([
      this.#readRecord(visit, flags),
      wantsHome ? this.#readHome(visit, flags) : null,
    ]);
    if (wantsHome) visit.attach('visitEstate', home);
    visit.attach('visitIF', record);
    if (flags & INFO.LEASE && home) await this.#tenancy.linkLeases(visit);
    return visit;
  }

  async getVisitEstateInfo(home: VisitEstate, info?: number): Promise<VisitEstate> {
    await this.#home.load(home, info || INFO.ROOM_COMPONENT);
    return home;
  }

  async getVisitRoomInfo(room: VisitRoom, info?: number): Promise<VisitRoom> {
    await this.#elements.loadRooms([room], info || INFO.ROOM_COMPONENT);
    return room;
  }

  async getVisitRoomBuildingTradeInfo(
    trade: VisitRoomBuildingTrade,
    info?: number,
  ): Promise<VisitRoomBuildingTrade> {
    await this.#elements.loadTrade(trade, info || INFO.ROOM_COMPONENT);
    return trade;
  }

  async getVisitRoomComponentInfo(component: VisitRoomComponent, info?: number): Promise<VisitRoomComponent> {
    await this.#elements.complete({ components: [component] }, info || INFO.NONE);
    return component;
  }

  /** Links the work's line, with its rate. */
  async getVisitWorkInfo(work: VisitWork): Promise<VisitWork> {
    await this.#prices.linkLines([work]);
    return work;
  }

  async getPriceScheduleLineInfo(line: PriceScheduleLine, info?: number): Promise<PriceScheduleLine> {
    await this.#prices.completeLines([line], info || INFO.NONE);
    return line;
  }

  /** The pictogram is given, not linked. */
  async getRoomInfo(room: Room, info?: number): Promise<{ pictogram: Fichier | null }> {
    const pictograms = await this.#references.pictograms([room], info || INFO.PICTOGRAM);
    return { pictogram: pictograms.get(room.get('idPictogram')) ?? null };
  }

  /** Links the trade's parent. */
  async getBuildingTradeInfo(trade: BuildingTrade, info?: number): Promise<{ pictogram: Fichier | null }> {
    const [pictograms] = await Promise.all([
      this.#references.pictograms([trade], info || INFO.PICTOGRAM),
      this.#references.linkParents([trade]),
    ]);
    return { pictogram: pictograms.get(trade.get('idPictogram')) ?? null };
  }

  /** Links the component's trade, with its parent. */
  async getComponentInfo(component: Component): Promise<{ measurementUnit: MeasurementUnit | null }> {
    const idUnit = component.get('idMeasurementUnit');
    const [units] = await Promise.all([
      this.#references.units.find([idUnit]),
      this.#references.linkTrades([component]),
    ]);
    return { measurementUnit: units.get(idUnit) ?? null };
  }

  /** Bare: nothing below it is read. */
  getPreviousVisit(visit: Visit): Promise<Visit | null> {
    return this.#stores['visit-store'].getPreviousVisit(visit);
  }

  async getPreviousVisitInfo(visit: Visit, info?: number): Promise<Visit | null> {
    const previous = await this.getPreviousVisit(visit);
    return previous && this.getVisitInfo(previous, info || INFO.VISIT_ESTATE);
  }

  async getNextVisitInfo(visit: Visit, info?: number): Promise<Visit | null> {
    const next = await this.#stores['visit-store'].getNextVisit(visit);
    return next && this.getVisitInfo(next, info || INFO.VISIT_ESTATE);
  }

  /** Each with its tenancy, its home, and the bare visit from which it takes over. */
  async listCoworkerVisits(idCoworker: number): Promise<Visit[]> {
    const store = this.#stores['visit-store'];
    const visits = await store.listCoworkerVisits(idCoworker);
    if (!visits.length) return visits;
    const predecessors = await store.findPredecessors(idCoworker);
    for (const visit of visits) {
      await this.getVisitInfo(visit, INFO.TENANT | INFO.ESTATE);
      visit.attach('previousVisit', predecessors.get(visit.get('id')));
    }
    return visits;
  }

  /** Links the record's tenancy and its printed documents. */
  async getVisitIFInfo(record: VisitIF): Promise<VisitIF> {
    await Promise.all([
      this.#tenancy.load(record),
      this.#stores['visit-file-service'].findVisitFichier(record),
    ]);
    return record;
  }

  async listVisitRoomMeter(idVisitRoom: number): Promise<VisitRoomMeter[]> {
    const measures = await this.#stores['visitRoomMeter-store'].list({ idVisitRoom: among([idVisitRoom]) });
    return this.#references.linkMeasures(measures);
  }

  async getVisitRoomMeterInfo(measure: VisitRoomMeter): Promise<VisitRoomMeter> {
    await this.#references.linkMeasures([measure]);
    return measure;
  }

  /** The kinds of room that the home lacks. */
  async listAvailableRoomInfo(home: VisitEstate, keywords = ''): Promise<Room[]> {
    return (await this.#offers()).listRooms(home, keywords);
  }

  /** The main trades that the room lacks. */
  async listAvailableBuildingTradeInfo(room: VisitRoom, keywords = ''): Promise<BuildingTrade[]> {
    return (await this.#offers()).listTrades(room, keywords);
  }

  /** The main trades with the company's `components` that the room can still take. */
  async listAvailableComponentInfo(
    room: VisitRoom,
    idCompany: number,
    keywords = '',
  ): Promise<BuildingTrade[]> {
    return (await this.#offers()).listComponents(room, idCompany, keywords);
  }

  regroupVisitRoomBuildingTrade(room: VisitRoom): void {
    this.#elements.regroup(room);
  }

  /** No screen chooses from these. */
  async #offers(): Promise<Offers> {
    const { default: Offers } = await import('./deepLoader/Offers');
    return new Offers(this.#stores, this.#references);
  }

  async #readRecord(visit: Visit, flags: number): Promise<VisitIF | null> {
    const record = await this.#stores['visitIF-store'].get({ id: among([visit.get('id')]) });
    if (record && flags & (INFO.TENANT | INFO.LEASE)) await this.#tenancy.load(record);
    return record;
  }

  async #readHome(visit: Visit, flags: number): Promise<VisitEstate | null> {
    const home = await this.#stores['visitEstate-store'].first({ idVisit: among([visit.get('id')]) });
    return home && this.getVisitEstateInfo(home, flags);
  }
}
