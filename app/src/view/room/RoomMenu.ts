import { Connected } from 'platform/toolkit/Connected';
import { handle } from 'platform/toolkit/Handle';
import type ObservedList from 'observer/List';
import type List from 'core/widget/List';
import Drawing from 'core/widget/list/Drawing';
import RoomMenuItem from 'estate/widget/list/RoomMenuItem';
import type VisitRoom from 'visit/estate/entity/VisitRoom';

interface RoomMenuEvents {
  'visitRoom-selected': [visitRoom: VisitRoom];
  /** Its `finished` is changed already. */
  'visitRoom-validation': [visitRoom: VisitRoom];
  'visitRoom-refused': [visitRoom: VisitRoom];
}

/** Pixels that an item takes at least. */
const ITEM_HEIGHT = 64;

/** Keeps a list of menu items in step with the rooms of a visit. A room that is added becomes the selected one. */
export default class RoomMenu extends Connected<RoomMenuEvents> {
  readonly #list: List<RoomMenuItem>;
  readonly #drawing = new Drawing(Math.ceil(screen.height / ITEM_HEIGHT));

  constructor(list: List<RoomMenuItem>) {
    super();
    this.#list = list;
    this.endWith(list);
    this.own(handle(() => this.#drawing.cancel()));
    // With the next frame, which lays the screen out anyway.
    this.connect(list, 'onClickItem', ({ domNode }) =>
      requestAnimationFrame(() => domNode.scrollIntoView({ block: 'nearest' })),
    );
  }

  /** Selects the room of that id, if there is one such; without an id, the first. */
  initVisitRoomList(rooms: ObservedList<VisitRoom>, idSelected: number | null): void {
    const [list, drawing] = [this.#list, this.#drawing];
    this.connect(rooms, 'insert', (room, index) => {
      drawing.finish();
      list.selectItem(this.addVisitRoomMenuItem(room, index));
    });
    this.connect(rooms, 'delete', (index) => {
      drawing.finish();
      this.removeVisitRoomMenuItem(index);
    });
    const all = rooms.valueOf();
    // The one that was left last may be of another visit, or gone.
    const selected = Math.max(
      0,
      all.findIndex((room) => room.get('id') === idSelected),
    );
    all.forEach((room, index) => drawing.draw(() => this.addVisitRoomMenuItem(room, index)));
    if (selected >= list.getChildren().length) drawing.finish();
    list.selectItem(list.getChildren()[selected]);
    drawing.pause();
  }

  addVisitRoomMenuItem(room: VisitRoom, index: number): RoomMenuItem {
    const item = RoomMenuItem.create();
    item.connect(item, 'roomMenuItem-selected', () => this.emit('visitRoom-selected', room));
    item.connect(item, 'roomMenuItem-checked', (wasChecked) => {
      this.emit('visitRoom-validation', room.set('finished', Number(!wasChecked)));
    });
    item.connect(item, 'roomMenuItem-refused', () => this.emit('visitRoom-refused', room));
    item.connect(room, 'update', () => this.refreshVisitRoomMenuItem(item, room));
    this.refreshVisitRoomMenuItem(item, room);
    this.#list.addItem(item, index);
    return item;
  }

  refreshVisitRoomMenuItem(item: RoomMenuItem, room: VisitRoom): void {
    item.label = room.get('room.label');
    item.code = room.get('room.code');
    item.floorArea = room.get('floorArea');
    item.checked = room.get('finished') === 1;
  }

  removeVisitRoomMenuItem(index: number): void {
    this.#list.getChildren()[index]?.destroy();
    this.#list.selectFirstItem();
  }
}
