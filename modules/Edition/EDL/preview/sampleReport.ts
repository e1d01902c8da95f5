/*
 * Builds made-up reports in memory, out of real entities and without a database. The rooms are
 * made once, when the module loads, while the visit, keys, meters and repairs are made anew at
 * each call. Small builders at the end turn plain values into entities, splitting what belongs to
 * the catalogue from what was noted during the visit. `sampleReport` gives a full flat and
 * `emptyReport` a visit with nothing in it.
 */
import List from 'observer/List';
import type GeneralState from 'core/entity/GeneralState';
import MeasurementUnit from 'core/entity/MeasurementUnit';
import Vat from 'core/entity/Vat';
import { showsKeyPrices } from 'edition/EDL/report/totals';
import type { Previewed } from 'edition/interface/PreviewAdapterInterface';
import BuildingTrade from 'estate/model/entity/BuildingTrade';
import Component from 'estate/model/entity/Component';
import Room from 'estate/model/entity/Room';
import Key from 'invOfFix/model/entity/Key';
import MeterType from 'invOfFix/model/entity/MeterType';
import { STATES } from 'invOfFix/widget/sampleStates';
import Visit from 'visit/base/entity/Visit';
import VisitEstate from 'visit/estate/entity/VisitEstate';
import VisitRoom from 'visit/estate/entity/VisitRoom';
import VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import VisitComment from 'visit/invOfFix/entity/VisitComment';
import VisitIF from 'visit/invOfFix/entity/VisitIF';
import VisitKey from 'visit/invOfFix/entity/VisitKey';
import VisitMeter from 'visit/invOfFix/entity/VisitMeter';
import VisitWork from 'visit/work/entity/VisitWork';
import Article from 'work/model/entity/Article';
import PriceScheduleLine from 'work/model/entity/PriceScheduleLine';

type Measure = [quantity: number, unit: string];

/**
 * `rank` starts at 0, so the ids are 1, 2 and 3.
 */
const [JOINERY, PLUMBING, WALLS] = ['Menuiserie', 'Plomberie', 'Sols et murs'].map((label, rank) =>
  new BuildingTrade().fromArray({ id: rank + 1, label }),
);
const ONE: Measure = [1, 'U'];

/**
 * Built at load: the constants it uses must stand above it, while the builder functions are
 * hoisted and may stand below.
 */
const HALL = room(1, 'Entrée', '#5b6879', judged(STATES.good), [
  trade(JOINERY, judged(STATES.good), [
    component('Porte palière', 'MEN-PAL', ONE, judged(STATES.good)),
    component(
      'Placard',
      'MEN-PLA',
      ONE,
      judged(STATES.bad, 'Rail arraché, la porte gauche ne coulisse plus.'),
    ),
  ]),
]);

/**
 * Covers an observation of two lines, a trade with an observation but no state, and quantities in
 * other units than `U`.
 */
const KITCHEN = room(
  2,
  'Cuisine',
  '#a35430',
  judged(STATES.normal, 'Pièce rendue propre.\nTraces de graisse au-dessus des plaques.'),
  [
    trade(PLUMBING, judged(STATES.normal), [
      component('Évier inox deux bacs', 'PLO-EVI', ONE, judged(STATES.normal)),
      component('Mitigeur', 'PLO-MIT', ONE, judged(STATES.wear, 'Entartré, goutte à la base du bec.')),
    ]),
    trade(WALLS, judged(null, 'Repeints par le locataire, sans accord écrit.'), [
      component('Peinture des murs', 'MUR-PEI', [22.5, 'M2'], judged(STATES.bad)),
      component('Carrelage', 'SOL-CAR', [9.5, 'M2'], judged(STATES.unused)),
    ]),
  ],
);

/**
 * Nothing here has a state or an observation, and the labels are long enough to wrap in a narrow
 * column.
 */
const LANDING = room(3, 'Dégagement et placard technique de l’étage', '#f3d98b', judged(null), [
  trade(JOINERY, judged(null), [
    component('Trappe de visite de la gaine technique, avec son carré', 'MEN-TRA', ONE, judged(null)),
  ]),
]);

/** For samples: a flat of three rooms as its report has it, for a type of visit. */
export function sampleReport(type: 'I' | 'O'): Previewed {
  // Of the keys, 0, 1 and 2 are missing in turn. The last meter has neither a number nor a current
  // value, so its blanks can be seen.
  const visit = visitOf(type, 25, {
    visitRooms: new List([HALL, KITCHEN, LANDING]),
    visitKeys: new List([
      key('Porte palière', 18.5, 3, 3),
      key('Boîte aux lettres', 6, 2, 1),
      key('Badge du hall et du local à vélos', 24, 3, 1),
    ]),
    visitMeters: new List([
      meter('Eau froide', 'C19FA204817', 412.35, 538.9),
      meter('Électricité', '0219 7534 8812', 18204, 26941),
      meter('Gaz', null, 1204, null),
    ]),
  });
  // Each repair names its room and trade itself, as it isn't reached through the room. The last
  // two share both, and so belong under one heading.
  const tenantVisitWorks = [
    repair(HALL, JOINERY, 'Remplacement du rail et réglage des portes de placard', ONE, 68, 100),
    repair(KITCHEN, PLUMBING, 'Remplacement d’un mitigeur d’évier', ONE, 84.5, 40),
    repair(KITCHEN, WALLS, 'Lessivage des murs', [22.5, 'M2'], 3.2, 100),
    repair(KITCHEN, WALLS, 'Peinture des murs, deux couches', [22.5, 'M2'], 44.9, 35),
  ];
  // Worked out from the visit just built, so it follows the type that was asked for.
  return { json: { visit, tenantVisitWorks, displayKeyPrices: showsKeyPrices(visit, false) } };
}

/**
 * The visit still has its `visitIF` and `visitEstate`; only the lists are left unset. With a
 * discount of 0, `drawTotals` hides that node.
 */
export function emptyReport(): Previewed {
  return { json: { visit: visitOf('O', 0, {}), tenantVisitWorks: [], displayKeyPrices: true } };
}

function visitOf(
  type: string,
  commercialDiscount: number,
  home: Parameters<VisitEstate['fromArray']>[0],
): Visit {
  return new Visit().fromArray({
    visitIF: new VisitIF().fromArray({ type, commercialDiscount }),
    visitEstate: new VisitEstate().fromArray(home),
  });
}

type Judgement = ReturnType<typeof judged>;

/**
 * The result is spread into a room, trade or component, so its fields must bear the entities' own
 * names. The type `N` marks an observation of this visit; one carried over would not be printed.
 * Without a comment the list is empty, not null.
 */
function judged(generalState: GeneralState | null, comment?: string) {
  const comments = comment ? [new VisitComment().fromArray({ type: 'N', comment })] : [];
  return { generalState, visitComments: new List(comments) };
}

/**
 * Label and colour belong to the `Room`, while the id, the judgement and the trades belong to the
 * `VisitRoom` around it.
 */
function room(
  id: number,
  label: string,
  color1: string,
  judgement: Judgement,
  trades: VisitRoomBuildingTrade[],
) {
  const kind = new Room().fromArray({ label, color1 });
  return new VisitRoom().fromArray({
    id,
    room: kind,
    ...judgement,
    visitRoomBuildingTrades: new List(trades),
  });
}

function trade(
  buildingTrade: BuildingTrade | undefined,
  judgement: Judgement,
  components: VisitRoomComponent[],
) {
  return new VisitRoomBuildingTrade().fromArray({
    buildingTrade,
    ...judgement,
    visitRoomComponents: new List(components),
  });
}

/**
 * The unit goes with the catalogue's component, the quantity with the visited one.
 */
function component(label: string, code: string, [quantity, unit]: Measure, judgement: Judgement) {
  const kind = new Component().fromArray({
    label,
    code,
    measurementUnit: new MeasurementUnit().set('code', unit),
  });
  return new VisitRoomComponent().fromArray({ component: kind, quantity, ...judgement });
}

/**
 * The price stays on the `Key`; the `VisitKey` only counts what was given and returned.
 */
function key(label: string, price: number, givenQuantity: number, returnedQuantity: number) {
  return new VisitKey().fromArray({
    givenQuantity,
    returnedQuantity,
    key: new Key().fromArray({ label, price }),
  });
}

/**
 * No `meter` is attached, so the reading carries its number and type itself.
 */
function meter(label: string, number: string | null, prevValue: number, currentValue: number | null) {
  return new VisitMeter().fromArray({
    number,
    prevValue,
    currentValue,
    meterType: new MeterType().set('label', label),
  });
}

/**
 * `tenantPart` is a percentage: 40 charges the tenant 40 % of the repair. `supplyCost` is for one
 * unit and comes before the VAT set below.
 */
function repair(
  visitRoom: VisitRoom,
  buildingTrade: BuildingTrade | undefined,
  label: string,
  [quantity, unit]: Measure,
  supplyCost: number,
  tenantPart: number,
) {
  const priceScheduleLine = new PriceScheduleLine().fromArray({
    supplyCost,
    vat: new Vat().set('rate', 10),
    measurementUnit: new MeasurementUnit().set('code', unit),
    article: new Article().fromArray({ label, buildingTrade }),
  });
  return new VisitWork().fromArray({ visitRoom, priceScheduleLine, quantity, tenantPart });
}
