/*
 * Copies equipment, rooms, building trades and components from a model or from another surveyed
 * house into a house of the census tree. `read` first brings either source to one shape; the
 * filling then goes from the top down, because a new row needs the id of the one that holds it.
 * Each level looks for an element already there before it creates one, so that applying the same
 * source twice does not double the contents. All writing passes through the tree, one application
 * at a time.
 */
import Queue from 'orvane/base/Queue';
import type AbstractEntity from 'orvane/db/AbstractEntity';
import StaleEntityError from 'orvane/db/StaleEntityError';
import { getDate } from 'core/tool/day';
import HousingModel from 'estate/model/entity/HousingModel';
import type Equipment from 'estate/model/entity/HousingModelEquipment';
import type HousingModelRooms from 'estate/model/entity/HousingModelRooms';
import type RoomModelComponent from 'estate/model/entity/RoomModelComponent';
import type InventoryTree from 'visit/estate/census/InventoryTree';
import type { CensusElements } from 'visit/estate/census/InventoryTree';
import type VisitEquipment from 'visit/estate/entity/VisitEquipment';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';

/** What a house is filled from, whether a model or the census of another house. */
interface Source {
  readonly equipments: Iterable<Equipment | VisitEquipment>;
  readonly rooms: Iterable<{ room: HousingModelRooms | VisitRoom; trades: Iterable<SourceTrade> }>;
}

/**
 * A model gives one entry for each of its lines, so a trade with three components comes three
 * times; `#fillTrade` creates it for the first and finds it again for the others.
 */
interface SourceTrade {
  readonly idBuildingTrade: number | null;
  readonly components: Iterable<RoomModelComponent | VisitRoomComponent>;
}

type Filled = 'visitEquipment' | 'visitRoom' | 'visitRoomBuildingTrade' | 'visitRoomComponent';

/** Furnishes a house of a census like a model or like another house. What the house has stays as it is. */
export default class HousingModelService {
  readonly #tree: InventoryTree;
  /** Each application must see what the one before has added. */
  readonly #applications = new Queue();

  constructor(tree: InventoryTree) {
    this.#tree = tree;
  }

  /** Whoever shows the house is told at the end, also when only a part could be added. */
  applyModel(house: VisitEstate, source: HousingModel | VisitEstate): Promise<void> {
    return this.#applications.run(async () => {
      // Whoever lists the rooms alone has a house that looks empty.
      for (const name of ['visitEquipment', 'visitRoomComponent'] as const)
        await this.#tree.listElements(name);
      try {
        // Reading waits for its turn in the queue, so a source house that an earlier application
        // was still filling is taken with what it received.
        await this.#fill(house, read(source));
      } finally {
        house.refresh();
      }
    });
  }

  async #fill(house: VisitEstate, { equipments, rooms }: Source): Promise<void> {
    const idVisitEstate = house.get('id');
    const commissioningDate = house.get('estate.commissioningDate');
    for (const equipment of equipments) {
      const { idEquipment, quantity } = equipment.toArray();
      // Only the id of the equipment counts: one already present keeps its own quantity, even
      // where the source names another.
      if (find(house.get('visitEquipments'), { idEquipment })) continue;
      await this.#add(house, 'visitEquipment', { idVisitEstate, idEquipment, quantity, commissioningDate });
    }
    for (const { room, trades } of rooms) {
      const { idRoom, floorArea, livingArea, height } = room.toArray();
      const measures = { floorArea, livingArea, height };
      // A room already there keeps its measures, yet its trades and components are still completed
      // below. Two source rooms with the same `idRoom` fill one and the same target.
      const target =
        find(house.get('visitRooms'), { idRoom }) ??
        (await this.#add(house, 'visitRoom', { idVisitEstate, idRoom, ...measures, commissioningDate }));
      for (const trade of trades) await this.#fillTrade(target, trade);
    }
  }

  async #fillTrade(room: VisitRoom, { idBuildingTrade, components }: SourceTrade): Promise<void> {
    const idVisitRoom = room.get('id');
    const trade =
      find(room.get('visitRoomBuildingTrades'), { idBuildingTrade }) ??
      (await this.#add(room, 'visitRoomBuildingTrade', { idVisitRoom, idBuildingTrade }));
    // A room that was there before may have no usable date of its own; its new components then
    // take that of the estate.
    const commissioningDate = getDate(room.get('commissioningDate'))
      ? room.get('commissioningDate')
      : room.get('visitEstateParent.estate.commissioningDate');
    for (const component of components) {
      const { idComponent, idLocalization, quantity } = component.toArray();
      const present = find(trade.get('visitRoomComponents'), { idComponent });
      if (present) await this.#tree.saveElement('visitRoomComponent', present);
      else {
        const values = { idVisitRoom, idComponent, idLocalization, quantity, commissioningDate };
        await this.#add(room, 'visitRoomComponent', values);
      }
    }
  }

  async #add<N extends Filled>(
    holder: VisitEstate | VisitRoom,
    name: N,
    values: Parameters<CensusElements[N]['fromArray']>[0],
  ): Promise<CensusElements[N]> {
    // Asked again before every creation, since the holder may have become outdated during the
    // awaits in between. The run then stops with an error, and what it has saved so far stays.
    if (holder.isOutdated()) throw new StaleEntityError('DATA_REPLACED');
    const element = await this.#tree.createElement(name, values);
    await this.#tree.saveElement(name, element);
    return element;
  }
}

function read(source: HousingModel | VisitEstate): Source {
  if (source instanceof HousingModel) {
    return {
      equipments: source.get('housingModelEquipments') ?? [],
      rooms: (source.get('housingModelRooms') ?? []).map((room) => ({
        room,
        trades: (room.get('roomModelComponents') ?? []).flatMap(tradeOf),
      })),
    };
  }
  return {
    equipments: source.get('visitEquipments') ?? [],
    rooms: [...(source.get('visitRooms') ?? [])].map((room) => ({
      room,
      trades: [...(room.get('visitRoomBuildingTrades') ?? [])].map((trade) => ({
        idBuildingTrade: trade.get('idBuildingTrade'),
        components: trade.get('visitRoomComponents') ?? [],
      })),
    })),
  };
}

/** A line of a model names its component alone; the catalogue tells the trade. */
function tradeOf(line: RoomModelComponent): SourceTrade[] {
  const component = line.get('component');
  if (component) return [{ idBuildingTrade: component.get('idBuildingTrade'), components: [line] }];
  console.warn(
    `The model line ${line.get('id')} is left out: component ${line.get('idComponent')} is unknown`,
  );
  // The empty list makes `flatMap` drop this line alone, so the rest of the model is still
  // applied.
  return [];
}

function find<E extends AbstractEntity>(
  elements: Iterable<E> | null,
  values: Record<string, unknown>,
): E | undefined {
  // Just the first pair is compared, so callers pass exactly one key. Equality is strict: null
  // finds null, but 3 does not find '3'.
  const [[key, value]] = Object.entries(values) as [[string, unknown]];
  return [...(elements ?? [])].find((element) => element.get(key) === value);
}
