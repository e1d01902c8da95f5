import type Fichier from 'core/entity/Fichier';
import type Visit from 'visit/base/entity/Visit';
import type InventoryTree from 'visit/estate/census/InventoryTree';
import type { CensusElements } from 'visit/estate/census/InventoryTree';
import type VisitEquipment from 'visit/estate/entity/VisitEquipment';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import type VisitRoomMeter from 'visit/estate/entity/VisitRoomMeter';

type ElementName = keyof CensusElements;

/** What each listing shows below the visits. Whatever it stands on is read with it. */
const ROOMS = ['visitRoom'] as const;
const COMMON_AREAS = ['visitRoomComponent', 'visitRoomMeter'] as const;
const HOUSES = ['visitEquipment', ...COMMON_AREAS, 'lease', 'roomModel'] as const;
const HOUSING_MODELS = ['housingModelEquipment', 'roomModelComponent'] as const;

/**
 * The censuses of an estate as one graph in memory. Each table is read once; what is saved here is in the graph at once,
 * and what others write only after `clearCache`.
 */
export default class InventoryService {
  readonly #tree: InventoryTree;

  constructor(tree: InventoryTree) {
    this.#tree = tree;
  }

  /** The rows of a catalogue, in its order; nothing for a table that has none. Housing models come with their rooms. */
  async list<N extends ElementName>(name: N): Promise<CensusElements[N][]> {
    if (name === 'housingModel') await this.#load(HOUSING_MODELS);
    return [...(await this.#tree.listElements(name))];
  }

  /** The inspector's visits, down to the rooms. */
  listVisitInfos(idCoworker: number | string): Promise<Visit[]> {
    return this.#listVisits(idCoworker, ROOMS);
  }

  /** With all that is known of the houses, their tenants included. */
  listVisitEstateHouses(idCoworker: number | string): Promise<Visit[]> {
    return this.#listVisits(idCoworker, HOUSES);
  }

  listVisitCommonAreas(idCoworker: number | string): Promise<Visit[]> {
    return this.#listVisits(idCoworker, COMMON_AREAS);
  }

  getVisitEstateHouseInfos(
    idCoworker: number | string,
    id: number | string,
  ): Promise<VisitEstate | undefined> {
    return this.#find(idCoworker, 'visitEstate', id);
  }

  getVisitRoomInfos(idCoworker: number | string, id: number | string): Promise<VisitRoom | undefined> {
    return this.#find(idCoworker, 'visitRoom', id);
  }

  getVisitEquipmentInfos(
    idCoworker: number | string,
    id: number | string,
  ): Promise<VisitEquipment | undefined> {
    return this.#find(idCoworker, 'visitEquipment', id);
  }

  saveVisitEquipment(equipment: VisitEquipment): Promise<void> {
    return this.#save('visitEquipment', equipment);
  }

  /** Whoever changes a room has to finish it anew. */
  saveVisitRoom(room: VisitRoom): Promise<void> {
    return this.#save('visitRoom', room.set('finished', 0));
  }

  saveVisitRoomMeter(meter: VisitRoomMeter): Promise<void> {
    return this.#save('visitRoomMeter', meter);
  }

  saveVisitRoomBuildingTrade(trade: VisitRoomBuildingTrade): Promise<void> {
    return this.#save('visitRoomBuildingTrade', trade);
  }

  /** The room receives the component's building trade first, unless it has it. */
  saveVisitRoomComponent(component: VisitRoomComponent): Promise<void> {
    return this.#save('visitRoomComponent', component);
  }

  /** The photo of the node of the census that the file names. */
  async savePhoto(file: Fichier): Promise<void> {
    await file.save();
    const visitEstate = await this.#tree.getElement('visitEstate', file.get('refid') ?? 0);
    visitEstate?.set('photo', file).refresh();
  }

  clearCache(): void {
    this.#tree.clearCache();
  }

  async #listVisits(idCoworker: number | string, names: readonly ElementName[]): Promise<Visit[]> {
    await this.#load(names);
    const visits = await this.#tree.listElements('visit');
    return visits.filter((visit) => visit.get('idCoworker') === Number(idCoworker));
  }

  async #find<N extends ElementName>(
    idCoworker: number | string,
    name: N,
    id: number | string,
  ): Promise<CensusElements[N] | undefined> {
    await this.listVisitEstateHouses(idCoworker);
    return this.#tree.getElement(name, id);
  }

  async #load(names: readonly ElementName[]): Promise<void> {
    for (const name of names) await this.#tree.listElements(name);
  }

  async #save<N extends ElementName>(name: N, element: CensusElements[N]): Promise<void> {
    await this.#tree.saveElement(name, element);
  }
}
