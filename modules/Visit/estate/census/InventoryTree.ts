/*
 * Describes to the generic tree how rows of the catalogue, tenancies, estates and censuses link
 * into one graph, and keeps writes to that graph in order. The rules name a store for each
 * element, the keys by which it finds others and the lists that receive it in return. A census
 * leads to its programme node, then through nodes matched by parent estate to houses, rooms,
 * building trades and components. Saving and deleting share one queue, since saving a component
 * may first create the building trade that it belongs to.
 */
import Queue from 'orvane/base/Queue';
import type ServiceManager from 'orvane/manager/ServiceManager';
import TreeRuleConfig from 'cache/service/config/TreeRuleConfig';
import TreeGenerator, { type TreeSaveOptions } from 'cache/service/TreeGenerator';
import type Civility from 'core/entity/Civility';
import type Fichier from 'core/entity/Fichier';
import type Identity from 'core/entity/Identity';
import type Localization from 'core/entity/Localization';
import type MeasurementUnit from 'core/entity/MeasurementUnit';
import ESTATE_TYPE from 'estate/const/ESTATE_TYPE';
import type Address from 'estate/model/entity/Address';
import type AddressEstate from 'estate/model/entity/AddressEstate';
import type BuildingTrade from 'estate/model/entity/BuildingTrade';
import type Component from 'estate/model/entity/Component';
import type Equipment from 'estate/model/entity/Equipment';
import type Estate from 'estate/model/entity/Estate';
import type EstateFile from 'estate/model/entity/EstateFile';
import type HouseEstate from 'estate/model/entity/HouseEstate';
import type HouseType from 'estate/model/entity/HouseType';
import type HousingModel from 'estate/model/entity/HousingModel';
import type HousingModelEquipment from 'estate/model/entity/HousingModelEquipment';
import type HousingModelRooms from 'estate/model/entity/HousingModelRooms';
import type Room from 'estate/model/entity/Room';
import type RoomModel from 'estate/model/entity/RoomModel';
import type RoomModelComponent from 'estate/model/entity/RoomModelComponent';
import List from 'observer/List';
import SortedList from 'observer/SortedList';
import type Composition from 'rental/model/entity/Composition';
import { COMPOSITION_STATUS } from 'rental/model/entity/Composition';
import type Lease from 'rental/model/entity/Lease';
import type Visit from 'visit/base/entity/Visit';
import type VisitEquipment from 'visit/estate/entity/VisitEquipment';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import type VisitIE from 'visit/estate/entity/VisitIE';
import type VisitIEType from 'visit/estate/entity/VisitIEType';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import type VisitRoomMeter from 'visit/estate/entity/VisitRoomMeter';
import { below, byEquipment, byPlace, byRoom, byTrade } from 'visit/estate/sort/censusOrders';

/**
 * The keys are the names that the rules, `listElements`, `saveElement` and `deleteElement` use,
 * and each value is the entity handled under that name. A name added here needs a rule in
 * `censusRules` or in one of the parts that are spread into it.
 */
export interface CensusElements {
  localization: Localization;
  measurementUnit: MeasurementUnit;
  /**
   * Three names share the entity `Fichier`: each has its own rule, because each selects the files
   * of another `reftable`.
   */
  pictogram: Fichier;
  estateFilePhoto: Fichier;
  visitEstatePhoto: Fichier;
  equipment: Equipment;
  room: Room;
  roomModel: RoomModel;
  buildingTrade: BuildingTrade;
  component: Component;
  housingModel: HousingModel;
  housingModelEquipment: HousingModelEquipment;
  housingModelRoom: HousingModelRooms;
  roomModelComponent: RoomModelComponent;
  civility: Civility;
  identity: Identity;
  composition: Composition;
  lease: Lease;
  address: Address;
  addressEstate: AddressEstate;
  houseType: HouseType;
  houseEstate: HouseEstate;
  estateFile: EstateFile;
  estate: Estate;
  visitIEType: VisitIEType;
  visitIE: VisitIE;
  visit: Visit;
  visitEstate: VisitEstate;
  visitEquipment: VisitEquipment;
  visitRoom: VisitRoom;
  visitRoomMeter: VisitRoomMeter;
  visitRoomBuildingTrade: VisitRoomBuildingTrade;
  visitRoomComponent: VisitRoomComponent;
}

/** Censuses, each as the estate that it covers: from the programme down to what stands in a room. */
export default class InventoryTree extends TreeGenerator<CensusElements> {
  /**
   * Saves and deletions have to go through the same queue. With one queue each, a deletion could
   * run between the listing and the write of a save.
   */
  readonly #writes = new Queue();

  constructor(services: ServiceManager) {
    super(services, censusRules());
  }

  /** In turn, and upon all that is stored: a component brings its building trade unless the room has it by then. */
  override saveElement<N extends keyof CensusElements>(
    name: N,
    element: CensusElements[N],
    options?: TreeSaveOptions,
  ): Promise<unknown> {
    // The listing belongs inside the queued task. Done before queueing, it could be outdated by
    // the time the save gets its turn, for instance by a trade that the task ahead has just
    // created or deleted.
    return this.#writes.run(async () => {
      await this.listElements(name);
      return super.saveElement(name, element, options);
    });
  }

  /** The tree has to know: it would hang what is added later on an element that is deleted without it. */
  override deleteElement<N extends keyof CensusElements>(
    name: N,
    element: CensusElements[N],
  ): Promise<boolean> {
    // A save queued behind a deletion starts when the element has already left the tree. A
    // component saved right after its trade was deleted therefore gets a new trade instead of
    // joining the deleted one.
    return this.#writes.run(() => super.deleteElement(name, element));
  }
}

/**
 * A function, because `catalogue`, `tenancy` and `estates` are constants declared further down:
 * spreading them while the module loads would throw, whereas by the time a tree is constructed
 * they exist. The last rule relies on the one before it: a component looks up its trade in
 * `tradesOfRooms` by its room and the `idBuildingTrade` of its catalogue component, and
 * `autoCreate` fills the same two fields on a trade that has to be made. Both key lists must keep
 * the same order, room first.
 */
const censusRules = () =>
  new TreeRuleConfig<CensusElements>({
    ...catalogue,
    ...tenancy,
    ...estates,
    visitIEType: { store: 'visit/visitIEType-store', sort: false },
    visitIE: { store: 'visit/visitIE-store', sort: false, dependencies: ['visitIEType'] },
    visit: {
      store: 'visit-store',
      sort: 'visitIE.number',
      dependencies: [{ name: 'visitIE', key: 'id' }],
      init: { visitEstates: () => new List() },
    },
    visitEstate: {
      store: 'visitEstate-store',
      dependencies: [
        { name: 'estate', key: 'idPatrimoine' },
        {
          name: 'visit',
          key: 'idVisit',
          customName: 'visitParent',
          reverse: 'visitEstates',
          // Of all the nodes of a census, the programme alone hangs directly on the visit. The
          // others are placed by `link` below: a node of visit 9 whose estate has parent 6 looks
          // for the node with `idVisit` 9 and `idPatrimoine` 6. Without this condition each node
          // would also stand at the top of the census.
          condition: (node) => node.get('estate.type') === ESTATE_TYPE.PROGRAM,
        },
        { name: 'estateFile', key: 'idPatrimoine', customName: 'photo', extract: 'photo' },
        { name: 'visitEstatePhoto', key: 'id', customName: 'photo' },
      ],
      link: {
        name: 'visitEstateParent',
        reverse: 'visitEstates',
        keys: ['idVisit', 'estate.parentId'],
        hashMapKeys: ['idVisit', 'idPatrimoine'],
      },
      init: {
        // The order of the children depends on the estate that holds them, so the comparator is
        // made from this node's own estate. Below a type B estate, for example, doors go by
        // address, with 4 rue Haute before 12 rue Haute.
        visitEstates: (node: VisitEstate) => new SortedList(below(node.get('estate'))),
        // Sorted lists put an element that is added later in its place, so nobody has to sort
        // again after a save. This is also why the rules of rooms and equipments can do with
        // `sort: false`.
        visitRooms: () => new SortedList(byRoom),
        visitEquipments: () => new SortedList(byEquipment),
      },
    },
    visitEquipment: {
      store: 'visit/visitEquipment-store',
      sort: false,
      dependencies: [
        'equipment',
        { name: 'visitEstate', reverse: true },
        { name: 'visitEstate', customName: 'visitEstateParent' },
      ],
    },
    visitRoom: {
      store: 'visitRoom-store',
      sort: false,
      dependencies: ['room', { name: 'visitEstate', customName: 'visitEstateParent', reverse: true }],
      init: {
        // `byTrade` compares labels of the linked catalogue entry, not fields of the row itself. A
        // trade that the catalogue doesn't know comes before the labelled ones.
        visitRoomBuildingTrades: () => new SortedList(byTrade),
        visitRoomMeters: () => new SortedList(byPlace),
      },
    },
    visitRoomMeter: {
      store: 'visitRoomMeter-store',
      sort: false,
      dependencies: ['localization', 'measurementUnit', { name: 'visitRoom', reverse: true }],
    },
    visitRoomBuildingTrade: {
      store: 'visitRoomBuildingTrade-store',
      sort: false,
      dependencies: ['buildingTrade', { name: 'visitRoom', reverse: true }],
      sharedHashMaps: { tradesOfRooms: ['idVisitRoom', 'idBuildingTrade'] },
      init: { visitRoomComponents: () => new List() },
    },
    visitRoomComponent: {
      store: 'visitRoomComponent-store',
      sort: false,
      dependencies: [
        'localization',
        'component',
        'visitRoom',
        {
          name: 'visitRoomBuildingTrade',
          key: ['idVisitRoom', 'component.idBuildingTrade'],
          sharedHashMap: 'tradesOfRooms',
          reverse: true,
          autoCreate: { idVisitRoom: 'idVisitRoom', idBuildingTrade: 'component.idBuildingTrade' },
        },
      ],
    },
  });

/**
 * Picks the rules of the given names out of what the constructor of `TreeRuleConfig` takes; `&
 * object` removes `undefined` should that parameter be optional. In a literal of this type, a name
 * outside `N` is a compile error, so each part stays with its own elements.
 */
type Rules<N extends keyof CensusElements> = Pick<
  ConstructorParameters<typeof TreeRuleConfig<CensusElements>>[0] & object,
  N
>;

/**
 * `as const` keeps 'pictogram' a literal, which a plain `string` would not be where an element
 * name is expected. It has to stand above `catalogue`, which reads it while the module loads.
 */
const withPictogram = { name: 'pictogram', key: 'idPictogram' } as const;

/**
 * Reference data that censuses point to, and the housing models that fill empty houses. A model is
 * a small tree of its own: components hang on a model's room, rooms and equipments on the model.
 * Rooms are listed by `order`, and by `label` where that is equal.
 */
const catalogue: Rules<
  | 'localization'
  | 'measurementUnit'
  | 'pictogram'
  | 'equipment'
  | 'room'
  | 'roomModel'
  | 'buildingTrade'
  | 'component'
  | 'housingModel'
  | 'housingModelEquipment'
  | 'housingModelRoom'
  | 'roomModelComponent'
> = {
  localization: { store: 'localization-store', sort: 'label' },
  measurementUnit: { store: 'measurementUnit-store', sort: 'label' },
  pictogram: {
    store: 'core/file-store',
    sort: false,
    storeCache: { key: 'refid', where: { reftable: 'QN_PICTOGRAMS' } },
  },
  equipment: { store: 'estate/equipment-store', sort: 'label', dependencies: [withPictogram] },
  room: {
    store: 'room-store',
    sort: ['order', 'label'],
    dependencies: [withPictogram],
    init: { roomModels: () => [] },
  },
  roomModel: { store: 'roomModel-store', sort: 'label', dependencies: [{ name: 'room', reverse: true }] },
  buildingTrade: { store: 'buildingTrade-store', sort: 'label', dependencies: [withPictogram] },
  component: { store: 'component-store', sort: 'label', dependencies: ['measurementUnit'] },
  housingModel: { store: 'estate/housingModel-store', sort: 'label' },
  housingModelEquipment: {
    store: 'estate/housingModelEquipment-store',
    sort: false,
    dependencies: ['equipment', { name: 'housingModel', reverse: true }],
  },
  housingModelRoom: {
    store: 'estate/housingModelRooms-store',
    sort: false,
    dependencies: ['room', { name: 'housingModel', reverse: true }],
  },
  roomModelComponent: {
    store: 'roomModelComponent-store',
    sort: false,
    dependencies: ['component', { name: 'housingModelRoom', reverse: true }],
  },
};

/**
 * Leads from a lease through its agreement to the person shown as tenant. Several people can share
 * one `idAgreement`, so `isMainTenant` serves twice: `prefer` chooses whom the cache keeps for the
 * agreement, and `condition` leaves `tenant` unlinked if the one kept is not the main tenant after
 * all.
 */
const tenancy: Rules<'civility' | 'identity' | 'composition' | 'lease'> = {
  civility: { store: 'core/civility-store', sort: false },
  identity: { store: 'identity-store', sort: false, dependencies: [{ name: 'civility', key: 'idCivilite' }] },
  composition: {
    store: 'composition-store',
    sort: false,
    storeCache: { key: 'idAgreement', prefer: isMainTenant },
    dependencies: [{ name: 'identity', key: 'idTenant', customName: 'tenant', condition: isMainTenant }],
  },
  lease: {
    store: 'lease-store',
    sort: false,
    dependencies: [
      {
        name: 'estate',
        key: 'idHousing',
        reverse: 'lease',
        // An estate has one `lease`, but its former leases are stored too. With one that ended on
        // 2020-03-01 and one running since 2020-03-02, just the second is linked; without the
        // condition the ended one could take its place.
        condition: (lease) => isRunning(lease.get('startDate'), lease.get('endDate')),
      },
      { name: 'composition', key: 'idAgreement' },
    ],
  },
};

/**
 * The estates themselves, apart from any census. Two tables can supply the `detail` of an estate,
 * both under the estate's own id. `estateFile` is cached by `idEstate` so that a census node can
 * reach the estate's photo through its `idPatrimoine`.
 */
const estates: Rules<
  | 'address'
  | 'addressEstate'
  | 'houseType'
  | 'houseEstate'
  | 'estateFile'
  | 'estateFilePhoto'
  | 'visitEstatePhoto'
  | 'estate'
> = {
  address: { store: 'address-store', sort: false },
  addressEstate: {
    store: 'addressEstate-store',
    sort: false,
    dependencies: [{ name: 'identity', key: 'idCaretaker', customName: 'caretaker' }],
  },
  houseType: { store: 'houseType-store', sort: false },
  houseEstate: { store: 'houseEstate-store', sort: false, dependencies: ['houseType'] },
  estateFilePhoto: photosOf('QN_PATRIMOINES_FICHIERS'),
  visitEstatePhoto: photosOf('QN_VISIT_ESTATES'),
  estateFile: {
    store: 'estateFile-store',
    sort: false,
    storeCache: { key: 'idEstate' },
    dependencies: [{ name: 'estateFilePhoto', key: 'id', customName: 'photo' }],
  },
  estate: {
    store: 'estate-store',
    dependencies: [
      { name: 'addressEstate', key: 'id', customName: 'detail' },
      { name: 'houseEstate', key: 'id', customName: 'detail' },
      { name: 'address', key: 'adresse' },
    ],
    link: { name: 'parentEstate', keys: ['parentId'] },
  },
};

/**
 * Selects the JPEG files attached to rows of one table, keyed by the id of the row they belong to.
 * `donnees`, the content, is left out of the cache and fetched when asked for, so listing many
 * estates doesn't load their pictures.
 */
function photosOf(reftable: string) {
  const where = { reftable, type: 'image/jpeg' };
  return {
    store: 'core/file-store',
    sort: false,
    storeCache: { key: 'refid', where, without: 'donnees' },
  } as const;
}

/**
 * The status alone is not enough, since a main signatory who has moved out keeps it. Someone who
 * left on 2023-01-31 fails here, while one with the same status and the departure '0000-00-00'
 * passes.
 */
function isMainTenant(person: Composition): boolean {
  const isMain = person.get('status') === COMPOSITION_STATUS.MAIN_SIGNATORY;
  return isMain && isRunning(person.get('ingoingDate'), person.get('outgoingDate'));
}

/**
 * The end '0000-00-00' means that none is set, and counts as still running. A null becomes '',
 * which `Date.parse` turns into NaN; comparisons with NaN are false, so a missing start or a null
 * end gives false. The answer holds for the moment of the call: what is linked by it is not
 * checked again as time passes.
 */
function isRunning(start: string | null, end: string | null): boolean {
  const now = Date.now();
  return Date.parse(start ?? '') < now && (end === '0000-00-00' || Date.parse(end ?? '') > now);
}
