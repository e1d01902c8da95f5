/*
 * Runs the census widgets in a real browser page and checks what they show and announce. A
 * subscription answers their requests for helpers, and show puts a widget on the page and destroys
 * it after the test. Events are read by spying on emit. Where answers may overtake each other, the
 * test keeps the resolvers of the promises and settles them in the order it wants.
 */
import 'assets/style/application.css';
import type { Place } from 'platform/map/MapService';
import type RoadMap from 'platform/map/RoadMap';
import eventually from 'platform/testing/eventually';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import SampleMapService from 'core/widget/map/sampleMaps';
import Fichier from 'core/entity/Fichier';
import ImageHelper from 'core/view/helper/ImageHelper';
import PhoneNumberHelper from 'core/view/helper/PhoneNumberHelper';
import Estate from 'estate/model/entity/Estate';
import List from 'observer/List';
import type AbstractHelper from 'orvane/mvc/AbstractHelper';
import { openHandles } from 'platform/toolkit/Handle';
import { subscribe } from 'platform/toolkit/hub';
import type Widget from 'platform/toolkit/Widget';
import VisitEstate from 'visit/estate/entity/VisitEstate';
import CountCommonAreaHelper from 'visit/estate/helper/CountCommonAreaHelper';
import CountHousesHelper from 'visit/estate/helper/CountHousesHelper';
import { nodesOf, sampleCensus } from '../sampleCensus';
import GoogleMaps from './GoogleMaps';
import InventoryVisit from './InventoryVisit';
import InventoryVisitEstateProgram from './InventoryVisitEstateProgram';
import './design/VisitAddressPanel.css';
import VisitAddressPanel, { type PanelPlace } from './VisitAddressPanel';

/**
 * The keys are the names by which widgets ask for a helper; the helpers themselves are the real
 * ones.
 */
const HELPERS: Record<string, AbstractHelper> = {
  image: new ImageHelper(),
  countHouses: new CountHousesHelper(),
  'visit/estate/countCommonArea': new CountCommonAreaHelper(),
  'core/phone-number': new PhoneNumberHelper(),
};

beforeEach(() => {
  // A request names one helper or a list of them. Flattening makes a list of both, and the
  // callback gets one function for each name, in the same order and at once, so texts from helpers
  // can be checked without waiting.
  const helpers = subscribe('view-manager/request-helper', ({ helper, callback }) =>
    callback(...([helper].flat().map((name) => (value: never) => HELPERS[name]?.process(value)) as never[])),
  );
  // Vitest runs the returned function after each test, so the subscriptions don't pile up.
  return () => helpers.remove();
});

function show<W extends Widget>(widget: W): W {
  document.body.append(widget.domNode);
  // Queries search the whole page, so a widget left behind would be found by the next test.
  onTestFinished(() => widget.destroy());
  return widget;
}

/**
 * The click of the element itself is synchronous, so its effects can be read on the next line. The
 * name matches in part: "Plus" finds "Plus d’informations".
 */
const touch = (name: string, nth = 0) =>
  (page.getByRole('button', { name }).nth(nth).element() as HTMLElement).click();
/**
 * Runs of white space become one space, so the layout of a template doesn't matter to the
 * comparison.
 */
const texts = (selector: string) =>
  [...document.querySelectorAll(selector)].map((node) => node.textContent.replace(/\s+/g, ' ').trim());

test('the card of a census asks its screen for everything, and follows what is saved', () => {
  // The open handles are counted before the card exists, for the comparison after its destruction.
  const [visit, before] = [sampleCensus(), openHandles()];
  const card = show(InventoryVisit.create());
  card.setVisit(visit);
  const heard = vi.spyOn(card, 'emit');
  // Takes the recorded calls away as it reads them, so each check sees only what came since the
  // last one. A missing number joins as an empty text, which leaves the space at the end of
  // "mapView ".
  const events = () => heard.mock.calls.splice(0).map(([event, , nbHouses]) => [event, nbHouses].join(' '));
  const pressed = () =>
    [...card.domNode.querySelectorAll('.mark[aria-pressed=true] > *')].map((icon) => icon.ariaLabel);
  touch('Commencer la visite');
  touch('Voir sur la carte');
  touch('Relever la position');
  // The addresses have to be unfolded first, as a search by role passes over hidden elements. Of
  // the three start buttons, the first is the programme's.
  touch('Plus');
  touch('Commencer la visite', 2);
  expect(events()).toEqual(['visit-program-start 6', 'mapView ', 'geolocation ', 'visit-address-start 1']);
  expect(texts('.contacts dd')).toEqual(['', '', '', '2961A']);
  touch('Bâtiment A');
  expect(texts('.contacts dd')).toEqual(['M. Le Goff Yann', '02.61.91.11.22', '06.39.98.11.22', '2961A']);

  // Beginning with E: validate gives V and again E, cancel gives A, validate V, cancel A and again
  // E.
  const statuses = ['Valider', 'Valider', 'Annuler', 'Valider', 'Annuler', 'Annuler'].map((mark) => {
    touch(mark);
    return visit.get('status');
  });
  expect(statuses.join('')).toBe('VEAVAE');
  touch('Valider');
  touch('Relever la position');
  // Six events come from the sequence and one from the last validation. The touch on the
  // coordinates adds none, because the census is validated by then.
  expect(events()).toEqual(Array(7).fill('visit-status-changed '));
  // Setting a status alone redraws nothing; the mark follows the refresh.
  expect(pressed()).toEqual([]);
  visit.refresh();
  expect(pressed()).toEqual(['Valider le recensement']);
  expect(texts('.CensusPlace .highlight')).toEqual(Array(3).fill('Consulter la visite'));
  // C is a status that the marks don't know: the touch is announced but changes nothing, and the
  // mark pressed before stays pressed.
  visit.set('status', 'C').refresh();
  touch('Annuler');
  expect([visit.get('status'), ...events()]).toEqual(['C', 'visit-status-changed ']);
  expect(pressed()).toEqual(['Valider le recensement']);
  card.destroy();
  // Equal counts show that the card has released its listeners, those on the visit and those of
  // its inner cards included.
  expect(openHandles()).toBe(before);
});

test('a programme that is set again has its addresses once', () => {
  const [programme] = nodesOf(sampleCensus(), 'P') as [VisitEstate];
  const card = show(InventoryVisitEstateProgram.create());
  card.showHideOnClick();
  card.setVisitEstateProgram(programme).setVisitEstateProgram(programme);
  // Setting the programme twice must neither double the cards nor leave two of them selected.
  expect(texts('.addresses h4')).toHaveLength(nodesOf(sampleCensus(), 'A').length);
  expect(texts('.addresses .selected')).toHaveLength(1);
});

test('a photo is read when its place is shown, and not shown with another one', async () => {
  const [first, second] = nodesOf(sampleCensus(), 'A') as [VisitEstate, VisitEstate];
  // The resolvers are kept in the order of the requests, so index 0 belongs to the first address.
  const answers: ((content: string) => void)[] = [];
  for (const [index, place] of [first, second].entries()) {
    const photo = new Fichier().fromArray({ id: index + 1, type: 'image/png' });
    const hasIdentity = () => true;
    const readColumn = () => new Promise((resolve) => answers.push(resolve));
    // The store has just the two methods needed here, and each read stays pending until the test
    // answers it.
    photo.setStore({ hasIdentity, readColumn } as never);
    place.set('photo', photo);
  }
  const panel = show(VisitAddressPanel.create()).setAddressItem([first, second]);
  touch('Adresse suivante');
  // The second address is answered first and the overtaken one last; the picture has to stay with
  // the second.
  answers[1]?.('c2Vjb25k');
  answers[0]?.('Zmlyc3Q=');
  await eventually(() => expect(panel.m_photo.i_picture.src).toMatch(/c2Vjb25k$/));
  // Taking the photo away must clear the picture too, not leave the last one standing.
  second.set('photo', null).refresh();
  expect(panel.m_photo.i_picture.getAttribute('src')).toBeNull();
});

test('houses count only where the census surveys them', () => {
  const shown = ['ALL', 'PC'].map((type) => {
    const visit = sampleCensus('E', type);
    // The common areas of programme, addresses and floors are finished here, while the houses stay
    // at 2 of 6. So the census of ALL is still going on, and that of PC, which counts no houses,
    // is finished.
    for (const node of ['P', 'A', 'E'].flatMap((level) => nodesOf(visit, level)))
      for (const area of node.get('visitRooms') ?? []) area.set('finished', 1);
    const card = show(InventoryVisit.create());
    card.setVisit(visit);
    const [progress, counts] = ['.progress', '.ov-survey-counts'].map((part) =>
      card.domNode.querySelector(part),
    );
    // The text of neighbouring elements joins without a space, hence "communes2" in the expected
    // text.
    return `${progress?.textContent}, ${counts?.textContent}`;
  });
  expect(shown).toEqual([
    'Recensement : en cours, 8 / 8 parties communes2 / 6 logements',
    'Recensement : terminé, 8 / 8 parties communes',
  ]);
});

/** An address with floors of one house each, from the ground up, over a cellar without any. */
function addressOf(nbFloors: number): VisitEstate {
  const node = (type: string, libelle: string, below: VisitEstate[] = []) =>
    new VisitEstate().fromArray({
      estate: new Estate().fromArray({ type, libelle }),
      visitEstates: new List(below),
    });
  const floors = Array.from({ length: nbFloors }, (_, number) => node('E', String(number), [node('L', '')]));
  // The cellar has no houses, so the panel must give it no row.
  return node('A', '', [node('E', '-1'), ...floors]);
}

/**
 * The events are the address position, the label of the floor and its row. Three floors fill rows
 * 4 to 6 below four empty ones, so row 4 is floor 2, and the empty row 3 falls back to the lowest,
 * row 6. Nine floors fill rows 0 to 8: row 2 is floor 6, and the column stands at -26 - (9 - 7) *
 * 52 = -130. Address 5 doesn't exist, so the floor and the height remembered with it are dropped.
 * Without floors only the address is announced.
 */
const PANELS: [nbFloors: number, left: PanelPlace, events: (number | string)[], y: number][] = [
  [3, {}, [0, '0', 6], -26],
  [3, { responsive: true }, [0, '0', 6], -20],
  [9, {}, [0, '0', 8], -130],
  [9, { addressIndex: '0', floorIndex: 2, floorY: -40 }, [0, '6', 2], -40],
  [3, { addressIndex: 0, floorIndex: 4 }, [0, '2', 4], -26],
  [3, { addressIndex: 0, floorIndex: 3 }, [0, '0', 6], -26],
  [3, { addressIndex: 5, floorIndex: 4, floorY: 0 }, [0, '0', 6], -26],
  [0, {}, [0], -26],
];

test.each(PANELS)('a building of %i floors, left at %o', async (nbFloors, left, events, y) => {
  const panel = VisitAddressPanel.create();
  // The spy has to be there before the addresses are set, since the events are sent during that
  // call.
  const heard = vi.spyOn(panel, 'emit');
  panel.setAddressItem([addressOf(nbFloors)], left);
  expect(
    heard.mock.calls.map(([, what]) => (what instanceof VisitEstate ? what.get('estate.libelle') : what)),
  ).toEqual(events);
  // Off the page the column can't scroll yet, so this is the position it waits for. After show it
  // is read back from scrollTop and must be the same.
  expect(panel.getVisitEstateFloorY()).toBe(y);
  show(panel);
  await eventually(() => expect(panel.i_floors.scrollTop).toBe(-y));
  expect(panel.getVisitEstateFloorY()).toBe(y);
  expect(panel.i_floors.childElementCount).toBe(Math.max(nbFloors, 7));
});

test('the panel leafs through the addresses and follows the one that it shows', () => {
  const visit = sampleCensus();
  const [first, second] = nodesOf(visit, 'A') as [VisitEstate, VisitEstate];
  const panel = show(VisitAddressPanel.create()).setAddressItem([first, second]);
  const heard = vi.spyOn(panel, 'emit');
  const arrows = () => [panel.i_previous.disabled, panel.i_next.disabled];
  // The three floors stand below four empty rows, the highest first.
  expect([arrows(), texts('.VisitFloor')]).toEqual([
    [true, false],
    ['', '', '', '', '2ème 1 logement', '1er 2 logements', '0rdc 2 logements'],
  ]);
  touch('Adresse suivante');
  expect(arrows()).toEqual([false, true]);
  // The first address is no longer shown, so its new latitude must not appear; the second one's
  // longitude must.
  first.set('latitude', 1).refresh();
  second.set('longitude', 2).refresh();
  expect(texts('.roof b')).toEqual(['47.1153', '2']);
  heard.mockClear();
  touch('Relever la position');
  visit.set('status', 'V');
  touch('Relever la position');
  // The second touch comes after the validation, so one call is expected and not two.
  expect(heard.mock.calls).toEqual([['geolocation', second]]);
  panel.setAddressItem([]);
  expect(panel.domNode.checkVisibility()).toBe(false);
});

test('the map shows the address that was asked for last, and stays when nobody knows it', async () => {
  const answers: ((place?: Place) => void)[] = [];
  const service = new SampleMapService(() => new Promise((resolve) => answers.push(resolve)));
  const map = show(GoogleMaps.create({ service }));
  map.domNode.style.height = '200px';
  const [first, second] = nodesOf(sampleCensus(), 'A') as [VisitEstate, VisitEstate];
  // Before the map is drawn, setMarker returns without asking the service, so no resolver is
  // added.
  await map.setMarker(first);
  expect(answers).toHaveLength(0);
  await map.setInitializeMap();
  // The map exists only from here on, so the spy can't be set earlier.
  const moved = vi.spyOn(map.map as RoadMap, 'moveTo');
  const [overtaken, asked] = [map.setMarker(first), map.setMarker(second)];
  // The later request is answered first and moves the map. The answer to the earlier one then
  // finds that another address was asked for, and is dropped.
  answers[1]?.({ latitude: 2, longitude: 2 });
  answers[0]?.({ latitude: 1, longitude: 1 });
  await Promise.all([overtaken, asked]);
  const unknown = map.setMarker(first);
  // An answer without a place means that the address is unknown: the map doesn't move and its pin
  // stays.
  answers[2]?.();
  await unknown;
  expect(moved.mock.calls).toEqual([[{ latitude: 2, longitude: 2 }]]);
  // The old pin is removed before a new one is added, so one is left.
  expect(map.domNode.querySelectorAll('.RoadMapPin')).toHaveLength(1);
});
