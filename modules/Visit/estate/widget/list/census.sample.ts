/*
 * Stages the lists and cards of the census on sample data, one state for each situation to look
 * at. A state builds its widget, gives it entities and writes the events to the log, standing in
 * for an owner. A few handlers really change the entities, by editing or deleting them, so that
 * one can watch the widgets follow. The small functions at the top pick the houses, rooms and
 * equipment that the states share.
 */
import type { Sample, Stage } from 'orvane/sample';
import Button from 'core/widget/Button';
import ESTATE_TYPE from 'estate/const/ESTATE_TYPE';
import { nodesFrom } from 'visit/estate/census/walk';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import VisitCommonAreaPanel from '../item/VisitCommonAreaPanel';
import { nodesOf, sampleCensus } from '../sampleCensus';
import VisitCommonAreaList from './VisitCommonAreaList';
import VisitEquipmentDetails from './VisitEquipmentDetails';
import VisitEquipmentList from './VisitEquipmentList';
import VisitEquipmentPanel from './VisitEquipmentPanel';
import VisitEstateHouseDetails from './VisitEstateHouseDetails';
import VisitEstateHouseElement from './VisitEstateHouseElement';
import VisitRoomDetails from './VisitRoomDetails';
import VisitRoomPanel from './VisitRoomPanel';

/**
 * The nodes of the census other than houses.
 */
const places = () =>
  nodesFrom(sampleCensus()).filter((node) => node.get('estate.type') !== ESTATE_TYPE.MODULE);
const houses = () => nodesOf(sampleCensus(), ESTATE_TYPE.MODULE);
const equipments = () => [...(houses()[0]?.get('visitEquipments') ?? [])];
/**
 * The argument is the position of a house, counted from 0. Beyond the last one the result is
 * empty, so an index into it is undefined and showRoom adds nothing.
 */
const rooms = (house = 0) => [...(houses()[house]?.get('visitRooms') ?? [])];

function showRoom(stage: Stage, room: VisitRoom | undefined, responsive = false): void {
  if (!room) return;
  const card = stage.add(VisitRoomDetails.create());
  card.setVisitRoomDetails(room, responsive);
  // The card listens to the room's update, so the new height shows in its head after refresh,
  // without a second call to setVisitRoomDetails.
  card.on('visit-room-edit', (each) => each.set('height', 2.7).refresh());
  card.on('visit-room-element-deleted', (components, trades) => {
    stage.log(`Supprimer : ${components.size} composants, ${trades.size} corps d’état`);
    // Both selections are copied into one array before the first deletion, so the loop does not
    // depend on what the deletions do to them. Components go before trades.
    for (const element of [...components.values(), ...trades.values()]) element._notifyDelete();
  });
  card.on('visit-room-meters-deleted', (meters) => {
    for (const meter of meters.values()) meter._notifyDelete();
  });
  // These events are only written to the log: the room stays, and nothing is added to it.
  for (const event of ['visit-room-deleted', 'apply-model', 'add-component', 'add-meter'] as const)
    card.on(event, () => stage.log(event));
  card.on('visit-room-component-edit', (each) => stage.log(`Modifier : ${each.get('component.label')}`));
  card.on('visit-room-meter-edit', (each) => stage.log(`Modifier : ${each.get('localization.label')}`));
}

function showHouses(stage: Stage, responsive = false): void {
  const list = stage.add(VisitEstateHouseDetails.create());
  list.setResponsive(responsive);
  list.setVisitEstateHouses(houses());
  for (const event of ['visit-house-start', 'apply-model', 'copy-inventory'] as const)
    list.on(event, (house) => stage.log(`${event} : ${house.get('estate.code')}`));
}

export default {
  title: 'Recensement : listes',
  states: {
    'Lieux, un à la fois': (stage) => {
      const panel = stage.add(VisitCommonAreaPanel.create());
      panel.on('element-selected', (place) => stage.log(`Choisi : ${place.get('estate.libelle')}`));
      panel.setElementItem(places(), null, 3);
    },
    'Parties communes': (stage) => {
      const list = stage.add(VisitCommonAreaList.create());
      // The common areas are the rooms that hang directly on places other than houses; they are
      // put together in one flat list.
      list.setVisitCommonArea(places().flatMap((node) => [...(node.get('visitRooms') ?? [])]));
      list.on('visit-common-area-start', (area) => stage.log(`Commencer : ${area.get('room.label')}`));
    },
    Logements: (stage) => showHouses(stage),
    'Logements, à l’étroit': (stage) => {
      // The width of the stage and the responsive flag are two separate settings: the widget is
      // told that it is narrow, so both are given here.
      stage.node.style.maxWidth = '22rem';
      showHouses(stage, true);
    },
    'Un équipement': (stage) => {
      const [equipment] = equipments();
      // The first house may have no equipment, in which case the stage stays empty.
      if (!equipment) return;
      const card = stage.add(VisitEquipmentDetails.create()).setVisitEquipments(equipment);
      // Each edit adds one. A missing quantity counts as 0, so the first edit makes it 1.
      card.on('visit-equipment-edit', (each) =>
        each.set('quantity', (each.get('quantity') ?? 0) + 1).refresh(),
      );
      card.on('visit-equipment-delete', () => stage.log('Supprimer'));
    },
    'Équipements, un choisi': (stage) => {
      const list = stage.add(VisitEquipmentList.create()).setVisitEquipments(equipments());
      list.on('visit-equipment-selected', (each) => stage.log(`Choisi : ${each.get('equipment.label')}`));
    },
    'Équipements, plusieurs choisis': (stage) => {
      const panel = stage.add(VisitEquipmentPanel.create({ visitEquipmentPanel: equipments() }));
      // The event carries the whole selection and not the equipment just touched, hence the size.
      panel.on('equipment-selected', ({ size }) => stage.log(`Choisis : ${size}`));
      panel.on('modify-equipment', (each) => stage.log(`Modifier : ${each.get('equipment.label')}`));
    },
    'Pièces, une choisie': (stage) => {
      const panel = stage.add(VisitRoomPanel.create({ visitRoomPanel: rooms() }));
      panel.on('visit-room-selected', (room) => stage.log(`Choisie : ${room.get('room.label')}`));
    },
    'Une pièce': (stage) => showRoom(stage, rooms(2)[0]),
    'Une pièce vide, à l’étroit': (stage) => {
      stage.node.style.maxWidth = '22rem';
      // The third room of the third house, the one that shows how the card looks with nothing in
      // it; the last argument asks for buttons without text.
      showRoom(stage, rooms(2)[2], true);
    },
    'Une pièce terminée': (stage) => showRoom(stage, rooms()[1]),
    'Vignettes des pièces': (stage) => {
      const tiles = stage.add(VisitEstateHouseElement.create() as VisitEstateHouseElement<VisitRoom>);
      // Appending moves the button's node from the stage into the container of the tiles, where it
      // is to stay behind them.
      tiles.containerNode.append(
        stage.add(Button.create({ label: 'Ajouter', icon: Button.ICON.ADD })).domNode,
      );
      // Tiles know nothing of rooms: the four functions tell them, in order, the pictogram, the
      // label, the colour and whether the element is finished. Rooms of the third house come
      // before those of the first.
      tiles.setVisitEstateHouseElement(
        [...rooms(2), ...rooms()],
        (room) => room.get('room.pictogram'),
        (room) => room.get('room.label'),
        (room) => room.get('room.color1'),
        (room) => Boolean(room.get('finished')),
      );
      tiles.on('click', (room) => stage.log(`Choisie : ${room.get('room.label')}`));
    },
  },
} satisfies Sample;
