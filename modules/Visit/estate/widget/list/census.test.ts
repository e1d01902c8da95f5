/*
 * Checks the census widgets as a user meets them: a widget is put in the document, touched, and
 * judged by the text on view and the events it emits. The stylesheet is imported because the
 * queries keep visible nodes alone, and visibility depends on it. Before each test a subscriber
 * answers the requests for view helpers; show mounts a widget and destroys it at the end, and
 * heard records its events. The entities come from the sample census, where houses are found by
 * their code.
 */
import 'assets/style/application.css';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import type AbstractHelper from 'orvane/mvc/AbstractHelper';
import type { Evented } from 'platform/toolkit/Evented';
import { subscribe } from 'platform/toolkit/hub';
import type Widget from 'platform/toolkit/Widget';
import DateHelper from 'core/view/helper/DateHelper';
import ImageHelper from 'core/view/helper/ImageHelper';
import PhoneNumberHelper from 'core/view/helper/PhoneNumberHelper';
import List from 'observer/List';
import { nodesFrom } from 'visit/estate/census/walk';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import CountHouseElementsHelper from 'visit/estate/helper/CountHouseElementsHelper';
import FloorAttrHelper from 'visit/estate/helper/FloorAttrHelper';
import HouseAreaHelper from 'visit/estate/helper/HouseAreaHelper';
import VisitCommonAreaPanel from '../item/VisitCommonAreaPanel';
import VisitEquipmentList from './VisitEquipmentList';
import VisitEquipmentPanel from './VisitEquipmentPanel';
import VisitEstateHouseDetails from './VisitEstateHouseDetails';
import VisitEstateHouseElement from './VisitEstateHouseElement';
import VisitRoomDetails from './VisitRoomDetails';
import VisitEstateHouseModel from '../popup/VisitEstateHouseModel';
import { nodesOf, sampleCensus } from '../sampleCensus';

/**
 * The keys are the names under which a helper is requested. A name that is not here ends in
 * undefined and fails at the call to constants, so a widget that needs another helper needs an
 * entry too.
 */
const HELPERS: Record<string, AbstractHelper> = {
  date: new DateHelper(),
  image: new ImageHelper(),
  'core/phone-number': new PhoneNumberHelper(),
  countHouseElements: new CountHouseElementsHelper(),
  'visit/estate/floor-attr': new FloorAttrHelper(),
  'visit/estate/house-area': new HouseAreaHelper(),
};

beforeEach(() => {
  const asked = subscribe('view-manager/request-helper', ({ helper, callback }) => {
    // A request names one helper or an array of them; wrapping and flattening brings both to an
    // array, in the order asked.
    const helpers = [helper].flat().map((name) => HELPERS[String(name)] as AbstractHelper);
    // The callback gets one function for each name, with the constants of the helper set on it as
    // properties.
    callback(
      ...helpers.map((each) =>
        Object.assign((...values: never[]) => each.process(...values) as unknown, each.constants()),
      ),
    );
  });
  // Vitest runs the function returned by beforeEach after the test, so a request never meets two
  // subscribers.
  return () => asked.remove();
});

/**
 * The widget has to be in the document, or checkVisibility would be false for its nodes.
 * Destroying it keeps it out of the queries of the next test, which search the whole document.
 */
function show<W extends Widget>(widget: W): W {
  document.body.append(widget.domNode);
  onTestFinished(() => widget.destroy());
  return widget;
}

/** What a widget has announced so far. */
function heard(widget: Evented): unknown[][] {
  // The spy still calls the real emit. The array it returns is live, so it is taken once before
  // the touches and read afterwards; each entry is the event name followed by its arguments.
  return vi.spyOn(widget, 'emit').mock.calls as unknown[][];
}

const visible = (selector: string) =>
  [...document.querySelectorAll<HTMLElement>(selector)].filter((node) => node.checkVisibility());
const texts = (selector: string) =>
  visible(selector)
    .map((node) => node.textContent.trim())
    .filter(Boolean);
/**
 * The position counts visible nodes only, over the whole document. Beyond the last one nothing is
 * clicked, and the failure shows in the next expectation.
 */
const touch = (selector: string, position = 0) => visible(selector)[position]?.click();
/**
 * The cast hides a miss: an unknown code gives undefined.
 */
const houseOf = (code: string) =>
  nodesOf(sampleCensus(), 'L').find((house) => house.get('estate.code') === code) as VisitEstate;

// Each row holds the code of a house, the button with text, the labels of the icon buttons, the
// four counts and the number of lines about the tenant.
test.each([
  [
    'A001',
    'Consulter la visite',
    ['Copier le recensement'],
    ['3 Pièces', '2 Équipements', '7 Composants', '6 Métrés'],
    5,
  ],
  [
    'A101',
    'Commencer la visite',
    ['Appliquer un modèle', 'Copier le recensement'],
    ['3 Pièces', '2 Équipements', '7 Composants', '6 Métrés'],
    4,
  ],
  [
    'A102',
    'Commencer la visite',
    ['Appliquer un modèle', 'Copier le recensement'],
    ['0 Pièce', '0 Équipement', '0 Composant', '0 Métré'],
    0,
  ],
])(
  'the card of house %s tells what can be done and what has been counted',
  (code, start, others, numbers, rows) => {
    const house = houseOf(code);
    // The mobile number is emptied for this house alone: 4 lines are expected, against the 5 of
    // A001.
    if (code === 'A101') house.get('estate.lease.composition.tenant')?.set('telephoneMobile', '');
    const list = show(VisitEstateHouseDetails.create());
    list.setVisitEstateHouses([house]);
    expect(texts('.actions .withText')).toEqual([start]);
    // Buttons without text are known by their aria-label.
    expect(visible('.actions > :not(.withText)').map(({ ariaLabel }) => ariaLabel)).toEqual(others);
    expect(texts('.ov-survey-counts > li')).toEqual(numbers);
    expect(texts('.tenant div')).toHaveLength(rows);
  },
);

test('between its arrows, the panel of places tells where it leads, and where it stands at each touch', () => {
  const places = nodesFrom(sampleCensus()).slice(0, 4);
  const panel = show(VisitCommonAreaPanel.create());
  const events = heard(panel);
  panel.setElementItem([]);
  touch('.level');
  // With no places, the panel shows a placeholder and a touch announces nothing.
  expect([events, texts('.level > .ov-label')]).toEqual([[], ['...']]);
  panel.setElementItem(places, places[0], '2');
  expect(texts('.level > *')).toEqual(['Ensemble', expect.stringContaining('Bâtiment A')]);
  touch('[aria-label=Suivant]');
  touch('[aria-label=Suivant]');
  expect(texts('.level > *')).toEqual(['Adresse', expect.stringContaining('8 rue'), '44210 Pornic']);
  // Order and repeats both count. The first touch leads to the third place; reaching the fourth,
  // which is the last, also asks for a refresh and announces that place three times.
  expect(events).toEqual([
    ['element-selected', places[2]],
    ['refresh-common-area-panel', places[3], null, null],
    ['element-selected', places[3]],
    ['element-selected', places[3]],
    ['element-selected', places[3]],
  ]);
  panel.setElementItem(nodesOf(sampleCensus(), 'E'));
  expect(texts('.level > .name')).toEqual([expect.stringMatching(/-1ss$/)]);
});

test('what is selected is what is shown as such, in whatever list comes next', () => {
  const [smoke, heater] = [...(houseOf('A001').get('visitEquipments') ?? [])];
  if (!smoke || !heater) throw new Error('The house has no equipment');
  const shown = new List([smoke, heater]);
  const panel = show(VisitEquipmentPanel.create({ visitEquipmentPanel: shown }));
  const events = heard(panel);
  // Selects the first, adds the second, then takes the first away. The spy keeps references, so
  // the three expected states hold only if each event carries a Map of its own.
  for (const position of [0, 1, 0]) touch('.mark', position);
  expect(events.map(([, selection]) => [...(selection as Map<number, unknown>).values()])).toEqual([
    [smoke],
    [smoke, heater],
    [heater],
  ]);
  // A deleted entity has to leave the selection without any touch.
  heater._notifyDelete();
  expect(panel.selection.size).toBe(0);
  touch('.mark');
  // The same list is given again on purpose: even then the selection starts empty.
  panel.visitEquipmentPanel = shown;
  expect([panel.selection.size, texts('.selected')]).toEqual([0, []]);
  // Has to go before the next widget comes, since the query for selected rows searches the whole
  // document. It is destroyed once more at the end of the test, which it has to bear.
  panel.destroy();

  const list = show(VisitEquipmentList.create()).setVisitEquipments([smoke, heater]);
  const told = heard(list);
  // The third one belongs to another house and is not in the list: no event is expected for it,
  // and the second stays selected.
  list
    .setSelected(smoke)
    .setSelected(heater)
    .setSelected(houseOf('A002').get('visitEquipments')?.get(0) as typeof heater);
  expect(told).toEqual([
    ['visit-equipment-selected', smoke],
    ['visit-equipment-selected', heater],
  ]);
  expect(texts('.selected')).toEqual([expect.stringContaining('Chauffe-eau')]);
});

test('a room gives to delete what is selected in it, and nothing of the room before', () => {
  const [kitchen, living] = [...(houseOf('A101').get('visitRooms') ?? [])];
  if (!kitchen || !living) throw new Error('The house has no rooms');
  const card = show(VisitRoomDetails.create());
  const events = heard(card);
  // Clicks the delete button and gives the sizes of the two selections in its event, components
  // then trades. The button emits even when nothing is selected, so the last event is the one just
  // caused.
  const toDelete = () => {
    card.m_deleteComponents.domNode.click();
    return events
      .at(-1)
      ?.slice(1)
      .map((selection) => (selection as Map<number, unknown>).size);
  };
  card.setVisitRoomDetails(kitchen);
  expect(texts('[role=tab]')).toEqual(['composants [5]', 'métrés [2]']);
  // This mark belongs to the second trade. Touching the head of that trade then selects it whole:
  // 3 components and 1 trade.
  touch('.trade .mark', 3);
  touch('.trade-head', 1);
  expect(toDelete()).toEqual([3, 1]);
  // A trade that keeps a component is not to go.
  touch('.trade .mark', 3);
  // With 2 of its 3 components selected, the trade is no longer to be deleted.
  expect(toDelete()).toEqual([2, 0]);
  touch('.trade-head', 1);
  const trade = kitchen.get('visitRoomBuildingTrades')?.get(1);
  const added = living.get('visitRoomBuildingTrades')?.get(0)?.get('visitRoomComponents')?.get(0);
  // The trade, selected whole again, grows from 3 components to 4. As 3 < 4 it leaves the
  // selection, its 3 components stay, and the title goes from 5 to 6.
  if (added) trade?.get('visitRoomComponents')?.push(added);
  expect([toDelete(), texts('[role=tab]')[0]]).toEqual([[3, 0], 'composants [6]']);
  kitchen.set('height', 2.7).get('room')?.set('color2', 'red');
  kitchen.refresh();
  expect(card.domNode.querySelector<HTMLElement>('.trade')?.style.getPropertyValue('--trade')).toBe('red');
  // Drawing the same room again keeps what was selected in it.
  expect(toDelete()).toEqual([3, 0]);
  card.setVisitRoomDetails(living, true);
  expect([toDelete(), texts('.actions .withText')]).toEqual([[0, 0], []]);
  card.setVisitRoomDetails(kitchen);
  // The room had 3 components selected when it was left; shown again, it starts with none.
  expect(toDelete()).toEqual([0, 0]);
});

test('a model is offered to an empty room alone, and a finished one is neither edited nor deleted', () => {
  const [, , toilets] = [...(houseOf('A101').get('visitRooms') ?? [])];
  const card = show(VisitRoomDetails.create());
  const buttons = () => visible('.room-actions > button').map(({ ariaLabel }) => ariaLabel);
  if (toilets) card.setVisitRoomDetails(toilets);
  expect(buttons()).toEqual(['Appliquer un modèle', 'Modifier', 'Supprimer']);
  // Finishing the room hides two of the three buttons. The model button stays until the room holds
  // a trade, which is why one is pushed below.
  toilets?.set('finished', 1).refresh();
  const trade = houseOf('A001').get('visitRooms')?.get(0)?.get('visitRoomBuildingTrades')?.get(0);
  if (trade) toilets?.get('visitRoomBuildingTrades')?.push(trade);
  expect(buttons()).toEqual([]);
});

test('a tile announces its element, and what the tiles are declared with stays the last of them', () => {
  const tiles = show(VisitEstateHouseElement.create() as VisitEstateHouseElement<VisitEstate>);
  const events = heard(tiles);
  tiles.containerNode.append(document.createElement('hr'));
  const houses = new List([houseOf('A001')]);
  // The tiles are declared twice, first with an empty list, to show that the second declaration
  // takes the place of the first.
  for (const list of [new List<VisitEstate>(), houses])
    tiles.setVisitEstateHouseElement(
      list,
      () => null,
      (house) => house.get('estate.code'),
      () => null,
    );
  houses.push(houseOf('A102'));
  // The house pushed later gets its tile before the rule, whose empty text comes last.
  expect([...tiles.i_tiles.children].map((each) => each.textContent.trim())).toEqual(['A001', 'A102', '']);
  expect(tiles.domNode.children).toHaveLength(1);
  touch('.Pictogram', 1);
  expect(events).toEqual([['click', houses.get(1)]]);
});

test('a census is copied into houses of the same floor and type, or of a wider choice, as they are shown', () => {
  const source = houseOf('A101');
  const popup = show(VisitEstateHouseModel.create());
  const events = heard(popup);
  // The last word of the second cell is the code of the house.
  const proposed = () =>
    [...popup.m_houses.domNode.querySelectorAll('.cell:nth-child(2)')].map((cell) =>
      cell.textContent.split(' ').at(-1),
    );
  const choose = (label: string) =>
    [...popup.domNode.querySelectorAll('button')]
      .find((button) => button.textContent.trim() === label)
      ?.click();
  // Touches the copy button, then reads the third item of the last event, after its name and the
  // source.
  const copied = () => {
    choose('Copier');
    const [, , selection] = events.at(-1) as [string, VisitEstate, Map<number, VisitEstate>];
    return [...selection.values()].map((house) => house.get('estate.code'));
  };
  popup.show(source);
  expect(proposed()).toEqual(['A102']);
  popup.m_houses.domNode.querySelector<HTMLElement>('.mark')?.click();
  expect(copied()).toEqual(['A102']);
  choose('Adresse');
  // A wider level brings more houses and empties the selection, though A102 was selected and is
  // still proposed.
  expect([proposed(), copied()]).toEqual([['A001', 'A002', 'A102', 'A201'], []]);
  popup.m_houses.domNode.querySelector<HTMLElement>('.mark')?.click();
  // Climbs two parents from the source to reach a branch that holds A002, then takes the type of
  // that house away. It no longer matches, and the list shows it once the filter runs again.
  nodesFrom(source.get('visitEstateParent')?.get('visitEstateParent') ?? [])
    .find((house) => house.get('estate.code') === 'A002')
    ?.get('estate')
    ?.houseDetail?.set('houseType', null);
  choose('Même type de logement');
  expect([proposed(), copied()]).toEqual([['A001', 'A102', 'A201'], []]);
  choose('Tous types de logement');
  choose('Programme');
  // Any type brings A002 back, and the widest level adds B001.
  expect(proposed()).toEqual(['A001', 'A002', 'A102', 'A201', 'B001']);
  popup.show(source);
  // Opening the popup again returns to the narrowest choices, whatever was chosen before.
  expect([proposed(), copied()]).toEqual([['A102'], []]);
});
