/*
 * Pairs each button of a line with the gate that may refuse it and with what happens when it does
 * not. `ElementItem` looks the pair up by the button's `data-ov-action` when it builds a line, and
 * throws if the name is not here. At a tap it asks the list about the gate, and only then calls
 * `announce`, which emits an event on that list.
 */
import type BuildingTrade from 'estate/model/entity/BuildingTrade';
import type Component from 'estate/model/entity/Component';
import type { Evented } from 'platform/toolkit/Evented';
import type { Inspected } from 'visit/estate/elements';
import type Trade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';

/** What a room holds. */
export type RoomChild = Trade | VisitRoomComponent;

export interface ContentEvents {
  'visitRoomChild-generalStateChange': [element: RoomChild, kind: BuildingTrade | Component | null];
  /** Its `finished` is changed already; whoever hears of it saves. */
  'visitRoomChild-checkedStateChanged': [element: RoomChild];
  /** A lock has refused a touch. */
  'visitRoomChild-refused': [element: RoomChild];
  'visitRoomBuildingTrade-initState': [trade: Trade];
  'visitRoomBuildingTrade-addComponent': [trade: Trade];
  'visitRoomBuildingTrade-comments': [trade: Trade];
  'visitRoomBuildingTrade-details': [trade: Trade];
  'visitRoomBuildingTrade-delete': [trade: Trade];
  'visitRoomComponent-edit': [component: VisitRoomComponent];
  'visitRoomComponent-comments': [component: VisitRoomComponent];
  'visitRoomComponent-details': [component: VisitRoomComponent];
  'visitRoomComponent-delete': [component: VisitRoomComponent];
  /**
   * These two come from the observation boxes, not from an action, so no gate is asked. They carry
   * the element of the line, not the observation.
   */
  onClickVisitCommentNew: [element: RoomChild];
  onClickVisitCommentOld: [element: RoomChild];
}

/** What can refuse an action: a lock on the element, on what holds it or on the visit, or that works are off. */
export type Gate = 'element' | 'ancestor' | 'visit' | 'works';

/**
 * `announce` checks nothing itself: the gate must have been asked before.
 */
export type Action<E> = readonly [gate: Gate, announce: (list: Evented<ContentEvents>, element: E) => void];

/** By the names that the item templates give in `data-ov-action`. */
export type Actions<E> = Readonly<Record<string, Action<E>>>;

/**
 * Gated by what is above the element, because a finished element that locked its own tick could
 * never be reopened.
 */
const TICK: Action<RoomChild> = [
  'ancestor',
  (list, element) => {
    const inspected: Inspected = element;
    // Null or 0 becomes 1, anything else that is set becomes 0.
    inspected.set('finished', inspected.get('finished') ? 0 : 1);
    // Comes after the change, since listeners read the new value from the element.
    list.emit('visitRoomChild-checkedStateChanged', element);
  },
];

/**
 * The event type admits only names of trade events, so a component's event cannot be paired with a
 * trade by mistake.
 */
const forTrade = (
  gate: Gate,
  event: keyof ContentEvents & `visitRoomBuildingTrade-${string}`,
): Action<Trade> => [gate, (list, trade) => list.emit(event, trade)];

const forComponent = (
  gate: Gate,
  event: keyof ContentEvents & `visitRoomComponent-${string}`,
): Action<VisitRoomComponent> => [gate, (list, component) => list.emit(event, component)];

/**
 * Comments ask only about the visit, so they still open on a finished trade. Details ask only
 * whether works are on, so they answer even in a validated visit.
 */
export const TRADE_ACTIONS: Actions<Trade> = {
  onVisitRoomBuildingTradeGeneralState: [
    'element',
    (list, trade) => list.emit('visitRoomChild-generalStateChange', trade, trade.get('buildingTrade')),
  ],
  onVisitRoomBuildingTradeChecked: TICK,
  onVisitRoomBuildingTradeInitState: forTrade('element', 'visitRoomBuildingTrade-initState'),
  onVisitRoomBuildingTradeAddComponent: forTrade('element', 'visitRoomBuildingTrade-addComponent'),
  onVisitRoomBuildingTradeComments: forTrade('visit', 'visitRoomBuildingTrade-comments'),
  onVisitRoomBuildingTradeDetails: forTrade('works', 'visitRoomBuildingTrade-details'),
  onVisitRoomBuildingTradeDelete: forTrade('element', 'visitRoomBuildingTrade-delete'),
};

/**
 * Same gates as for a trade. The general state also carries the component's catalogue row, which
 * may be null.
 */
export const COMPONENT_ACTIONS: Actions<VisitRoomComponent> = {
  onVisitRoomComponentGeneralState: [
    'element',
    (list, component) =>
      list.emit('visitRoomChild-generalStateChange', component, component.get('component')),
  ],
  onVisitRoomComponentChecked: TICK,
  onVisitRoomComponentEdit: forComponent('element', 'visitRoomComponent-edit'),
  onVisitRoomComponentComments: forComponent('visit', 'visitRoomComponent-comments'),
  onVisitRoomComponentDetails: forComponent('works', 'visitRoomComponent-details'),
  onVisitRoomComponentDelete: forComponent('element', 'visitRoomComponent-delete'),
};
