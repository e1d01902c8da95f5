/*
 * Builds a sample visit in memory: a programme with its tranche, buildings, entrances, floors and
 * homes, and the rooms, fittings, meters and equipment on them. Nested calls run from the inside
 * out, so children exist before their parent, and each builder then sets the links that lead back
 * up. Ids come from one counter shared by the whole module. The homes differ on purpose-relevant
 * points, being finished, surveyed, let or vacant, so callers can find each case in one tree.
 */
import Civility from 'core/entity/Civility';
import Fichier from 'core/entity/Fichier';
import Identity from 'core/entity/Identity';
import Localization from 'core/entity/Localization';
import MeasurementUnit from 'core/entity/MeasurementUnit';
import { samplePictures } from 'core/widget/samplePictures';
import Address from 'estate/model/entity/Address';
import AddressEstate from 'estate/model/entity/AddressEstate';
import BuildingTrade from 'estate/model/entity/BuildingTrade';
import Component from 'estate/model/entity/Component';
import Equipment from 'estate/model/entity/Equipment';
import Estate from 'estate/model/entity/Estate';
import HouseEstate from 'estate/model/entity/HouseEstate';
import HouseType from 'estate/model/entity/HouseType';
import Room from 'estate/model/entity/Room';
import RoomModel from 'estate/model/entity/RoomModel';
import List from 'observer/List';
import Composition from 'rental/model/entity/Composition';
import Lease from 'rental/model/entity/Lease';
import Visit from 'visit/base/entity/Visit';
import { nodesFrom } from 'visit/estate/census/walk';
import VisitEquipment from 'visit/estate/entity/VisitEquipment';
import VisitEstate from 'visit/estate/entity/VisitEstate';
import VisitIE from 'visit/estate/entity/VisitIE';
import VisitIEType from 'visit/estate/entity/VisitIEType';
import VisitRoom from 'visit/estate/entity/VisitRoom';
import VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import VisitRoomMeter from 'visit/estate/entity/VisitRoomMeter';

/**
 * Never reset, so ids go on rising from one census to the next and no two calls share any. They
 * follow the order of evaluation: on the first call the green space's Room gets 1, its VisitRoom 2
 * and its two meters 3 and 4. Do not rely on a fixed id in a test.
 */
let lastId = 0;

/**
 * A non-empty string, so code that merely tests whether a decommissioning date is present will
 * take it as set.
 */
const NEVER = '0000-00-00';
/**
 * A rank beyond the samples gives a file whose content is null, not an error.
 */
const picture = (rank: number) =>
  new Fichier().fromArray({ type: 'image/svg+xml', donnees: samplePictures[rank]?.get('donnees') ?? null });

/** A house front under the sky. */
const FRONT = new Fichier().fromArray({
  type: 'image/svg+xml',
  donnees: btoa(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 640 480"><defs>
    <pattern id="w" width="82" height="86" patternUnits="userSpaceOnUse" x="118" y="112">
      <path fill="#f6f0e2" d="M12 8h50v64H12z"/><path fill="#5f8299" d="M17 13h18v54H17zM39 13h18v54H39z"/>
      <path fill="#9a8f7c" d="M8 72h58v5H8z"/></pattern></defs>
    <path fill="#b9d6e8" d="M0 0h640v480H0z"/><path fill="#e9f1f4" d="M0 190q140-60 300 0t340-30v320H0z"/>
    <path fill="#8ba46f" d="M0 400h640v80H0z"/><path fill="#d9c7a6" d="M110 96h426v330H110z"/>
    <path fill="#7a4b3a" d="M96 100l40-52h374l40 52z"/><path fill="url(#w)" d="M118 112h410v258H118z"/>
    <path fill="#4a3328" d="M294 352h58v74h-58z"/><path fill="#c9c4b8" d="M0 426h640v20H0z"/></svg>`),
});

/**
 * Within this module the name hides the DOM's global Node type.
 */
interface Node {
  finished?: 0 | 1;
  rooms?: VisitRoom[];
  equipments?: VisitEquipment[];
  photo?: Fichier;
  /**
   * Spread last into the Estate, so a field given here wins over the defaults, dates included.
   */
  estate?: Parameters<Estate['fromArray']>[0];
  below?: VisitEstate[];
}

/** A node of the estate with what hangs on it, linked as the census links it. */
function node(
  type: string,
  code: string,
  libelle: string,
  { finished = 0, rooms = [], equipments = [], photo, estate, below = [] }: Node = {},
): VisitEstate {
  // The counter rises once per node, as the VisitEstate takes over the id of its Estate.
  const own = new Estate().fromArray({
    id: ++lastId,
    type,
    code,
    libelle,
    commissioningDate: '1998-07-01',
    decommissioningDate: NEVER,
    ...estate,
  });
  const visitEstate = new VisitEstate().fromArray({
    id: own.get('id'),
    finished,
    estate: own,
    photo: photo ?? null,
    visitRooms: new List(rooms),
    visitEquipments: new List(equipments),
    visitEstates: new List(below),
  });
  // The links upward can be set only now that the parent exists. Without them a room or a child
  // could be reached from above but could not find its way back.
  for (const room of rooms) room.set('visitEstateParent', visitEstate);
  for (const equipment of equipments) equipment.set('visitEstateParent', visitEstate);
  for (const child of below) {
    child.set('visitEstateParent', visitEstate);
    // The Estate entities form a tree of their own, beside that of the VisitEstates, and here it
    // is linked upward alone. The topmost node gets no parent from this function.
    child.get('estate')?.set('parentEstate', own);
  }
  return visitEstate;
}

type Line = readonly [label: string, quantity: number, unit: string, place: string];

/**
 * Each call makes a new entity, so two lines in "U" have equal codes but not the same unit object.
 */
const unitOf = (code: string) => new MeasurementUnit().fromArray({ code });
const placeOf = (label: string) => new Localization().fromArray({ label });

/**
 * The keys of fittings are the trades' labels, and each gives one VisitRoomBuildingTrade with its
 * lines. The values in more are applied last and replace the defaults: the toilets pass a null
 * livingArea and keep their floorArea of 1.4.
 */
function room(
  code: string,
  label: string,
  area: number,
  fittings: Readonly<Record<string, readonly Line[]>> = {},
  more: Parameters<VisitRoom['fromArray']>[0] = {},
): VisitRoom {
  const kind = new Room().fromArray({
    id: ++lastId,
    code,
    label,
    color1: COLORS[code] ?? null,
    pictogram: picture(2),
    roomModels: [new RoomModel()],
  });
  // The wall meter is three times the area, rounded to a whole number: a kitchen of 9.5 gives 28.5
  // and so 29, while its floor meter keeps 9.5.
  const visitRoom = new VisitRoom().fromArray({
    id: ++lastId,
    room: kind,
    floorArea: area,
    livingArea: area,
    height: 2.5,
    commissioningDate: '1998-07-01',
    decommissioningDate: NEVER,
    visitRoomMeters: new List([meter('SOL', area), meter('MUR', Math.round(area * 3))]),
    ...more,
  });
  // Object.entries keeps the order in which these labels were written, so a kitchen has Menuiserie
  // before Plomberie.
  const trades = Object.entries(fittings).map(([trade, lines]) => {
    const visitTrade = new VisitRoomBuildingTrade().fromArray({ id: ++lastId, visitRoom });
    // The code is made from the label's first three letters, as "Plomberie" gives "PLO"; labels
    // that begin alike would share a code.
    visitTrade.set(
      'buildingTrade',
      new BuildingTrade().fromArray({ code: trade.slice(0, 3).toUpperCase(), label: trade }),
    );
    // A component points both to its room and to its trade within that room, so the two links must
    // agree.
    const components = lines.map(([name, quantity, unit, place]) =>
      new VisitRoomComponent().fromArray({
        id: ++lastId,
        visitRoom,
        visitRoomBuildingTrade: visitTrade,
        component: new Component().fromArray({
          code: name.slice(0, 3).toUpperCase(),
          label: name,
          measurementUnit: unitOf(unit),
        }),
        localization: placeOf(place),
        quantity,
        commissioningDate: '2011-03-14',
        decommissioningDate: NEVER,
      }),
    );
    return visitTrade.set('visitRoomComponents', new List(components));
  });
  // The meters were made while the room's own values were being put together, before there was a
  // room to point to.
  for (const each of visitRoom.get('visitRoomMeters') ?? []) each.set('visitRoom', visitRoom);
  return visitRoom.set('visitRoomBuildingTrades', new List(trades));
}

function meter(place: string, quantity: number): VisitRoomMeter {
  return new VisitRoomMeter().fromArray({
    id: ++lastId,
    localization: placeOf(place),
    measurementUnit: unitOf('m²'),
    quantity,
  });
}

/**
 * Left without a parent here; node sets it when the equipment is attached.
 */
function equipment(code: string, label: string, rank: number): VisitEquipment {
  return new VisitEquipment().fromArray({
    id: ++lastId,
    equipment: new Equipment().fromArray({ code, label, pictogram: picture(rank) }),
    quantity: 1,
    commissioningDate: '2011-03-14',
    decommissioningDate: NEVER,
  });
}

/**
 * Read by room, though declared below it. That works because no room is built while the module
 * loads; a call above this line at load time would throw. Codes that are not listed, such as "WC",
 * get a null colour.
 */
const COLORS: Readonly<Record<string, string>> = { CUI: '#a35430', SEJ: '#4d7a3a', HAL: '#2f6f8f' };

/**
 * Shared as plain data by kitchens, living rooms and halls; room makes separate entities from it
 * each time.
 */
const JOINERY: readonly Line[] = [
  ['Porte intérieure', 1, 'U', 'Entrée'],
  ['Fenêtre PVC double vitrage', 2, 'U', 'Façade sud'],
];
const PLUMBING: readonly Line[] = [
  ['Évier inox', 1, 'U', 'Plan de travail'],
  ['Mitigeur', 1, 'U', 'Évier'],
  ['Canalisation apparente', 3.5, 'ml', 'Mur nord'],
];

/**
 * An empty tenant stands for a vacant home and gives a null lease. With surveyed false the home
 * has neither rooms nor equipment, whether it is let or not. The finished flag goes to the home
 * and to each of its rooms alike.
 */
function house(
  code: string,
  libelle: string,
  tenant: string,
  finished: 0 | 1 = 0,
  surveyed = true,
): VisitEstate {
  const identity = new Identity().fromArray({
    nom: tenant,
    prenom: 'Camille',
    telephoneMobile: '0639980708',
    telephoneDomicile: '02 61 91 12 34',
    email: 'camille@courriel.example',
  });
  const detail = new HouseEstate().set(
    'houseType',
    new HouseType().fromArray({ code: 'T3', label: 'Trois pièces' }),
  );
  const lease = new Lease().set('composition', new Composition().set('tenant', identity));
  return node('L', code, libelle, {
    finished,
    estate: { detail, lease: tenant ? lease : null },
    rooms: surveyed
      ? [
          room('CUI', 'Cuisine', 9.5, { Menuiserie: JOINERY, Plomberie: PLUMBING }, { finished }),
          room('SEJ', 'Séjour', 21.25, { Menuiserie: JOINERY }, { finished }),
          room('WC', 'Toilettes', 1.4, {}, { finished, livingArea: null }),
        ]
      : [],
    equipments: surveyed
      ? [equipment('DAAF', 'Détecteur de fumée', 1), equipment('CE', 'Chauffe-eau électrique', 3)]
      : [],
  });
}

/**
 * Each floor has a landing, even the basement, which has no homes below it.
 */
function floor(code: string, libelle: string, below: VisitEstate[]): VisitEstate {
  return node('E', code, libelle, {
    below,
    rooms: [room('PAL', 'Palier', 6, { Électricité: [['Luminaire', 2, 'U', 'Plafond']] })],
  });
}

/**
 * The caretaker decides two things: it is stored in the address detail, and its presence adds the
 * photo. With null the entrance has neither.
 */
function entrance(code: string, rue1: string, caretaker: Identity | null, below: VisitEstate[]): VisitEstate {
  const address = new Address().fromArray({ rue1, codePostal: '44210', ville: 'Pornic' });
  const detail = new AddressEstate().fromArray({ digicode: '2961A', caretaker });
  // The hall is finished while its entrance keeps the default of 0, so a finished room does not
  // imply a finished node.
  const hall = room(
    'HAL',
    'Hall',
    14,
    { Menuiserie: JOINERY },
    { finished: 1, comment: 'Boîtes aux lettres à refixer.' },
  );
  const photo = caretaker ? { photo: FRONT } : {};
  // The second fromArray adds the coordinates to the VisitEstate, not to its Estate, and hands the
  // same node back.
  return node('A', code, rue1, { below, estate: { address, detail }, rooms: [hall], ...photo }).fromArray({
    latitude: 47.1153,
    longitude: -2.1031,
  });
}

/** For samples and tests: a census as its graph links it, in memory alone. */
export function sampleCensus(status = 'E', typeCode = 'ALL'): Visit {
  // One phone number is written with spaces and the other without, so display code meets both
  // forms.
  const caretaker = new Identity().fromArray({
    nom: 'Le Goff',
    prenom: 'Yann',
    telephoneTravail: '0261911122',
    telephoneMobile: '06 39 98 11 22',
    civility: new Civility().set('abbreviation', 'M.'),
  });
  // Six homes cover the cases: A001 and A002 are finished, A101 is surveyed but open, A102 is
  // vacant, and A201 and B001 are let but not surveyed. The floor code "RDC" occurs in both
  // buildings, so a code alone does not identify a node.
  const programme = node('P', 'SA', 'Les Salines', {
    photo: FRONT,
    rooms: [room('ESV', 'Espaces verts', 640)],
    below: [
      node('T', 'SA1', 'Tranche 1', {
        below: [
          node('B', 'A', 'Bâtiment A', {
            below: [
              entrance('1', '8 rue des Saulniers', caretaker, [
                floor('SS', '-1', []),
                floor('RDC', 'RDC', [
                  house('A001', 'Appartement A001', 'Roy', 1),
                  house('A002', 'Appartement A002', 'Morvan', 1),
                ]),
                floor('1', '1', [
                  house('A101', 'Appartement A101', 'Jolivet'),
                  house('A102', 'Appartement A102', '', 0, false),
                ]),
                floor('2', '2', [
                  house('A201', 'Appartement A201', 'de La Rochefoucauld-Montmorency', 0, false),
                ]),
              ]),
            ],
          }),
          node('B', 'B', 'Bâtiment B', {
            below: [
              entrance('2', '10 rue des Saulniers', null, [
                floor('RDC', 'RDC', [house('B001', 'Appartement B001', 'Ferreira', 0, false)]),
              ]),
            ],
          }),
        ],
      }),
    ],
  });
  const visit = new Visit().fromArray({
    id: ++lastId,
    status,
    label: '5010',
    visitDate: '2026-03-12',
    comment: 'Recensement des logements et des parties communes. Passe à retirer chez le gardien.',
    visitIE: new VisitIE().fromArray({ number: 1, visitIEType: new VisitIEType().set('code', typeCode) }),
    visitEstates: new List([programme]),
  });
  // The programme hangs on the visit itself, through visitParent, and has no visitEstateParent; a
  // walk upward ends here. The link has to wait until the visit exists.
  programme.fromArray({ visitParent: visit, latitude: 47.1151, longitude: -2.1034 });
  return visit;
}

/** The nodes of one level, in their order. */
export function nodesOf(visit: Visit, type: string): VisitEstate[] {
  // The type belongs to the linked Estate, hence the dotted path. "L" picks the homes, "E" the
  // floors and "A" the entrances.
  return nodesFrom(visit).filter((each) => each.get('estate.type') === type);
}
