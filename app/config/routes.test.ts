import { afterAll, afterEach, beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { commands } from 'vitest/browser';
import Database from 'platform/database/Database';
import eventually from 'platform/testing/eventually';
import Application from 'orvane/Application';
import { replaceData } from 'orvane/db/generation';
import AbstractController from 'orvane/mvc/AbstractController';
import AbstractView from 'orvane/mvc/AbstractView';
import { getRuntime, setRuntime, type Runtime } from 'orvane/runtime';
import { mayOpen } from 'orvane/security/access';
import { ERROR } from 'synchro/manager/RunError';
import {
  expectSameRows,
  inspect,
  openInspection,
  ROOMS,
  type Inspection,
} from 'synchro/testing/openInspection';
import configuration from './application.cfg';
import routes from './routes';

class View extends AbstractView {
  override templateString = '<main>Visites</main>';
}

const opened = vi.fn<(screen: AbstractController) => void>();

/** Stands for every screen of the visits. */
class VisitsController extends AbstractController {
  override async init() {
    await this.display(() => Promise.resolve({ default: View }));
    opened(this);
  }
}

vi.mock('virtual:modules', async (importOriginal) => {
  const { modules } = await importOriginal<typeof import('virtual:modules')>();
  const visits = () => Promise.resolve({ default: VisitsController });
  return {
    modules: {
      ...modules,
      'app/controller/HomeController': visits,
      'app/controller/WorksDetailController': visits,
    },
  };
});

const page = document.body.appendChild(document.createElement('div'));
const database = `test-${crypto.randomUUID()}`;
let runtime: Runtime;
let tablet: Inspection;

beforeAll(async () => {
  await new Application(page).run({ ...configuration, db: { name: database } });
  runtime = getRuntime();
  await see('Mot de passe');
});

afterAll(async () => (await Database.open(database)).drop());

afterEach(() => {
  vi.restoreAllMocks();
  opened.mockClear();
});

test('every screen of the visits has the guard', () => {
  const ofVisits = routes.filter(({ controller }) => /^(app|edition|statement)\//.test(controller));
  expect(ofVisits.filter((route) => !('guard' in route))).toEqual([]);
});

test.each([
  ['login', 3],
  ['set-journal-sync create-import-process', 3],
  ['set-journal-sync set-journal-sync', 3],
  ['login', 1],
] as const)('a visit ends a run that waits for "%s", the planner does not (version %d)', async (...row) => {
  const [request, version] = row;
  await openSynchronisation(version);
  await inspect(tablet, 'cuisine');
  await commands.officeRequests(tablet.office);
  const [action, step] = request.split(' ');
  await commands.troubleOffice(tablet.office, { action, step, fault: 'silence' });
  const outcome = tablet.sync.start().catch((error: unknown) => error);
  await expect.poll(async () => (await commands.officeRequests(tablet.office)).at(-1)).toBe(request);
  history.back();
  await see('Visites');
  expect(tablet.sync.isStarted()).toBe(true);
  location.hash = '#/WorksDetail/idVisit/1/';
  expect(await outcome).toMatchObject({ code: ERROR.CANCELLED });
  await eventually(() => expect(opened).toHaveBeenCalledTimes(2));
  expect(document.body.textContent).toContain('La synchronisation s’est arrêtée');

  await commands.troubleOffice(tablet.office, null);
  await inspect(tablet, 'cave');
  await tablet.sync.start();
  await expectSameRows(tablet, 'cave', 'cuisine');
});

test('visits open when the network has failed between an upload and its import', async () => {
  await openSynchronisation();
  await inspect(tablet, 'cuisine');
  await commands.troubleOffice(tablet.office, { action: 'get-liste-tables', fault: 'drop' });
  await expect(tablet.sync.start()).rejects.toMatchObject({ code: ERROR.IMPORT_LIST });
  history.back();
  await see('Visites');
});

test.each([
  ['the back button', () => history.back()],
  ['a typed address', () => (location.hash = '#/WorksDetail/idVisit/1/')],
])('after an import that broke off, %s leads to the sign-in', async (_, go) => {
  await openSynchronisation();
  await commands.troubleOffice(tablet.office, { action: 'set-table-hash', step: ROOMS, fault: 'error-page' });
  await expect(tablet.sync.start()).rejects.toMatchObject({ code: ERROR.IMPORT_SIGNATURES });
  go();
  await see(/Mot de passe|Visites/);
  expect(location.hash).toBe('#/auth/');
  expect(opened).not.toHaveBeenCalled();
});

test.each([
  ['the inspector’s work is executed', 3, 'execute-journal-sync', 'Envoi de vos saisies'],
  ['an import asks for its tables', 3, 'get-liste-tables', 'Réception des données'],
  ['an import fills them', 3, 'set-table-hash', 'Réception des données'],
  ['the office may report new numbers for an upload', 1, 'set-journal-sync', 'Envoi de vos saisies'],
] as const)('while %s, the inspector is shown the run, which goes on to its end', async (...row) => {
  const [, version, action, title] = row;
  await openSynchronisation(version);
  await inspect(tablet, 'cuisine');
  const request = holdRequest(action);
  const run = tablet.sync.start();
  await request.reached;
  const screen = () => page.querySelector('.ov-view');
  const before = screen();
  history.back();
  await eventually(() => {
    expect(screen()).not.toBe(before);
    expect(page.textContent).toMatch(new RegExp(`${title}|Visites`));
  });
  expect(location.hash).toBe('#/synchro/');
  expect(document.body.textContent).toContain('à la fin de la synchronisation');
  request.release();
  await run;
  expect(opened).not.toHaveBeenCalled();
  page.querySelector<HTMLElement>('[aria-label=Retour]')?.click();
  await see('Visites');
});

test('a run that has only to sign off ends well beside the visits', async () => {
  await openSynchronisation();
  const request = holdRequest('logoff');
  const run = tablet.sync.start();
  await request.reached;
  history.back();
  await see('Visites');
  request.release();
  await run;
});

test('no visit opens while the device is emptied or restored', async () => {
  await openSynchronisation();
  await replaceData(async () => {
    history.back();
    await see(/Mot de passe|Visites/);
  });
  expect(location.hash).toBe('#/auth/');
});

test('an administrator who has gone back before the slow answer opens the settings to nobody', async () => {
  await openSynchronisation();
  const answer = hold();
  const service = await runtime.serviceManager.get('auth-service');
  const asked = vi.spyOn(service, 'isAdmin').mockImplementation(async () => (await answer.wait(), {}));
  runtime.routeManager.redirect({ route: 'auth-admin' });
  await see('Espace administrateur');
  page.querySelector<HTMLButtonElement>('[type=submit]')?.click();
  await answer.reached;
  history.back();
  await see('Prêt à synchroniser');
  answer.release();
  await asked.mock.results[0]?.value;
  await runtime.serviceManager.get('auth-config');
  await new Promise((resolve) => setTimeout(resolve));
  expect(mayOpen({ access: 'administrator' })).toBe(false);
});

test('a screen reads the same parameters after a redirect and from its address', async () => {
  await openSynchronisation();
  const read = async (times: number) => {
    await eventually(() => expect(opened).toHaveBeenCalledTimes(times));
    return opened.mock.lastCall?.[0].getParams();
  };
  const params = { idVisit: 1, idVisitRoom: null, idVisitRoomComponent: 7, showVisitWorkCreationForm: false };
  runtime.routeManager.redirect({ route: 'WorksDetail', params });
  const expected = { ...params, idVisitRoomBuildingTrade: null };
  expect(await read(1)).toEqual(expected);
  runtime.routeManager.start();
  expect(await read(2)).toEqual(expected);
  location.hash = '#/WorksDetail/idVisit/2/showVisitWorkCreationForm/true/';
  expect(await read(3)).toMatchObject({ idVisit: 2, showVisitWorkCreationForm: true });
});

test.each(['', 'idVisit//', 'idVisit/%/', 'idVisit/1/idVisitRoom/x/'])(
  'an address without a proper id opens no visit: %j',
  async (params) => {
    await openSynchronisation();
    location.hash = `#/WorksDetail/${params}`;
    await see('Cet écran n’est pas disponible');
    expect(opened).not.toHaveBeenCalled();
  },
);

/** For the compiler alone. */
export function checkNames(works: AbstractController<'WorksDetail'>, either: 'Home' | 'RoomDetail'): void {
  const idVisit: number = works.param('idVisit');
  works.redirect('Home');
  works.redirect(
    { route: 'WorksDetail', replace: true },
    { idVisit, showVisitWorkCreationForm: true },
    'get',
    true,
  );
  // @ts-expect-error -- may be missing
  works.param('idVisitRoom') satisfies number;
  // @ts-expect-error -- no such parameter
  works.param('idvisit');
  // @ts-expect-error -- no such route
  works.redirect('home');
  // @ts-expect-error -- takes no parameters
  works.redirect('Home', { idVisit });
  // @ts-expect-error -- misspelt
  works.redirect('WorksDetail', { idVisit, idRoom: 1 });
  // @ts-expect-error -- an id is a number
  works.redirect('RoomDetail', { idVisit: '1' });
  // @ts-expect-error -- one of them needs its visit
  works.redirect(either);
}

/** Claire has come from her visits to the synchronisation screen. */
async function openSynchronisation(version: 1 | 3 = 3): Promise<void> {
  tablet = await openInspection(version);
  onTestFinished(tablet.close);
  setRuntime(runtime);
  runtime.serviceManager.reload();
  runtime.serviceManager.setService('sync-manager', tablet.sync);
  runtime.routeManager.redirect({ route: 'Home' });
  await see('Visites');
  runtime.routeManager.redirect({ route: 'synchro' });
  await see('Prêt à synchroniser');
  opened.mockClear();
}

function see(text: string | RegExp): Promise<void> {
  return eventually(() => expect(page.textContent).toMatch(text));
}

/** Whoever calls `wait` stays there until the test releases them. */
function hold() {
  let [arrive, release] = [() => {}, () => {}];
  const reached = new Promise<void>((resolve) => (arrive = resolve));
  const released = new Promise<void>((resolve) => (release = resolve));
  onTestFinished(release);
  const wait = () => {
    arrive();
    return released;
  };
  return { reached, release, wait };
}

/** The next one whose address or form has these words. */
function holdRequest(words: string) {
  const gate = hold();
  const open = vi.spyOn(XMLHttpRequest.prototype, 'open');
  // oxlint-disable-next-line typescript/unbound-method -- called on the request below
  const { send } = XMLHttpRequest.prototype;
  vi.spyOn(XMLHttpRequest.prototype, 'send').mockImplementation(function (this: XMLHttpRequest, body) {
    const form = (body as Uint8Array<ArrayBuffer>).slice(); // the next one is written over it
    const request = String(open.mock.lastCall?.[1]) + new TextDecoder().decode(form);
    if (!request.includes(words)) send.call(this, form);
    else {
      void gate.wait().then(() => send.call(this, form));
    }
  });
  return gate;
}
