/*
 * Reads estate nodes together with their ancestors and joins them into branches that can be walked
 * from a home. A load lets the row store fetch the unknown nodes and describe them with address,
 * detail, caretaker and house type, and then sets the ancestors on each requested home. Lookups
 * are synchronous, so a node has to be loaded before it can be found.
 */
import type { Id } from 'orvane/db/Index';
import ESTATE_TYPE from 'estate/const/ESTATE_TYPE';
import type AddressEstate from 'estate/model/entity/AddressEstate';
import type Estate from 'estate/model/entity/Estate';
import type HouseEstate from 'estate/model/entity/HouseEstate';
import type Catalogue from './Catalogue';
import KnownRows from './KnownRows';
import type { Needs } from './needs';

/** From a home's parent up. The levels are told by their position, whatever type their rows have. */
const ANCESTORS = [
  'floorEstate',
  'addressEstate',
  'buildingEstate',
  'sliceEstate',
  'programEstate',
  'managementUnitEstate',
  'companyEstate',
] as const;

/** The home with all that is above it, from the top down. */
export function levelsOf(home: Estate): Estate[] {
  // Unset levels drop out: a home whose chain ends at addressEstate gives address, floor, home.
  // The reversal works on the new array from flatMap and leaves ANCESTORS alone.
  return [...ANCESTORS.flatMap((level) => home.get(level) ?? []).reverse(), home];
}

/** The branches of the estate tree that lead to what has been asked for. */
export default class Estates {
  readonly #services: Needs;
  readonly #catalogue: Catalogue;
  /**
   * The callbacks read the services only when a load runs, as this field is set up before the
   * constructor has assigned them.
   */
  readonly #nodes = new KnownRows<Estate>(
    async (ids) => (await this.#services['estate-store'].findWithAncestors(ids)).values(),
    (nodes) => this.#describe(nodes),
  );

  constructor(services: Needs, catalogue: Catalogue) {
    this.#services = services;
    this.#catalogue = catalogue;
  }

  get(id: Id): Estate | undefined {
    return this.#nodes.get(id);
  }

  /** Nothing for a node of another level. */
  getHome(id: Id): Estate | undefined {
    const node = this.get(id);
    return node && isHome(node) ? node : undefined;
  }

  async load(ids: readonly Id[]): Promise<void> {
    await this.#nodes.load(ids);
    // Linking can't move into #describe: KnownRows makes rows known only after that has ended, and
    // until then get would find no new parent.
    for (const id of new Set(ids)) this.#linkAncestors(this.getHome(id));
  }

  #linkAncestors(home: Estate | undefined): void {
    let node = home;
    for (const level of ANCESTORS) {
      node = this.get(node?.get('parentId'));
      // The climb ends at the first gap, so the levels above a missing parent stay unset.
      if (!node || isHome(node)) return;
      home?.set(level, node);
    }
  }

  async #describe(nodes: readonly Estate[]): Promise<void> {
    const idsOf = (type: string) =>
      nodes.filter((node) => node.get('type') === type).map((node) => node.get('id'));
    const [addresses, entrances, houses] = await Promise.all([
      this.#services['address-store'].find(nodes.map((node) => node.get('adresse'))),
      this.#services['addressEstate-store'].find(idsOf(ESTATE_TYPE.ADDRESS)),
      this.#services['houseEstate-store'].find(idsOf(ESTATE_TYPE.MODULE)),
    ]);
    await Promise.all([this.#linkCaretakers(entrances.values()), this.#linkTypes(houses.values())]);
    for (const node of nodes) {
      // A node is looked up as a home or as an entrance by its type; one of another type finds
      // neither.
      node.attach('detail', houses.get(node.get('id')) ?? entrances.get(node.get('id')));
      node.attach('address', addresses.get(node.get('adresse'))).set('priceSchedules', []);
    }
  }

  async #linkCaretakers(entrances: readonly AddressEstate[]): Promise<void> {
    const { identities } = this.#catalogue;
    await identities.load(entrances.map((entrance) => entrance.get('idCaretaker')));
    for (const entrance of entrances)
      entrance.attach('caretaker', identities.get(entrance.get('idCaretaker')));
  }

  async #linkTypes(houses: readonly HouseEstate[]): Promise<void> {
    const { houseTypes } = this.#catalogue;
    await houseTypes.load();
    for (const house of houses) house.attach('houseType', houseTypes.get(house.get('idHouseType')));
  }
}

function isHome(node: Estate): boolean {
  return node.get('type') === ESTATE_TYPE.MODULE;
}
