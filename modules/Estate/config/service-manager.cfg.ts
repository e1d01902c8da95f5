/*
 * Registers the stores and services that deal with estates, their addresses, rooms and equipment.
 * The `tables` object is the starting point: the store services are made from it, and their types
 * are derived from it as well. Nine of the stores then feed one cache manager, which
 * `estate-service` receives beside the stores themselves. The service classes are imported here as
 * types only and loaded by a dynamic import, whereas entities and stores are loaded with this
 * module. Some dependencies, such as `measurementUnit-store` and `cache-manager/core`, are not
 * declared in this list and have to be registered beside it.
 */
import type Cache from 'orvane/base/Cache';
import { table, tableServices, type Tables } from 'orvane/db/table';
import { service, type ServiceList } from 'orvane/manager/config/ServiceConfig';
import type CacheManager from 'cache/service/CacheManager';
import Address from 'estate/model/entity/Address';
import AddressEstate from 'estate/model/entity/AddressEstate';
import BuildingTrade from 'estate/model/entity/BuildingTrade';
import Component from 'estate/model/entity/Component';
import ComponentCategory from 'estate/model/entity/ComponentCategory';
import Equipment from 'estate/model/entity/Equipment';
import Estate from 'estate/model/entity/Estate';
import EstateFile from 'estate/model/entity/EstateFile';
import EstateRoom from 'estate/model/entity/EstateRoom';
import EstateRoomComponent from 'estate/model/entity/EstateRoomComponent';
import HouseEstate from 'estate/model/entity/HouseEstate';
import HouseType from 'estate/model/entity/HouseType';
import HousingModel from 'estate/model/entity/HousingModel';
import HousingModelEquipment from 'estate/model/entity/HousingModelEquipment';
import HousingModelRooms from 'estate/model/entity/HousingModelRooms';
import Room from 'estate/model/entity/Room';
import RoomModel from 'estate/model/entity/RoomModel';
import RoomModelComponent from 'estate/model/entity/RoomModelComponent';
import type EstateService from 'estate/model/service/EstateService';
import type LogoService from 'estate/model/service/LogoService';
import type PhotoService from 'estate/model/service/PhotoService';
import type RoomModelService from 'estate/model/service/RoomModelService';
import AddressStore from 'estate/model/store/AddressStore';
import BuildingTradeStore from 'estate/model/store/BuildingTradeStore';
import ComponentStore from 'estate/model/store/ComponentStore';
import EstateStore from 'estate/model/store/EstateStore';
import RoomModelStore from 'estate/model/store/RoomModelStore';
import RoomStore from 'estate/model/store/RoomStore';

/**
 * Each key is the stem of a service name: `address` is what the dependencies below call
 * "address-store", so renaming a key means renaming it there too. The second argument is either a
 * store class or just the name of a table. The third, where there is one, pairs attributes of the
 * entity with columns: `floorArea` of a `HouseEstate` goes with SURF_REEL.
 */
const tables = {
  address: table(Address, AddressStore),
  estate: table(Estate, EstateStore),
  room: table(Room, RoomStore),
  buildingTrade: table(BuildingTrade, BuildingTradeStore),
  component: table(Component, ComponentStore),
  componentCategory: table(ComponentCategory, 'QN_COMPONENT_CATEGORIES'),
  addressEstate: table(AddressEstate, 'QN_DETAILPAT_TYPE_A', { idCaretaker: 'ID_GARDIEN' }),
  houseEstate: table(HouseEstate, 'QN_DETAILPAT_TYPE_L', {
    idHouseType: 'ID_TYPE_LOGEMENT',
    idHouseCategory: 'ID_CATEGORIE_LOGEMENT',
    floorArea: 'SURF_REEL',
    livingArea: 'SURF_HABI',
    surfaceRegime: 'SURF_REGIME',
    usefulArea: 'SURF_UTILE',
    correctedArea: 'SURF_CORRIGE',
  }),
  houseType: table(HouseType, 'QN_TYPES_LOGEMENTS', { label: 'LIBELLE' }),
  roomModel: table(RoomModel, RoomModelStore),
  roomModelComponent: table(RoomModelComponent, 'QN_ROOM_MODEL_COMPONENTS'),
  estateFile: table(EstateFile, 'QN_PATRIMOINES_FICHIERS', { idEstate: 'ID_PATRIMOINE' }),
  'estate/equipment': table(Equipment, 'QN_EQUIPMENTS'),
  'estate/housingModel': table(HousingModel, 'QN_HOUSING_MODELS', { idCompany: 'ID_SOCIETE' }),
  'estate/housingModelEquipment': table(HousingModelEquipment, 'QN_HOUSING_MODEL_EQUIPMENTS'),
  'estate/housingModelRooms': table(HousingModelRooms, 'QN_HOUSING_MODEL_ROOMS'),
  'estate/estateRoom': table(EstateRoom, 'QN_ESTATE_ROOMS'),
  'estate/estateRoomComponent': table(EstateRoomComponent, 'QN_ESTATE_ROOM_COMPONENTS'),
};

/**
 * Null is part of the cached type, so whoever reads one of these caches by its number has to be
 * ready for it.
 */
type ById<E> = Cache<number, E | null>;

/**
 * Covers the first nine tables; the room models, the estate files and the tables prefixed with
 * "estate/" have no cache here. The factory below is checked against these keys, so a new cache
 * needs a line here, a dependency, a parameter and an entry in the factory's object.
 */
interface EstateCaches {
  address: ById<Address>;
  estate: ById<Estate>;
  room: ById<Room>;
  buildingTrade: ById<BuildingTrade>;
  component: ById<Component>;
  componentCategory: ById<ComponentCategory>;
  addressEstate: ById<AddressEstate>;
  houseEstate: ById<HouseEstate>;
  houseType: ById<HouseType>;
}

/**
 * Merged by TypeScript into the `Services` interface of the service manager, which is how a name
 * such as "estate-service" gets its type wherever it is looked up. This registers nothing at run
 * time: a name added here also needs its `service` entry in the list below.
 */
declare module 'orvane/manager/ServiceManager' {
  // The store types follow from `tables`, so a new table needs no line of its own here; the other
  // services are written out by hand.
  interface Services extends Tables<typeof tables> {
    'cache-manager/estate': CacheManager<EstateCaches>;
    'estate-service': EstateService;
    'estate/logo-service': LogoService;
    'estate/photo-service': PhotoService;
    'roomModel-service': RoomModelService;
  }
}

/**
 * Each class stands behind a function that imports it, so its module is not loaded by merely
 * reading this list. `satisfies` checks the entries against `ServiceList` and still keeps their
 * exact type.
 */
export default [
  ...tableServices(tables),
  service('cache-manager/estate', () => import('cache/service/CacheManager'), {
    dependencies: [
      'address-store',
      'estate-store',
      'room-store',
      'buildingTrade-store',
      'component-store',
      'componentCategory-store',
      'addressEstate-store',
      'houseEstate-store',
      'houseType-store',
    ],
    // The parameters after `Manager` take the dependencies by position, not by name:
    // "address-store" arrives as `addresses`, "addressEstate-store", the seventh, as `entrances`,
    // and "houseType-store", the last, as `types`. A dependency put in the middle of the list
    // needs its parameter at the same place, or every later store would land under the wrong name.
    factory: (Manager, addresses, estates, rooms, trades, components, categories, entrances, houses, types) =>
      new Manager<EstateCaches>({
        address: addresses.cacheById(),
        estate: estates.cacheById(),
        room: rooms.cacheById(),
        buildingTrade: trades.cacheById(),
        component: components.cacheById(),
        componentCategory: categories.cacheById(),
        addressEstate: entrances.cacheById(),
        houseEstate: houses.cacheById(),
        houseType: types.cacheById(),
      }),
  }),
  service('estate-service', () => import('estate/model/service/EstateService'), {
    dependencies: [
      'estate-store',
      'address-store',
      'houseEstate-store',
      'houseType-store',
      'addressEstate-store',
      'measurementUnit-store',
      'cache-manager/estate',
      'cache-manager/core',
    ],
  }),
  service('estate/logo-service', () => import('estate/model/service/LogoService'), {
    dependencies: ['fichier-store', 'estateFile-store'],
  }),
  service('estate/photo-service', () => import('estate/model/service/PhotoService'), {
    dependencies: ['core/file-service'],
  }),
  service('roomModel-service', () => import('estate/model/service/RoomModelService'), {
    dependencies: [
      'component-store',
      'localization-store',
      'roomModel-store',
      'roomModelComponent-store',
      'measurementUnit-store',
      'buildingTrade-store',
    ],
  }),
] satisfies ServiceList;
