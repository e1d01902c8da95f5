/*
 * Finds where a housing stands by climbing the estate tree, and links related rows to estates,
 * rooms, trades and components. `getHousingAddress` and `getHousingLevels` return plain records,
 * while `getHouseInfo` completes the very estate it is given. Rooms, trades and components come
 * from the shared caches, and estates, details and addresses from the stores. Bit flags choose
 * what is linked: `LEVEL` for the ancestors of a housing, `INFO` for the rest.
 */
import Cache from 'orvane/base/Cache';
import type AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import type { Id } from 'orvane/db/Index';
import { required } from 'orvane/db/MissingRowError';
import type { Services } from 'orvane/manager/ServiceManager';
import type Fichier from 'core/entity/Fichier';
import type MeasurementUnit from 'core/entity/MeasurementUnit';
import ESTATE_TYPE from 'estate/const/ESTATE_TYPE';
import type Address from 'estate/model/entity/Address';
import type AddressEstate from 'estate/model/entity/AddressEstate';
import type BuildingTrade from 'estate/model/entity/BuildingTrade';
import type Component from 'estate/model/entity/Component';
import type Estate from 'estate/model/entity/Estate';
import type HouseEstate from 'estate/model/entity/HouseEstate';
import type HouseType from 'estate/model/entity/HouseType';
import type Room from 'estate/model/entity/Room';
import type AddressStore from 'estate/model/store/AddressStore';
import type EstateStore from 'estate/model/store/EstateStore';

/** Where a floor is: its own code, and those of its entrance and its building. */
export type HousingLevels = Readonly<Record<'floor' | 'stairs' | 'building' | 'digicode', string | null>>;

export interface Housing extends HousingLevels {
  readonly estate: Estate | null;
  readonly address: Address | null;
  /** The code and the name of the programme. */
  readonly label: string;
}

const INFO = { NONE: 0, PICTOGRAM: 1, MEASUREMENT_UNIT: 2, COMPONENT_CATEGORY: 4, ROOM_MODEL: 8 } as const;
const LEVEL = { PROGRAMME: 1, TRANCHE: 2, ENSEMBLE: 4, ADRESSE: 8, ETAGE: 16, LOGEMENT: 32 } as const;
/**
 * Turns a level's code into the start of its link's name: "P" gives `programEstate`.
 */
const LEVEL_MAP = { P: 'program', T: 'slice', B: 'building', A: 'address', E: 'floor', L: 'house' } as const;

const USUAL_LEVELS = LEVEL.PROGRAMME | LEVEL.ENSEMBLE | LEVEL.ADRESSE | LEVEL.ETAGE;
const ANCESTORS = [
  [LEVEL.PROGRAMME, ESTATE_TYPE.PROGRAM],
  [LEVEL.TRANCHE, ESTATE_TYPE.SLICE],
  [LEVEL.ENSEMBLE, ESTATE_TYPE.BUILDING],
  [LEVEL.ADRESSE, ESTATE_TYPE.ADDRESS],
  [LEVEL.ETAGE, ESTATE_TYPE.FLOOR],
] as const;

/** Gathers what screens and documents say about a housing. A missing row gives an empty field; a failed read fails. */
export default class EstateService {
  static readonly INFO = INFO;
  static readonly LEVEL = LEVEL;
  static readonly LEVEL_MAP = LEVEL_MAP;
  /**
   * Repeated on the instance, so that code holding only the service can name the flags.
   */
  readonly INFO = INFO;
  readonly LEVEL = LEVEL;
  readonly LEVEL_MAP = LEVEL_MAP;
  readonly #estates: EstateStore;
  /** By housing: each screen of a visit asks as it opens. */
  readonly #companies = new Cache(async (idHousing: Id) => {
    // The unit's `parentId` already is the company's id, so the company's own row is not read. A
    // gap on the way gives null.
    const program = await this.#estates.getProgramByHousing(idHousing);
    const unit = program && (await this.#estates.get({ id: program.get('parentId') }));
    return unit?.get('parentId') ?? null;
  });
  readonly #addresses: AddressStore;
  readonly #houses: AbstractSqlStore<HouseEstate>;
  readonly #houseTypes: AbstractSqlStore<HouseType>;
  readonly #entrances: AbstractSqlStore<AddressEstate>;
  readonly #units: AbstractSqlStore<MeasurementUnit>;
  readonly #caches: Services['cache-manager/estate'];
  readonly #coreCaches: Services['cache-manager/core'];

  constructor(
    estates: EstateStore,
    addresses: AddressStore,
    houses: AbstractSqlStore<HouseEstate>,
    houseTypes: AbstractSqlStore<HouseType>,
    entrances: AbstractSqlStore<AddressEstate>,
    units: AbstractSqlStore<MeasurementUnit>,
    caches: Services['cache-manager/estate'],
    coreCaches: Services['cache-manager/core'],
  ) {
    this.#estates = estates;
    this.#addresses = addresses;
    this.#houses = houses;
    this.#houseTypes = houseTypes;
    this.#entrances = entrances;
    this.#units = units;
    this.#caches = caches;
    this.#coreCaches = coreCaches;
  }

  async getHousingAddress(idHousing: Id): Promise<Housing> {
    // These reads do not depend on each other and run together; the levels have to wait for the
    // housing's `parentId`.
    const [estate, address, program] = await Promise.all([
      this.#estates.get({ id: idHousing ?? null }),
      this.#addresses.getAddressByHousing(idHousing),
      this.#estates.getProgramByHousing(idHousing),
    ]);
    // Leaves out a missing part together with its space: "012" and "Les Tilleuls" give "012 Les
    // Tilleuls", and no programme gives an empty string.
    const label = [program?.get('code'), program?.get('libelle')].filter(Boolean).join(' ');
    return { estate, address, label, ...(await this.getHousingLevels(estate?.get('parentId'))) };
  }

  async getHousingLevels(idFloor: Id): Promise<HousingLevels> {
    // The levels are told by position, not by type: the start is taken for the floor, its parent
    // for the entrance, the next for the building. The id must therefore be a floor's, or the
    // codes land in the wrong fields.
    const nodes = await this.#estates.findWithAncestors([idFloor]);
    const floor = nodes.get(idFloor);
    const entrance = nodes.get(floor?.get('parentId'));
    const detail = entrance && (await this.#entrances.get({ id: entrance.get('id') }));
    return {
      floor: floor?.get('code') ?? null,
      stairs: entrance?.get('code') ?? null,
      building: nodes.get(entrance?.get('parentId'))?.get('code') ?? null,
      digicode: detail?.get('digicode') ?? null,
    };
  }

  /** The parent of the management unit above the housing's programme. */
  getIdCompanyByEstate(idHousing: Id): Promise<number | null> {
    return this.#companies.get(idHousing);
  }

  async getEstateAddress(estate: Estate): Promise<Estate> {
    return estate.attach('address', await this.#addresses.get({ id: estate.get('adresse') }));
  }

  /** Links the housing's detail and its ancestors of the given levels; for one that the tree lacks, its top. */
  async getHouseInfo(housing: Estate, levels?: number): Promise<Estate> {
    const [detail, ancestors] = await Promise.all([
      this.#houses.get({ id: housing.get('id') }),
      this.#estates.listAncestors(housing),
    ]);
    // Without a detail the argument is not evaluated either, so no kind of housing is read.
    detail?.attach('houseType', await this.#houseTypes.get({ id: detail.get('idHouseType') }));
    housing.attach('detail', detail);
    // Both 0 and no value mean the usual levels, 1 + 4 + 8 + 16 = 29. With 2 only the slice passes
    // the filter, as 2 & 1 and the other tests give 0.
    for (const [, type] of ANCESTORS.filter(([level]) => level & (levels || USUAL_LEVELS))) {
      // The first match wins, so the nodes must run from the housing upwards: with the top in
      // front, its null parent would end every climb at once.
      const ancestor = [housing, ...ancestors].find((node) => node.endsClimbTo(type));
      housing.attach(`${LEVEL_MAP[type]}Estate`, ancestor);
      if (ancestor && type === ESTATE_TYPE.ADDRESS) await this.#completeEntrance(ancestor);
    }
    return housing;
  }

  async getRoomInfo(id: number, info?: number): Promise<Room> {
    // An id that the cache does not know is an error here, not an empty field.
    const room = required(await this.#caches.get('room')?.get(id), 'Type de pièce');
    return room.attach('pictogram', await this.#pictogram(room.get('idPictogram'), info));
  }

  async getBuildingTradeInfo(id: number, info?: number): Promise<BuildingTrade> {
    const trade = required(await this.#caches.get('buildingTrade')?.get(id), 'Corps d’état');
    return trade.attach('pictogram', await this.#pictogram(trade.get('idPictogram'), info));
  }

  /**
   * Flags add up: 6 links both the unit and the category. Unlike for rooms and trades, no flag
   * means no link.
   */
  async getComponentInfo(id: number, info: number = INFO.NONE): Promise<Component> {
    const component = required(await this.#caches.get('component')?.get(id), 'Composant');
    if (info & INFO.COMPONENT_CATEGORY) {
      const category = await this.#caches.get('componentCategory')?.get(component.get('idComponentCategory'));
      component.attach('componentCategory', category);
    }
    if (info & INFO.MEASUREMENT_UNIT) {
      component.attach('measurementUnit', await this.#units.get({ id: component.get('idMeasurementUnit') }));
    }
    return component;
  }

  async #completeEntrance(entrance: Estate): Promise<void> {
    const [detail] = await Promise.all([
      this.#entrances.get({ id: entrance.get('id') }),
      this.getEstateAddress(entrance),
    ]);
    // A housing without a parent ends its own climb and arrives here as the entrance. Setting a
    // missing detail would then wipe the one that `getHouseInfo` has just linked.
    if (detail) entrance.set('detail', detail);
  }

  async #pictogram(id: number | null, info: number | undefined): Promise<Fichier | null | undefined> {
    // No value and 0 both ask for the pictogram; flags without its bit, such as 2, give null.
    return (info || INFO.PICTOGRAM) & INFO.PICTOGRAM ? this.#coreCaches.get('pictogram')?.get(id) : null;
  }
}
