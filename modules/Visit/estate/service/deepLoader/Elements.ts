import { among } from 'orvane/db/condition';
import Index from 'orvane/db/Index';
import type { Services } from 'orvane/manager/ServiceManager';
import List from 'observer/List';
import sortFactory from 'cache/factory/sortFactory';
import type BuildingTrade from 'estate/model/entity/BuildingTrade';
import { withdrawnComponent, withdrawnRoom, withdrawnTrade } from 'estate/model/withdrawn';
import INFO from 'visit/base/const/INFO';
import { CHILD_LEVELS, levelOf, type Inspected, type VisitChildElement } from 'visit/estate/elements';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';
import type VisitWork from 'visit/work/entity/VisitWork';
import type Prices from './Prices';
import type References from './References';

export type ElementNeeds = Pick<
  Services,
  | 'visitRoomBuildingTrade-store'
  | 'visitRoomComponent-store'
  | 'visitComment-store'
  | 'visitWork-store'
  | 'visit-file-service'
  | 'visit/visit-room-building-trade-group-service'
>;

type Trade = VisitRoomBuildingTrade;

/** Elements that are completed together. */
interface Batch {
  readonly rooms?: readonly VisitRoom[];
  readonly trades?: readonly Trade[];
  readonly components?: readonly VisitRoomComponent[];
}

/** Trades are ordered by the codes of their characters, components as in a dictionary. */
const byLabelCodes = sortFactory<BuildingTrade>('label');
const collator = new Intl.Collator();

/** Fills rooms, building trades and components. However many they are, each table is asked once. */
export default class Elements {
  readonly #services: ElementNeeds;
  readonly #references: References;
  readonly #prices: Prices;

  constructor(services: ElementNeeds, references: References, prices: Prices) {
    this.#services = services;
    this.#references = references;
    this.#prices = prices;
  }

  async loadRooms(rooms: readonly VisitRoom[], flags: number): Promise<void> {
    const inRooms = { idVisitRoom: among(rooms.map((room) => room.get('id'))) };
    const wantsTrades = flags & (INFO.ROOM_BUILDING_TRADE | INFO.ROOM_COMPONENT);
    const [stored, components] = await Promise.all([
      wantsTrades ? this.#services['visitRoomBuildingTrade-store'].list(inRooms) : [],
      flags & INFO.ROOM_COMPONENT ? this.#services['visitRoomComponent-store'].list(inRooms) : [],
    ]);
    await this.complete({ rooms, trades: stored, components }, flags);
    const grouping = this.#services['visit/visit-room-building-trade-group-service'];
    const trades = [...stored, ...grouping.standInsFor(stored, components)];
    placeComponents(trades, components);
    const [tradesIn, componentsIn] = [new Index(trades, 'idVisitRoom'), new Index(components, 'idVisitRoom')];
    for (const room of rooms) {
      const own = tradesIn.all(room.get('id')).toSorted(byMainTrade);
      placeStrays(own, componentsIn.all(room.get('id')));
      room.set('visitRoomBuildingTrades', new List(own));
      const kinds = new Set(own.map((trade) => trade.get('buildingTrade')?.main.get('id')));
      if (kinds.size < own.length) this.regroup(room);
    }
  }

  async loadTrade(trade: Trade, flags: number): Promise<void> {
    const store = this.#services['visitRoomComponent-store'];
    const components =
      flags & INFO.ROOM_COMPONENT
        ? await store.getVisitRoomComponents(trade.get('idVisitRoom'), trade.get('idBuildingTrade'))
        : [];
    await this.complete({ trades: [trade], components }, flags);
    placeComponents([trade], components);
  }

  /** Links the catalogue's rows and the states, and gives each element its observations and works. */
  async complete({ rooms = [], trades = [], components = [] }: Batch, flags: number): Promise<void> {
    const elements = [...rooms, ...trades, ...components];
    if (!elements.length) return;
    await Promise.all([
      this.#linkCatalogue({ rooms, trades, components }, flags),
      this.#linkStates(elements),
      this.#giveDetails(elements, flags),
    ]);
  }

  /**
   * Folds the sub-trades away: their works go to the trade that is shown. Of two rows of one trade, the first holds the
   * components. No link is left that leads up or sideways.
   */
  regroup(room: VisitRoom): void {
    const trades = room.get('visitRoomBuildingTrades') ?? [];
    this.#services['visit/visit-room-building-trade-group-service'].regroupVisitRoomBuildingTrades(
      trades,
      room,
    );
    const placed = new Set<VisitRoomComponent>();
    for (const trade of trades) {
      for (const component of trade.get('visitRoomComponents') ?? []) {
        if (placed.has(component)) trade.get('visitRoomComponents')?.remove(component);
        placed.add(component.set('visitRoomBuildingTrade', null));
      }
      for (const folded of trade.get('visitRoomBuildingTradeChildren') ?? []) {
        folded.set('visitRoomBuildingTradeParent', null);
        trade.get('visitWorks')?.push(...(folded.get('visitWorks') ?? []));
      }
      trade.set('visitRoomBuildingTradeChildren', null);
    }
  }

  async #linkCatalogue({ rooms, trades, components }: Required<Batch>, flags: number): Promise<void> {
    const [idsOfRooms, idsOfTrades] = [
      rooms.map((each) => each.get('idRoom')),
      trades.map((each) => each.get('idBuildingTrade')),
    ];
    const [kinds, crafts, fittings, places] = await Promise.all([
      this.#references.rooms(idsOfRooms, flags),
      this.#references.trades(idsOfTrades, flags),
      this.#references.components(components.map((each) => each.get('idComponent'))),
      this.#references.localizations.find(components.map((each) => each.get('idLocalization'))),
    ]);
    for (const each of rooms)
      each.attach('room', kinds.get(each.get('idRoom')) ?? withdrawnRoom(each.get('idRoom')));
    for (const each of trades) {
      const id = each.get('idBuildingTrade');
      each.attach('buildingTrade', crafts.get(id) ?? withdrawnTrade(id));
    }
    for (const each of components) {
      const id = each.get('idComponent');
      each.attach('component', fittings.get(id) ?? withdrawnComponent(id));
      each.attach('localization', places.get(each.get('idLocalization')));
    }
  }

  async #linkStates(elements: readonly Inspected[]): Promise<void> {
    const states = await this.#references.states.find(
      elements.flatMap((each) => [each.get('idGeneralState'), each.get('idPrevGeneralState')]),
    );
    for (const each of elements) {
      each.attach('generalState', states.get(each.get('idGeneralState')));
      each.attach('prevGeneralState', states.get(each.get('idPrevGeneralState')));
    }
  }

  async #giveDetails(elements: readonly VisitChildElement[], flags: number): Promise<void> {
    const [comments, works] = await Promise.all([
      flags & INFO.COMMENT ? this.#readComments(elements) : [],
      flags & INFO.WORK ? this.#readWorks(elements) : [],
    ]);
    for (const level of CHILD_LEVELS) {
      const [commentsOn, worksOn] = [new Index(comments, level.id), new Index(works, level.id)];
      const onLevel: Inspected[] = elements.filter((element) => levelOf(element) === level);
      for (const element of onLevel) {
        element.set('visitComments', new List(commentsOn.all(element.get('id'))));
        element.set('visitWorks', new List(worksOn.all(element.get('id'))));
      }
    }
  }

  async #readComments(elements: readonly VisitChildElement[]): Promise<VisitComment[]> {
    const comments = await this.#services['visitComment-store'].listOn(elements);
    await this.#services['visit-file-service'].linkPhotos(comments);
    return comments;
  }

  async #readWorks(elements: readonly VisitChildElement[]): Promise<VisitWork[]> {
    const works = await this.#services['visitWork-store'].listOn(elements);
    await this.#prices.linkLines(works);
    return works;
  }
}

/** A trade holds the components of its room that the catalogue gives to it or to one of its sub-trades. */
function placeComponents(trades: readonly Trade[], components: readonly VisitRoomComponent[]): void {
  const held = new Map<string, VisitRoomComponent[]>();
  const heldBy = (idVisitRoom: number | null, idBuildingTrade: number | null) => {
    const place = `${idVisitRoom} ${idBuildingTrade}`;
    const list = held.get(place) ?? [];
    held.set(place, list);
    return list;
  };
  for (const component of components) {
    const id = component.get('component.idBuildingTrade');
    const idParent = component.get('component.buildingTrade.idBuildingTradeParent');
    if (!id) continue;
    heldBy(component.get('idVisitRoom'), id).push(component);
    if (idParent && idParent !== id) heldBy(component.get('idVisitRoom'), idParent).push(component);
  }
  for (const trade of trades) {
    const own = heldBy(trade.get('idVisitRoom'), trade.get('idBuildingTrade'));
    trade.set('visitRoomComponents', new List(own.sort(byLabel)));
  }
}

/** What belongs to none of a room's trades stands under the last, as on the screens. */
function placeStrays(trades: readonly Trade[], components: readonly VisitRoomComponent[]): void {
  const placed = new Set(trades.flatMap((trade) => [...(trade.get('visitRoomComponents') ?? [])]));
  const strays = components.filter((component) => !placed.has(component));
  const last = trades.at(-1);
  if (!last || !strays.length) return;
  const held = [...(last.get('visitRoomComponents') ?? []), ...strays];
  last.set('visitRoomComponents', new List(held.sort(byLabel)));
}

function byMainTrade(a: Trade, b: Trade): number {
  return byLabelCodes(a.get('buildingTrade')?.main, b.get('buildingTrade')?.main);
}

function byLabel(a: VisitRoomComponent, b: VisitRoomComponent): number {
  return collator.compare(a.get('component')?.get('label') ?? '', b.get('component')?.get('label') ?? '');
}
