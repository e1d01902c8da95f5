/*
 * Stages a room as a detail card with its content list, in several conditions, and a menu of
 * rooms. show() gives card and list the same room object, so a state chosen on the card is written
 * to that room and refresh() tells those who follow it.
 */
import List from 'core/widget/List';
import { samplePictures } from 'core/widget/samplePictures';
import RoomDetail from 'estate/widget/detail/RoomDetail';
import RoomMenuItem from 'estate/widget/list/RoomMenuItem';
import { sampleStates } from 'invOfFix/widget/sampleStates';
import type { Sample, Stage } from 'orvane/sample';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import { emptyRoom, kitchen } from './sampleRoom';
import VisitRoomContentList from './VisitRoomContentList';

const picture = samplePictures[1]?.get('donnees') ?? undefined;

function show(
  stage: Stage,
  room: VisitRoom,
  title: string,
  color: string | null,
  readOnlyMode = false,
): void {
  // Created before the card, which needs it as a setting, but added to the stage after it.
  const list = VisitRoomContentList.create({
    readOnlyMode,
    componentLocalizationShowed: true,
    visitRoom: room,
  });
  const settings = { title, color, readOnlyMode, generalStates: sampleStates, visitRoomContentList: list };
  const detail = RoomDetail.create({ ...settings, visitRoom: room });
  stage.node.classList.add('ov-column');
  // A selection that comes without a state is stored as null, not as undefined.
  stage.add(detail).on('generalState-selected', (state) => room.set('generalState', state ?? null).refresh());
  stage.add(list).on('visitRoomChild-checkedStateChanged', (element) => element.refresh());
  // Choosing a state is not played through here; the request is only logged.
  list.on('visitRoomChild-generalStateChange', () => stage.log('Choisir un état'));
}

export default {
  title: 'Pièce',
  states: {
    'En cours': (stage) => show(stage, kitchen('E', picture), 'Cuisine', '#a35430'),
    'Mode consultation': (stage) => show(stage, kitchen(), 'Cuisine', '#f3d98b', true),
    'Visite validée': (stage) => show(stage, kitchen('V', picture), 'Cuisine', '#a35430'),
    'Vide, au nom très long': (stage) =>
      show(stage, emptyRoom(), 'Dégagement et placard technique de l’étage', null),
    'Menu des pièces': (stage) => {
      const menu = stage.add(List.create());
      stage.node.style.cssText = 'max-width: 20rem; background: var(--ov-surface-sunken)';
      // Plain objects are enough for the menu items. The last one pairs a long name with a missing
      // floor area.
      const rooms = [
        { label: 'Entrée', code: 'ENT', floorArea: 4.2, checked: true },
        { label: 'Cuisine', code: 'CUI', floorArea: 9.5 },
        { label: 'Dégagement et placard technique de l’étage', code: 'DGT', floorArea: null },
      ];
      for (const item of rooms.map((room) => RoomMenuItem.create(room))) {
        // The event's value is taken as the state before the touch, so the item is set to the
        // opposite: true becomes false.
        item.on('roomMenuItem-checked', (wasChecked) => (item.checked = !wasChecked));
        menu.addItem(item);
      }
      // Index 1 is 'Cuisine', which exists only once the loop has added the items.
      menu.selectItem(menu.getChildren()[1]);
    },
  },
} satisfies Sample;
