import 'assets/style/application.css';
import { beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import DateHelper from 'core/view/helper/DateHelper';
import ImageHelper from 'core/view/helper/ImageHelper';
import List from 'core/widget/List';
import { sampleStates, STATES } from 'invOfFix/widget/sampleStates';
import type AbstractHelper from 'orvane/mvc/AbstractHelper';
import { openHandles } from 'platform/toolkit/Handle';
import { subscribe } from 'platform/toolkit/hub';
import type Widget from 'platform/toolkit/Widget';
import { emptyRoom, kitchen, observation } from 'visit/invOfFix/widget/list/sampleRoom';
import VisitRoomContentList from 'visit/invOfFix/widget/list/VisitRoomContentList';
import VisitReadOnlyHelper from 'visit/view/helper/VisitReadOnlyHelper';
import RoomDetail from './detail/RoomDetail';
import RoomMenuItem from './list/RoomMenuItem';

const HELPERS: Record<string, AbstractHelper> = {
  date: new DateHelper(),
  image: new ImageHelper(),
  'visit-read-only': new VisitReadOnlyHelper(),
};

// Widgets ask for their view helpers over the hub, and here the test answers with those in
// HELPERS. A name that is not listed yields undefined instead of an error. Vitest runs the
// returned function after each test, so subscriptions do not pile up.
beforeEach(() => {
  const helpers = subscribe('view-manager/request-helper', ({ helper, callback }) =>
    callback((...values: never[]) => HELPERS[String(helper)]?.process(...values)),
  );
  return () => helpers.remove();
});

function show<W extends Widget>(widget: W): W {
  document.body.append(widget.domNode);
  onTestFinished(() => widget.destroy());
  return widget;
}

/**
 * Hidden nodes are left out, so a text that is in the document but not displayed does not count.
 */
const texts = (selector: string) =>
  [...document.querySelectorAll(selector)]
    .filter((node) => node.checkVisibility())
    .map((node) => node.textContent);

/**
 * Lists the visible, enabled action buttons, each by the first word of its aria-label, so an
 * expected "Modifier Travaux" means two buttons.
 */
const usable = () =>
  [...document.querySelectorAll('.room-actions > :enabled')]
    .filter((button) => button.checkVisibility())
    .map((button) => button.ariaLabel?.split(' ')[0])
    .join(' ');

describe('the panel of a room', () => {
  test('shows what is known of each room, and nothing of the one before', () => {
    const detail = show(RoomDetail.create({ generalStates: sampleStates, visitRoom: kitchen() }));
    const shown = () =>
      texts(
        '.room-area, dd, [aria-pressed=true] .state-label, .comment-text, .withText:not(.captioned) > .buttonText',
      ).join('|');
    expect(shown()).toBe(
      '(9,5 m²)|1|Côté cour|9,5 m²|9 m²|01/09/2012|NC|État d’usage|Repeinte en blanc.|Traces de graisse au plafond.',
    );
    const room = emptyRoom({ works: [1, 2, 2, null] }).set('commissioningDate', '0000-00-00');
    // The same panel goes from a full room to an empty one: whatever it failed to reset would show
    // up here.
    detail.visitRoom = room;
    expect([shown(), usable()]).toEqual(['|2|||NC|NC', 'Modifier Observation Travaux Supprimer']);
    // Changes the room in place, so the panel has to follow its refresh. An area of 0 is a known
    // value and reads "0 m²", not blank, and an earlier state brings in the "Même" button.
    room.fromArray({ floorArea: 0, prevGeneralState: STATES.good }).refresh();
    expect([shown(), usable()]).toEqual([
      '(0 m²)|2|0 m²||NC|NC',
      'Modifier Même Observation Travaux Supprimer',
    ]);
  });

  test('asks the screen for whatever is touched', () => {
    // A single state is offered, so that clicking every button selects a state just once.
    const detail = show(RoomDetail.create({ generalStates: [STATES.bad], visitRoom: kitchen() }));
    const emit = vi.spyOn(detail, 'emit');
    // The buttons are clicked in document order, so the expected list fixes their order as well as
    // their events.
    for (const button of detail.domNode.querySelectorAll('button')) button.click();
    expect(emit.mock.calls.map(([event]) => event)).toEqual([
      'roomDetail-edit',
      'visitRoom-initializeGeneralState',
      'roomDetail-addComment',
      'roomDetail-work',
      'roomDetail-delete',
      'change-photo',
      'generalState-selected',
      'roomDetail-showOldVisitComment',
      'roomDetail-addComment',
    ]);
  });

  // Locked means that nothing can be edited any more. Both status "V" and read-only mode lock a
  // finished room, but only read-only mode leaves the observation button in use.
  test.each([
    ['V', false, true, 'Travaux'],
    ['E', true, true, 'Observation Travaux'],
    ['E', false, false, 'Modifier Même Observation Travaux Supprimer'],
  ])('once finished, in a visit "%s" with consultation %s', (status, readOnlyMode, locked, buttons) => {
    const [visitRoom, centerButtonWrapper] = [kitchen(status), { visible: true }];
    const list = show(VisitRoomContentList.create({ readOnlyMode, visitRoom }));
    const settings = {
      generalStates: sampleStates,
      readOnlyMode,
      centerButtonWrapper,
      visitRoomContentList: list,
    };
    const detail = show(RoomDetail.create({ ...settings, visitRoom }));
    // Finished only once the panel exists, so the lock has to come from the refresh.
    visitRoom.set('finished', 1).refresh();
    // Asks for the buttons after the lock, which must win: where the case is locked, "Modifier"
    // and "Supprimer" stay away.
    detail.visitRoomButtonVisible = true;
    const editing = document.querySelectorAll(
      ':is(.state-box, .photo, .wear-tick):enabled:not([aria-disabled=true])',
    );
    expect([usable(), editing.length === 0, !centerButtonWrapper.visible]).toEqual([buttons, locked, locked]);
  });

  test('does not bring back the buttons that the screen offers elsewhere', () => {
    show(RoomDetail.create({ visitRoomButtonVisible: false, visitRoom: kitchen() }));
    expect(usable()).toBe('Même Observation Travaux');
  });

  test('follows the observation of its room alone, with its photo', async () => {
    const [left, room] = [emptyRoom(), emptyRoom()];
    const detail = show(RoomDetail.create({ visitRoom: left }));
    // The picture is a data URL; what follows the comma is the content to compare.
    const picture = () => detail.m_photo.i_picture.getAttribute('src')?.split(',')[1];
    const [late, written] = [observation('N', 'Ailleurs', 'late'), observation('N', 'Ici', 'first')];
    // Resolves in a later turn, when the panel has already moved on to the other room, so this
    // photo must never be shown.
    const slow = new Promise<string>((done) => setTimeout(done, 0, 'late'));
    const photo = late.get('photo');
    if (photo) vi.spyOn(photo, 'fetch').mockReturnValue(slow);
    left.get('visitComments')?.add(late);
    detail.visitRoom = room;
    // A room that was left can still gain observations; the panel must no longer listen to it.
    left.get('visitComments')?.add(observation('O', 'Ailleurs'));
    await slow;
    expect([texts('.comment-text'), picture()]).toEqual([[], undefined]);

    room.get('visitComments')?.add(written);
    await expect.poll(picture).toBe('first');
    // Setting the same room again must lose neither the text nor the photo.
    detail.visitRoom = room;
    expect([texts('.comment-text'), picture()]).toEqual([['Ici'], 'first']);
    written.get('photo')?.set('donnees', 'second');
    written.refresh();
    await expect.poll(picture).toBe('second');
    written._notifyDelete();
    expect([texts('.comment-text'), picture()]).toEqual([[], undefined]);
  });

  test('leaves no listener on the rooms that it has shown', async () => {
    const [first, second] = [kitchen('E', 'photo'), kitchen('E', 'photo')];
    const before = openHandles();
    const detail = RoomDetail.create({ generalStates: sampleStates, visitRoom: first });
    // Waits until the photo has loaded, so that the listeners of a complete panel are there to be
    // released.
    await expect.poll(() => detail.m_photo.i_picture.src).toContain('photo');
    detail.visitRoom = second;
    detail.destroy();
    // A destroyed panel that is given a room must not subscribe again.
    detail.visitRoom = first;
    // Lets pending work finish first, since a handle opened late would otherwise escape the count.
    await new Promise((done) => setTimeout(done));
    expect(openHandles()).toBe(before);
  });
});

test('the tick of a room in the menu tells how it was, and never selects the room', async () => {
  const menu = show(List.create({ height: 'auto' }));
  const item = RoomMenuItem.create({ label: 'Cuisine', code: 'CUI', floorArea: 9.5 });
  menu.addItem(item);
  const emit = vi.spyOn(item, 'emit');
  const tick = page.getByRole('button', { name: 'Pièce terminée' });
  menu.setReadOnly(true);
  // Forced, because the browser driver would otherwise wait for the tick to become clickable. In a
  // read-only list the touch is reported as refused.
  await tick.click({ force: true });
  menu.setReadOnly(false);
  // With setTimeout frozen, no delay can run out between the two clicks, however slow the page.
  // The double click must count as one touch, and the real timers return even if it fails.
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  await userEvent.dblClick(tick).finally(() => vi.useRealTimers());
  await page.getByRole('button', { name: 'Cuisine (CUI) 9,5 m²' }).click();
  // The event carries false, the state of the tick before the touch, and the room is selected only
  // by its own button.
  expect(emit.mock.calls).toEqual([
    ['roomMenuItem-refused'],
    ['roomMenuItem-checked', false],
    ['roomMenuItem-selected'],
  ]);
});
