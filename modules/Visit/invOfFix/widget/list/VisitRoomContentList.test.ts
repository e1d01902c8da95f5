/*
 * Runs the room list in a real page and checks it from outside: the names of its lines, the state
 * of its buttons and the events that it emits. `show` mounts a list and records its `emit` calls,
 * while `smallRoom` and `longRoom` build the rooms. Most changes are made on the entities
 * themselves, followed by `refresh` or `_notifyDelete`, since the list has to follow them without
 * being told.
 */
import 'assets/style/application.css';
import { describe, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import BuildingTrade from 'estate/model/entity/BuildingTrade';
import { STATES } from 'invOfFix/widget/sampleStates';
import AbstractEntity from 'orvane/db/AbstractEntity';
import { openHandles } from 'platform/toolkit/Handle';
import type { Settings } from 'platform/toolkit/Widget';
import type { Inspected } from 'visit/estate/elements';
import { addComponent, addTrade, emptyRoom, kitchen, observation } from './sampleRoom';
import VisitRoomContentList from './VisitRoomContentList';

/**
 * The spy comes after `create`, so only later events are recorded. `emitted` is the live array of
 * calls: a test may take it first and read it after its taps. The list is destroyed at the end
 * even if the test has done so itself.
 */
function show(settings: Settings<VisitRoomContentList>) {
  const list = VisitRoomContentList.create(settings);
  document.body.append(list.domNode);
  onTestFinished(() => list.destroy());
  return { list, emitted: vi.spyOn(list, 'emit').mock.calls };
}

// Entities show nothing of themselves to a deep comparison.
expect.addEqualityTesters([(a, b) => (a instanceof AbstractEntity ? a === b : undefined)]);

/**
 * The names of the result matter: the table under "what still answers" gives them in `finished`.
 */
function smallRoom(status?: string) {
  const room = emptyRoom({}, status);
  const trade = addTrade(room, 'Menuiserie');
  return { room, trade, door: addComponent(trade, 'Porte') };
}

/**
 * The lines in page order, by the aria-label that `draw` copies from the label.
 */
const lines = () =>
  page
    .getByRole('group')
    .elements()
    .map((node) => node.ariaLabel);
const line = (name: string) => page.getByRole('group', { name, exact: true });
/**
 * In template order, on which the expected order of the events rests.
 */
const buttons = (name: string) => [...line(name).element().querySelectorAll('button')];
const button = (name: string, action: string) =>
  line(name).getByRole('button', { name: action }).element() as HTMLElement;
/**
 * A box may be in the page and yet hidden, so only those that are rendered count.
 */
const boxes = () =>
  [...document.querySelectorAll<HTMLElement>('.comment-box')].filter((box) => box.checkVisibility());

describe('a line', () => {
  test('tells what it is, its states and the articles of its own works', () => {
    const { room, trade } = smallRoom();
    // A trade with a parent is named after it: the line reads Bois, not Menuiserie.
    trade.get('buildingTrade')?.set('buildingTradeParent', new BuildingTrade().fromArray({ label: 'Bois' }));
    // Four works make 2 articles: 1 and 2 count once each, the repeated 1 and the null add
    // nothing.
    const findings = { before: STATES.good, now: STATES.wear, works: [1, 2, 1, null] };
    // The tag in the name must come out as text, both in the line and in its aria-label.
    addComponent(trade, '<b>Plinthe', findings).set('quantity', 2.5);
    show({ componentLocalizationShowed: true, visitRoom: room });
    expect(lines()).toEqual(['Bois', 'Porte', '<b>Plinthe']);
    expect(line('<b>Plinthe').element().textContent.replace(/\s+/g, ' ').trim()).toBe(
      '2,5 U <b>Plinthe [<B>] (MUR) 2 Vétuste Avant : Bon état',
    );
    // The 2 articles of the component are not added to its trade.
    expect(button('Bois', 'Travaux').ariaLabel).toBe('Travaux : 0');
  });

  test('whose catalogue row is missing leaves the others standing', () => {
    const { room, trade, door } = smallRoom();
    trade.set('buildingTrade', null);
    // With each relation null, the label is written as an empty string, and there is no list of
    // observations to follow.
    door.fromArray({
      component: null,
      localization: null,
      quantity: null,
      visitWorks: null,
      visitComments: null,
    });
    addComponent(trade, 'Fenêtre');
    show({ componentLocalizationShowed: true, visitRoom: room });
    expect(lines()).toEqual(['', '', 'Fenêtre']);
    // A null that slipped into a template string would show as a word.
    expect(document.body.textContent).not.toMatch(/null|undefined/);
  });

  test('announces each tap with its element', () => {
    const { room, trade, door } = smallRoom();
    const { emitted } = show({ visitRoom: room });
    // The tap lands on a span inside the button, so `answerTap` has to climb to the control.
    // Ticking the trade sets it finished before the component is tapped, yet nothing is refused,
    // because consultation mode is off.
    for (const each of [...buttons('Menuiserie'), ...buttons('Porte')]) each.querySelector('span')?.click();
    expect(emitted).toEqual([
      ...['initState', 'addComponent', 'comments', 'details', 'delete'].map((name) => [
        `visitRoomBuildingTrade-${name}`,
        trade,
      ]),
      ['visitRoomChild-generalStateChange', trade, trade.get('buildingTrade')],
      ['visitRoomChild-checkedStateChanged', trade],
      ...['edit', 'comments', 'details', 'delete'].map((name) => [`visitRoomComponent-${name}`, door]),
      ['visitRoomChild-generalStateChange', door, door.get('component')],
      ['visitRoomChild-checkedStateChanged', door],
    ]);
  });

  test('is ticked once by a double tap, shows it when it is saved, and goes back with its element', async () => {
    const { room, door } = smallRoom();
    show({ visitRoom: room });
    const tick = button('Porte', 'Terminé');
    // With `setTimeout` held, no timeout can run out between the two clicks, however slow the
    // browser is.
    vi.useFakeTimers({ toFake: ['setTimeout'] });
    await userEvent.dblClick(tick).finally(() => vi.useRealTimers());
    // Two accepted taps would have gone from 0 to 1 and back to 0. The button still says false,
    // since it is drawn again only on the element's update.
    expect([door.get('finished'), tick.ariaPressed]).toEqual([1, 'false']);
    door.refresh();
    expect(tick.ariaPressed).toBe('true');
    tick.click();
    expect(door.get('finished')).toBe(0);
    // The second tap left 0 in the element; new data puts 1 back, and the button shows what the
    // element holds, not what was tapped.
    door.fromArray({ finished: 1, generalState: STATES.bad }).refresh();
    expect([tick.ariaPressed, button('Porte', 'État').ariaLabel]).toEqual(['true', 'État : Dégradé']);
  });

  test('follows its observations', () => {
    const { room, door } = smallRoom();
    const { emitted } = show({ visitRoom: room });
    // The second observation has a photo but no text.
    const [old, written] = [observation('O', 'Neuve'), observation('N', '', 'photo')];
    const shown = () => [
      button('Porte', 'Observation').ariaLabel,
      ...boxes().map((box) => box.lastElementChild?.textContent),
    ];
    door.get('visitComments')?.push(old, written);
    // The photo alone fills the button, while only the observation with text has a visible box.
    expect(shown()).toEqual(['Observation saisie', 'Neuve']);
    written.set('comment', 'Rayée').refresh();
    expect(shown()).toEqual(['Observation saisie', 'Neuve', 'Rayée']);
    for (const box of boxes()) box.click();
    expect(emitted).toEqual([
      ['onClickVisitCommentOld', door],
      ['onClickVisitCommentNew', door],
    ]);
    written._notifyDelete();
    // The old observation keeps its box but does not fill the button: only a new one counts there.
    expect(shown()).toEqual(['Observation', 'Neuve']);
  });
});

test('a new trade takes its place, a new component comes last, and a deletion removes the right line', () => {
  const { room, trade, door } = smallRoom();
  show({ visitRoom: room });
  // Position 0 puts the trade above Menuiserie.
  const floors = addTrade(room, 'Sols', {}, 0);
  addComponent(floors, 'Parquet');
  // Also inserted at position 0, but a component's line is appended, so it stands below Porte.
  addComponent(trade, 'Fenêtre', {}, 0);
  expect(lines()).toEqual(['Sols', 'Parquet', 'Menuiserie', 'Porte', 'Fenêtre']);
  // Porte is now second in the list but first on the page: the item must be found by its list
  // position. Removing Sols then takes Parquet along.
  door._notifyDelete();
  floors._notifyDelete();
  expect(lines()).toEqual(['Menuiserie', 'Fenêtre']);
});

describe('a long room', () => {
  // Two trades with 15 components each make 32 lines, more than the 8 that the list asks to have
  // drawn at once.
  const names = Array.from({ length: 15 }, (_, index) => `Prise ${index}`);

  function longRoom() {
    const room = emptyRoom();
    for (const label of ['Sols', 'Murs']) {
      const trade = addTrade(room, label);
      for (const name of names) addComponent(trade, name);
    }
    return room;
  }

  test('shows its first lines at once, and soon all of them', async () => {
    show({ visitRoom: longRoom() });
    // Compares only as many names as are drawn, so the test holds for any first portion that ends
    // within Sols.
    expect(lines()).toEqual(['Sols', ...names].slice(0, lines().length));
    await expect.poll(lines).toEqual(['Sols', ...names, 'Murs', ...names]);
  });

  test('keeps its order when something is added or deleted meanwhile', () => {
    const room = longRoom();
    show({ visitRoom: room });
    const [floors] = room.get('visitRoomBuildingTrades') ?? [];
    // Inserted while lines still wait. `Items` finishes the drawing first, so Murs already stands
    // at position 1 and Plafond goes before it.
    addTrade(room, 'Plafond', {}, 1);
    floors?.get('visitRoomComponents')?.valueOf().at(-1)?._notifyDelete();
    expect(lines()).toEqual(['Sols', ...names.slice(0, -1), 'Plafond', 'Murs', ...names]);
  });

  test('leaves nothing behind when it is left at once', async () => {
    const { list } = show({ visitRoom: longRoom() });
    list.visitRoom = smallRoom().room;
    // Waits past the next frame and its timeout, when the lines of the room that was left would
    // have been drawn.
    await new Promise((seen) => requestAnimationFrame(() => setTimeout(seen, 50)));
    expect(lines()).toEqual(['Menuiserie', 'Porte']);
  });
});

test('nothing listens to a room that was left', () => {
  // Made before the first count, so that what the rooms hold themselves is in both counts.
  const [first, second, empty] = [kitchen(), kitchen(), emptyRoom()];
  const before = openHandles();
  const { list } = show({ visitRoom: empty });
  // The count with an empty room on show, to which the list must return after two full ones.
  const idle = openHandles();
  for (const room of [first, second, empty]) list.visitRoom = room;
  expect([lines(), openHandles()]).toEqual([[], idle]);
  expect(page.getByText('Aucun composant').element()).toBeVisible();
  list.visitRoom = first;
  list.destroy();
  // A destroyed list ignores a new room; if it followed it, the last count would be higher.
  list.visitRoom = second;
  expect(openHandles()).toBe(before);
});

describe('what still answers', () => {
  // What answers when nothing is locked, first for the trade, then for the component, in button
  // order.
  const ALL = [
    'InitState AddComponent Comments Details Delete GeneralState Checked',
    'Edit Comments Details Delete GeneralState Checked',
  ];
  // What a finished element leaves open in consultation mode. Its own tick stays open too, unless
  // something above it is finished.
  const OPEN = 'Comments Details';

  test.each([
    { when: 'the visit is validated', status: 'V', answers: ['Details', 'Details'] },
    { when: 'it is cancelled, without works', status: 'A', worksButtonEnabled: false, answers: ['', ''] },
    {
      when: 'all is finished, outside consultation',
      finished: ['room', 'trade', 'door'],
      readOnlyMode: false,
      answers: ALL,
    },
    { when: 'nothing is finished', answers: ALL },
    { when: 'the component is finished', finished: ['door'], answers: [ALL[0], `${OPEN} Checked`] },
    { when: 'the trade is finished', finished: ['trade'], answers: [`${OPEN} Checked`, OPEN] },
    { when: 'the room is finished', finished: ['room'], answers: [OPEN, OPEN] },
  ])('when $when', ({ status, finished = [], readOnlyMode = true, worksButtonEnabled = true, answers }) => {
    const made = smallRoom(status);
    show({ readOnlyMode, worksButtonEnabled, visitRoom: made.room });
    for (const [name, element] of Object.entries(made)) {
      // Set after the list is shown, so the locks have to follow the updates. The room comes
      // first, then the trade, then the component.
      (element as Inspected).set('finished', finished.includes(name) ? 1 : 0);
      element.refresh();
    }
    // A button counts as closed in either way: `disabled` when works are off, `aria-disabled` when
    // a lock refuses.
    const enabled = (name: string) =>
      buttons(name)
        .filter((each) => !each.disabled && each.ariaDisabled !== 'true')
        .map((each) => each.dataset['ovAction']?.replace(/^onVisitRoom(BuildingTrade|Component)/, ''));
    expect(['Menuiserie', 'Porte'].map((name) => enabled(name).join(' '))).toEqual(answers);
  });

  test('is not what a lock refuses: that is told', () => {
    const { room, door } = smallRoom();
    const { emitted } = show({ readOnlyMode: true, worksButtonEnabled: false, visitRoom: room });
    door.set('finished', 1).refresh();
    // Six taps give five events: the works button is truly disabled and stays silent, while the
    // locked ones still hear the tap and report it.
    for (const each of buttons('Porte')) each.click();
    const refused = ['visitRoomChild-refused', door];
    expect(emitted).toEqual([
      refused,
      ['visitRoomComponent-comments', door],
      refused,
      refused,
      ['visitRoomChild-checkedStateChanged', door],
    ]);
  });

  test('is asked at the tap, while the tick that locks is still being saved', () => {
    const { room, trade, door } = smallRoom();
    const { emitted } = show({ readOnlyMode: true, visitRoom: room });
    // The trade's tick sets `finished` without an update, so nothing is drawn again. The
    // component's tick is refused all the same, because the gate is asked at the tap.
    for (const name of ['Menuiserie', 'Porte']) button(name, 'Terminé').click();
    button('Porte', 'Supprimer').click();
    const refused = ['visitRoomChild-refused', door];
    expect(emitted).toEqual([['visitRoomChild-checkedStateChanged', trade], refused, refused]);
    // A refused tick must not have touched the element.
    expect(door.get('finished')).toBe(0);
  });
});
