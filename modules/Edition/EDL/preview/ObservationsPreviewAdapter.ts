/*
 * Draws the observations of a visit as nested lines: rooms, within them trades, within these
 * components. Each level collects its own fields and passes them to elementLine, which adds the
 * state and the new observation that all three have in common. Lines are built from the inside
 * out, since a parent's template takes its children as finished elements.
 */
import { newObservationsOf } from 'edition/EDL/report/observations';
import PreviewAdapterInterface, { type Previewed } from 'edition/interface/PreviewAdapterInterface';
import { paintState } from 'invOfFix/tools/generalState';
import type { Inspected } from 'visit/estate/elements';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import { draw, paintCategory } from './helper/draw';
import template from './template/ObservationsPreview.html?raw';
import tradeItem from './template/VisitRoomBuildingTradeItem.html?raw';
import componentItem from './template/VisitRoomComponentItem.html?raw';
import roomItem from './template/VisitRoomItem.html?raw';

/** The rooms that are printed, with the state and the new observation of all that they hold. */
export default class ObservationsPreviewAdapter extends PreviewAdapterInterface {
  /**
   * Typed as string because the literal type 'Constat' would not let a subclass set another title.
   */
  protected readonly title: string = 'Constat';

  override async generate({ json }: Previewed): Promise<HTMLElement> {
    const rooms = json.visit.get('visitEstate.visitRooms') ?? [];
    return draw(template, { title: this.title, rootNode: Array.from(rooms, roomLine) });
  }
}

function roomLine(room: VisitRoom): HTMLElement {
  const line = elementLine(roomItem, room, {
    label: room.get('room.label'),
    visitRoomBuildingTrades: Array.from(room.get('visitRoomBuildingTrades') ?? [], tradeLine),
  });
  return paintCategory(line, room.get('room.color1'));
}

function tradeLine(trade: VisitRoomBuildingTrade): HTMLElement {
  return elementLine(tradeItem, trade, {
    label: trade.get('buildingTrade')?.main.get('label'),
    visitRoomComponents: Array.from(trade.get('visitRoomComponents') ?? [], componentLine),
  });
}

function componentLine(component: VisitRoomComponent): HTMLElement {
  return elementLine(componentItem, component, {
    label: component.get('component.label'),
    code: component.get('component.code'),
    quantity: component.get('quantity'),
    measurementUnit: component.get('component.measurementUnit.code'),
  });
}

function elementLine(item: string, element: Inspected, own: Parameters<typeof draw>[1]): HTMLElement {
  // Only the first new observation is shown. If there is none, or it has no comment, the text is
  // '' and visitComments becomes false.
  const observation = String(newObservationsOf(element)[0]?.get('comment') ?? '');
  // The common fields come after the spread and so win over a field of the same name in `own`. In
  // the comment, '\r\n' and a lone '\r' each become a single '\n'.
  const line = draw(item, {
    ...own,
    generalStateLabel: element.get('generalState.label'),
    visitComments: observation !== '',
    newVisitCommentText: observation.replace(/\r\n?/g, '\n'),
  });
  paintState(line, element.get('generalState'));
  return line;
}
