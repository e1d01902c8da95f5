import type { Locator } from 'playwright-core';
import { arriveAt, button, findVisit, openVisit, tap } from '../walks/gestures.ts';
import type { default as DrivenDevice, Sight } from './drivenDevice.ts';
import { typicalTime, type Figure } from './measure.ts';

/** Today's move-outs, which take over their earlier visits when they are first opened. */
const VISIT = { withSixHundredComponents: '7002', withRoomsOfForty: '7004' };
/** Milliseconds that the progress indicator is given before every change of screen. */
const STATED_WAIT = 250;
const ROUNDS = 9;
/** Megabytes that the browser adds by itself meanwhile: code that it compiles, and its records of past frames. */
const ENGINE_MEMORY = 1;

const HOME: Sight = { selector: '.MeetingDetailItem' };
const SHEET: Sight = { selector: '.InvOfFixMeetingDetail:not(.loading)' };
const ROOMS: Sight = { selector: '.visit-room-component-item' };
const ROOMS_TILE = /^états des lieux/i;

/** A tick, a state and another room, where rooms have 40 components. */
export async function measureRoom(device: DrivenDevice): Promise<Figure[]> {
  const { page } = device;
  await enterRooms(device, VISIT.withRoomsOfForty);
  const times: Record<'tick' | 'state' | 'room', number[]> = { tick: [], state: [], room: [] };
  const lines = page.locator(ROOMS.selector);
  for (let round = 0; round < ROUNDS; round++) {
    const room = page.locator('.RoomMenuItem .room-label').nth((round + 1) % 5);
    const title = { selector: '.room-title', text: (await room.textContent()) ?? '' };
    times.room.push(await device.timeTouch(room, title));
    if ((await lines.count()) !== 40) throw new Error(`${title.text} has not 40 components`);

    const [ticked, judged] = [lines.nth(2 * round), lines.nth(2 * round + 1)];
    times.tick.push(await device.timeTouch(button('Terminé', ticked), await marked(ticked, '.validated')));
    await tap(/^État :/, judged);
    await tap('Hors service', page.getByRole('dialog'));
    times.state.push(
      await device.timeTouch(button('Ok'), await marked(judged, ' .wear-label', 'Hors service')),
    );
  }
  await goHome();
  return [
    typicalTime('a tick', times.tick, 100),
    typicalTime('a state', times.state, 100),
    typicalTime('a room of 40 components', times.room, 150),
  ];
}

/** From the home screen into the rooms of the largest visit and back; the first round reads the visit. */
export async function measureChangesOfScreen(device: DrivenDevice): Promise<Figure[]> {
  const { page } = device;
  await enterRooms(device, VISIT.withSixHundredComponents);
  await goHome();
  await page.reload();
  await arriveAt('Home');
  const times: Record<'home' | 'sheet' | 'rooms', number[]> = { home: [], sheet: [], rooms: [] };
  const change = (target: Locator, sight: Sight) => device.timeTouch(target, sight, STATED_WAIT);
  for (let round = 0; round < ROUNDS; round++) {
    const card = await findVisit(VISIT.withSixHundredComponents);
    times.sheet.push(await change(button("Accéder à l'état des lieux", card), SHEET));
    times.rooms.push(await change(button(ROOMS_TILE), ROOMS));
    await change(button('Retour'), SHEET);
    times.home.push(await change(button('Retour'), HOME));
  }
  return Object.entries(times).map(([screen, spent]) => {
    const figure = typicalTime(`${screen} after the wait`, spent, 200);
    return { ...figure, detail: `${figure.detail}; the first ${spent[0]?.toFixed(0)} ms` };
  });
}

/** What the page holds after 50 rounds of home, sheet and rooms, beyond what it held after 5. */
export async function measureLeaks(device: DrivenDevice): Promise<Figure[]> {
  const goRound = async (rounds: number) => {
    for (let round = 0; round < rounds; round++) {
      await openVisit(VISIT.withSixHundredComponents);
      await tap(ROOMS_TILE);
      await arriveAt('RoomDetail');
      await device.page.locator('.RoomMenuItem .room-label').nth(1).tap();
      await goHome();
    }
    return holdings(device);
  };
  await device.slow(false);
  const [early, late] = [await goRound(5), await goRound(45)];
  await device.slow(true);
  const growth = (name: keyof typeof early, unit: Figure['unit'], atMost: number): Figure => ({
    name: `more ${name} after 50`,
    value: late[name] - early[name],
    unit,
    target: { atMost },
    detail: `${early[name].toLocaleString('en')} after 5 rounds, ${late[name].toLocaleString('en')} after 50`,
  });
  return [growth('nodes', '', 0), growth('listeners', '', 0), growth('memory', 'MB', ENGINE_MEMORY)];
}

async function holdings({ page, session }: DrivenDevice) {
  // The timers of pressed looks and of double taps hold on to their nodes for half a second.
  await page.waitForTimeout(1500);
  await session.send('Runtime.discardConsoleEntries');
  for (let pass = 0; pass < 3; pass++) await session.send('HeapProfiler.collectGarbage');
  const { nodes, jsEventListeners } = await session.send('Memory.getDOMCounters');
  const { usedSize } = await session.send('Runtime.getHeapUsage');
  return { nodes, listeners: jsEventListeners, memory: usedSize / 2 ** 20 };
}

async function enterRooms(device: DrivenDevice, number: string): Promise<void> {
  await device.slow(false);
  await openVisit(number);
  await tap(ROOMS_TILE);
  await arriveAt('RoomDetail');
  await device.slow(true);
}

async function goHome(): Promise<void> {
  for (const route of ['MeetingDetail', 'Home']) {
    await tap('Retour');
    await arriveAt(route);
  }
}

/** A sight within one line of many that look alike. */
async function marked(line: Locator, selector: string, text?: string): Promise<Sight> {
  await line.evaluate((node) => {
    document.querySelector('#watched')?.removeAttribute('id');
    node.id = 'watched';
  });
  return { selector: `#watched${selector}`, text };
}
