/*
 * Builds rooms with their trades and components for samples and tests. A room is made first, then
 * trades are added to it and components to a trade; each child is linked to its parent and put
 * into the list that the parent was created with. found() supplies the fields that all three kinds
 * of element share.
 */
import type GeneralState from 'core/entity/GeneralState';
import Localization from 'core/entity/Localization';
import MeasurementUnit from 'core/entity/MeasurementUnit';
import BuildingTrade from 'estate/model/entity/BuildingTrade';
import Component from 'estate/model/entity/Component';
import { STATES } from 'invOfFix/widget/sampleStates';
import List from 'observer/List';
import Visit from 'visit/base/entity/Visit';
import VisitEstate from 'visit/estate/entity/VisitEstate';
import VisitRoom from 'visit/estate/entity/VisitRoom';
import VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import Photo from 'visit/invOfFix/entity/Photo';
import VisitComment from 'visit/invOfFix/entity/VisitComment';
import VisitWork from 'visit/work/entity/VisitWork';
import PriceScheduleLine from 'work/model/entity/PriceScheduleLine';

/** What was found on an element. Works are given by their articles, null for one without a price line. */
interface Findings {
  /**
   * Becomes prevGeneralState, while `now` becomes generalState; either one left out is stored as
   * null.
   */
  before?: GeneralState;
  now?: GeneralState;
  finished?: 1;
  comments?: VisitComment[];
  works?: (number | null)[];
}

const { unused, good, normal, wear, bad } = STATES;

/**
 * One counter for elements and observations alike, so their ids do not collide. The first is 1.
 */
let lastId = 0;

/**
 * New lists are made at each call, so two elements built without findings do not share one.
 */
function found({ before, now, finished, comments = [], works = [] }: Findings) {
  // Works [1, null] give two works, the second without a price line. The test is for truth, so 0
  // would count as none too.
  const line = (idArticle: number | null) =>
    idArticle ? new PriceScheduleLine().fromArray({ idArticle }) : null;
  return {
    id: ++lastId,
    prevGeneralState: before ?? null,
    generalState: now ?? null,
    finished: finished ?? 0,
    visitComments: new List(comments),
    visitWorks: new List(
      works.map((article) => new VisitWork().fromArray({ priceScheduleLine: line(article) })),
    ),
  };
}

export function observation(type: 'N' | 'O', comment: string, picture?: string): VisitComment {
  // An empty or missing picture gives no photo at all, rather than one without data.
  const photo = picture ? new Photo().fromArray({ type: 'image/svg+xml', donnees: picture }) : null;
  return new VisitComment().fromArray({ id: ++lastId, type, comment, photo });
}

/** For samples and tests: a room as the graph links it, in memory alone. */
export function emptyRoom(findings: Findings = {}, status = 'E'): VisitRoom {
  // The status belongs to the visit, so the room reaches it through its VisitEstate.
  const visitEstate = new VisitEstate().fromArray({ visit: new Visit().fromArray({ status }) });
  // The empty list of trades is needed: addTrade() adds with `?.`, and without a list the trade
  // would silently stay out of the room.
  return new VisitRoom().fromArray({ ...found(findings), visitEstate, visitRoomBuildingTrades: new List() });
}

export function addTrade(visitRoom: VisitRoom, label: string, findings: Findings = {}, position?: number) {
  const trade = new VisitRoomBuildingTrade().fromArray({
    ...found(findings),
    visitRoom,
    buildingTrade: new BuildingTrade().fromArray({ label }),
    visitRoomComponents: new List(),
  });
  const trades = visitRoom.get('visitRoomBuildingTrades');
  // Left out, the position is the length, which appends. `??` lets 0 through, so 0 really puts the
  // trade first.
  trades?.add(trade, position ?? trades.length);
  return trade;
}

export function addComponent(
  trade: VisitRoomBuildingTrade,
  label: string,
  findings: Findings = {},
  position?: number,
) {
  const measurementUnit = new MeasurementUnit().fromArray({ code: 'U' });
  // The code is cut from the label: 'Siphon' gives 'SIP'. The room is read from the trade, so a
  // component needs a trade that already has one.
  const component = new VisitRoomComponent().fromArray({
    ...found(findings),
    visitRoom: trade.get('visitRoom'),
    visitRoomBuildingTrade: trade,
    component: new Component().fromArray({ label, code: label.slice(0, 3).toUpperCase(), measurementUnit }),
    localization: new Localization().fromArray({ code: 'MUR' }),
    quantity: 1,
  });
  const components = trade.get('visitRoomComponents');
  components?.add(component, position ?? components.length);
  return component;
}

/** Half inspected, with a little of everything. */
export function kitchen(status?: string, picture?: string): VisitRoom {
  const comments = [
    observation('O', 'Repeinte en blanc.'),
    observation('N', 'Traces de graisse au plafond.', picture),
  ];
  // An undefined status falls back to the default 'E' of emptyRoom(), so kitchen() and
  // kitchen('E') have the same status.
  const room = emptyRoom({ before: good, now: normal, comments, works: [1] }, status);
  room.fromArray({
    floorArea: 9.5,
    livingArea: 9,
    commissioningDate: '2012-09-01',
    roomLocation: 'Côté cour',
  });
  // The finished half: the trade and both its components are ticked.
  const joinery = addTrade(room, 'Menuiserie', { before: good, now: good, finished: 1 });
  addComponent(joinery, 'Porte', { before: good, now: good, finished: 1 });
  addComponent(joinery, 'Fenêtre', { before: wear, now: unused, finished: 1 });
  // The open half: nothing below is ticked, and the components range from two states through a
  // former one alone to none.
  const plumbing = addTrade(room, 'Plomberie, sanitaires et production d’eau chaude', { before: normal });
  // Works on two different articles make the count 2, and the second observation has a line break
  // in its text.
  addComponent(plumbing, 'Évier', {
    before: good,
    now: bad,
    works: [1, 2],
    comments: [
      observation('O', 'Un éclat d’émail.'),
      observation('N', 'Bac fendu.\nJoint à refaire.', picture),
    ],
  });
  addComponent(plumbing, 'Mitigeur thermostatique à douchette extractible et flexible inox', {
    before: normal,
    now: wear,
  });
  addComponent(plumbing, 'Siphon', { before: normal });
  // With neither state, this is the line whose wear button is locked.
  addComponent(plumbing, 'Robinet d’arrêt');
  return room;
}
