import type { PlainRoute, RouteName } from 'orvane/manager/routes';
import type { OrientationFunction } from 'orvane/manager/SystemManager';
import { PUBLIC_TILES } from 'platform/map/tiles';
import { getRotationPlugin } from 'platform/plugin/rotation';
import APPLICATION_NAME from 'core/const/APPLICATION_NAME';
import routes from './routes';

/** A smartphone stays upright; a tablet turns freely. */
const orientationFunction: OrientationFunction = (environment, { Device }) => {
  const device = environment.get('device');
  console.log(`device ${String(device)}`);
  const locked = device === Device.SMARTPHONE;
  getRotationPlugin()?.setOrientation(locked, locked ? 'portrait' : 'landscape', () => {
    console.log(`Orientation setted to : ${locked ? 'FIXED' : 'AUTO'}`);
  });
};

const stylesheet = (name: string) => `public/modules/Edition/EDL/xsl/${name}.xsl`;

/** The settings that a deployment supplies, taken from the build's environment. */
const deployment = import.meta.env;

/** "origin" stands for the server that the page itself comes from. */
const server: unknown = deployment['VITE_SERVER_URL'];

/** The settings of the application, a section for each part that needs some. */
export default {
  routeConfig: { routes, gateRoute: 'verif-auth-admin' satisfies PlainRoute },
  /** For plugins of the application; none is named yet. */
  pluginConfig: { plugins: [{ name: '' }] },
  systemConfig: { orientationFunction },
  viewConfig: {
    helpers: [
      { name: 'date', helper: 'core/view/helper/DateHelper' },
      { name: 'time', helper: 'core/view/helper/TimeHelper' },
      { name: 'floor', helper: 'estate/view/helper/FloorHelper' },
      { name: 'elapsed-time', helper: 'core/view/helper/ElapsedTimeHelper' },
      { name: 'validatedRoomCount', helper: 'visit/view/helper/ValidatedRoomCountHelper' },
      { name: 'pictogram', helper: 'core/view/helper/PictogramHelper' },
      { name: 'image', helper: 'core/view/helper/ImageHelper' },
      { name: 'form', helper: 'core/view/helper/FormHelper' },
      { name: 'state-color', helper: 'invOfFix/view/helper/StateColorHelper' },
      { name: 'validation-animation', helper: 'core/view/helper/ValidationHelper' },
      { name: 'visit-if-header', helper: 'visit/invOfFix/view/helper/VisitIfHeaderHelper' },
      { name: 'form-filling', helper: 'core/view/helper/FormFillingHelper' },
      { name: 'number', helper: 'core/view/helper/NumberHelper' },
      { name: 'core/phone-number', helper: 'core/view/helper/PhoneNumberHelper' },
      { name: 'visit-work-calculation', helper: 'visit/view/helper/VisitWorkCalculationHelper' },
      { name: 'visit-read-only', helper: 'visit/view/helper/VisitReadOnlyHelper' },
      { name: 'countHouses', helper: 'visit/estate/helper/CountHousesHelper' },
      { name: 'countHouseElements', helper: 'visit/estate/helper/CountHouseElementsHelper' },
      { name: 'visit/estate/countCommonArea', helper: 'visit/estate/helper/CountCommonAreaHelper' },
      { name: 'visit/estate/floor-attr', helper: 'visit/estate/helper/FloorAttrHelper' },
      { name: 'visit/estate/house-area', helper: 'visit/estate/helper/HouseAreaHelper' },
    ],
  },
  loaderConfig: {
    /**
     * In the order in which their service lists are read: a later service replaces an earlier one of its name. The
     * sign-in screen waits for those that it needs; the others come while the inspector types.
     */
    packages: [
      { name: 'orvane', services: true, atStart: true },
      { name: 'DeviceInterface', services: true, atStart: true },
      { name: 'auth', services: true, atStart: true },
      { name: 'synchro', services: true, atStart: true },
      { name: 'app', services: true },
      { name: 'invOfFix', services: true },
      { name: 'estate', services: true },
      { name: 'work', services: true },
      { name: 'visit', services: true },
      { name: 'core', services: true },
      { name: 'param-manager', services: true },
      { name: 'edition', services: true },
      { name: 'dilapidation', services: true },
      { name: 'rental', services: true },
      { name: 'config', services: true },
      { name: 'dump', services: true },
      { name: 'hardware', services: true },
      { name: 'statement', services: true },
      { name: 'debug', services: true },
    ],
  },
  db: { name: 'duravuvuzudi', size: 10 * 1024 * 1024 },
  sync: {
    /** The keys under which the inspector's credentials are kept on the device, supplied with each deployment. */
    authKey: deployment['VITE_AUTH_KEY'],
    authValueKey: deployment['VITE_AUTH_VALUE_KEY'],
    authKeyName: 'test_USER',
    url: server === 'origin' ? location.origin : (server ?? '<host>'),
    back: 'Home' satisfies PlainRoute,
    version: () => import('./version'),
  },
  dump: { back: 'config' satisfies PlainRoute, filename: 'dump.json', zipname: 'dump.zip' },
  /** The account of a developer's own debugging, if any. */
  debug: {
    username: deployment['VITE_DEBUG_USERNAME'] ?? '',
    password: deployment['VITE_DEBUG_PASSWORD'] ?? '',
  },
  auth: { home: 'Home' satisfies PlainRoute, config: 'config' satisfies PlainRoute },
  version: {
    framework: '2.0.0',
    shell: '1.0.0',
    toolkit: '1.0.0',
    application: { name: APPLICATION_NAME, id: 'IF', version: '1.0.0' },
  },
  /** Road maps. Whoever runs the public servers asks for a name on the map and for few requests. */
  map: {
    /** The middle of France. */
    center: { latitude: 46.6, longitude: 2.4 },
    tiles: deployment['VITE_MAP_TILES'] ?? PUBLIC_TILES,
    geocoder: deployment['VITE_MAP_GEOCODER'] ?? 'https://nominatim.openstreetmap.org/search',
    attribution: '© les contributeurs d’OpenStreetMap',
    attributionAddress: 'https://www.openstreetmap.org/copyright',
  },
  device: { photo: { quality: 85, width: 1600, height: 1200 } },
  config: { back: 'auth' satisfies PlainRoute },
  edition: {
    back: 'MeetingDetail' satisfies RouteName,
    filename: {
      observations: 'CS.pdf',
      keys_meters: 'CC.pdf',
      tenant_works: 'RL.pdf',
      tenant_works_keys: 'RC.pdf',
      withdrawal_orders: 'BR.pdf',
      final_statement: 'DD.pdf',
      all: 'AL.pdf',
      observation_annex: 'AN.pdf',
    },
    /** For whoever looks for them: each document brings its stylesheet along, and none is read by its path. */
    xsl: {
      observations: stylesheet('constat'),
      keys_meters: stylesheet('keys_meters'),
      tenant_works: stylesheet('tenant_works'),
      tenant_works_keys: stylesheet('tenant_works_keys'),
      withdrawal_orders: stylesheet('withdrawal_orders'),
      final_statement: stylesheet('final_statement'),
      all: stylesheet('All'),
      observation_annex: stylesheet('observation_annex'),
    },
  },
};
