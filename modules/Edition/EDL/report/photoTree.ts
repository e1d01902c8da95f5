/*
 * Gathers the photographed observations of a home into a tree of rooms, trades and components.
 * Each level makes its own entry, collects its children through `entriesOf`, and gives null when
 * it has neither a photo nor a child with one, so empty branches fall away from the leaves up.
 * `photographed` reads each photo and then clears its content on the row, which changes the home
 * passed in. One unreadable photo rejects the whole tree.
 */
import PlainError from 'orvane/base/PlainError';
import ImageHelper from 'core/view/helper/ImageHelper';
import type { Inspected } from 'visit/estate/elements';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import { newObservationsOf, type Commented } from './observations';

/**
 * `comment` is null for an element that is kept only for what it holds.
 */
interface Entry {
  readonly label: string | null;
  readonly generalState: string | null;
  /** The photo is a "data:" address. */
  readonly comment: { readonly text: string | null; readonly photo: string } | null;
}

type TradeEntry = Entry & { readonly visitRoomComponents: readonly Entry[] };
type RoomEntry = Entry & { readonly visitRoomBuildingTrades: readonly TradeEntry[] };
export type PhotoTree = Entry & { readonly visitRooms: readonly RoomEntry[] };

const WHOLE_HOME = 'Observation générale';

/** The photographed observations of a loaded copy, each under the room and the trade that lead to it; null without any. */
export async function photoTreeOf(home: VisitEstate): Promise<PhotoTree | null> {
  const comment = await photographed(home, [WHOLE_HOME]);
  const visitRooms = await entriesOf(home.get('visitRooms'), roomEntry);
  return comment || visitRooms.length ? { label: WHOLE_HOME, generalState: null, comment, visitRooms } : null;
}

async function roomEntry(room: VisitRoom): Promise<RoomEntry | null> {
  // `||` rather than `??`, so that an empty tenant label also gives way to the general one.
  const label = room.get('room.tenantLabel') || room.get('room.label');
  const own = await entry(room, label);
  const visitRoomBuildingTrades = await entriesOf(room.get('visitRoomBuildingTrades'), (trade) =>
    tradeEntry(trade, label),
  );
  return own.comment || visitRoomBuildingTrades.length ? { ...own, visitRoomBuildingTrades } : null;
}

async function tradeEntry(trade: VisitRoomBuildingTrade, room: string | null): Promise<TradeEntry | null> {
  // The label is that of the main trade, whichever trade was inspected. The room is passed down
  // only to name the place in an error.
  const own = await entry(trade, trade.get('buildingTrade')?.main.get('label') ?? null, room);
  const visitRoomComponents = await entriesOf(trade.get('visitRoomComponents'), (component) =>
    componentEntry(component, room),
  );
  return own.comment || visitRoomComponents.length ? { ...own, visitRoomComponents } : null;
}

async function componentEntry(component: VisitRoomComponent, room: string | null): Promise<Entry | null> {
  const own = await entry(
    component,
    component.get('component.tenantLabel') || component.get('component.label'),
    room,
  );
  // A component has no children, so without a photo nothing keeps it.
  return own.comment ? own : null;
}

async function entriesOf<T, E>(
  elements: Iterable<T> | null,
  entryOf: (element: T) => Promise<E | null>,
): Promise<E[]> {
  // The elements are read concurrently, but `Promise.all` keeps their order, so the tree follows
  // the lists.
  return (await Promise.all(Array.from(elements ?? [], entryOf))).filter((found) => found !== null);
}

/**
 * An error names the room and then the element, as in « Cuisine, Évier »; for a room itself `room`
 * is undefined and drops out.
 */
async function entry(element: Inspected, label: string | null, room?: string | null): Promise<Entry> {
  const comment = await photographed(element, [room, label]);
  return { label, generalState: element.get('generalState.label'), comment };
}

/** A photo without content fails the document: it is evidence, and must not go missing unnoticed. */
async function photographed(element: Commented, place: readonly unknown[]): Promise<Entry['comment']> {
  // At most one photo for each element: the first new observation that has one.
  const comment = newObservationsOf(element).find((each) => each.get('photo'));
  const file = comment?.get('photo');
  if (!comment || !file) return null;
  if (!(await file.fetch('donnees'))) {
    const where = place.filter(Boolean).join(', ');
    throw new PlainError('NO_PHOTO', `La photo « ${where} » est illisible : reprenez-la ou supprimez-la.`);
  }
  // Must come before the content is cleared below, since it is made from the same file.
  const photo = new ImageHelper().process(file);
  // Left on its row, the content would be written into the XML a second time.
  file.set('donnees', null);
  return { text: comment.get('comment'), photo };
}
