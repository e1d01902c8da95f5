/*
 * Drives a RouteManager through the real address and history of the page and collects the pages
 * that it dispatches. A redirect dispatches at once, whereas a step back is answered by a later
 * popstate event, so those tests wait for the third page before they look at the address.
 */
import { beforeEach, expect, test } from 'vitest';
import eventually from 'platform/testing/eventually';
import RouteConfig from './config/RouteConfig';
import RouteManager, { type PageInfo } from './RouteManager';

const routes = [
  { name: 'auth', controller: 'auth/Auth', default: true, access: 'everyone' as const },
  { name: 'Home', controller: 'app/Home' },
  { name: 'Fixed', controller: 'app/Fixed', params: { mode: 'a' } },
];
const page = location.pathname + location.search;

// Vitest runs the returned function after each test; the null state also drops the position and
// trail that the entry kept.
beforeEach(() => () => history.replaceState(null, '', page));

function manager(guard?: ConstructorParameters<typeof RouteManager>[1]) {
  const route = new RouteManager(new RouteConfig({ routes }), guard);
  const pages: PageInfo[] = [];
  route.on('dispatch', (info) => pages.push(info));
  return { route, pages };
}

// An empty value becomes null, a pair with an empty key is skipped, and of two equal keys the last
// wins: "/5/x/1/x/2" leaves x as "2".
test.each([
  ['', 'auth', {}, '#/auth/'],
  ['#/', 'auth', {}, '#/auth/'],
  ['#/Home/idVisit/12/', 'Home', { idVisit: '12' }, '#/Home/idVisit/12/'],
  ['#/Home/idVisit//x/5', 'Home', { idVisit: null, x: '5' }, '#/Home/idVisit//x/5/'],
  ['#/Home//5/x/1/x/2/', 'Home', { x: '2' }, '#/Home/x/2/'],
])('the address %j opens %s', (hash, name, params, rewritten) => {
  history.replaceState(null, '', `${location.pathname}${hash}`);
  const { route, pages } = manager();
  route.start();
  expect(pages).toEqual([
    {
      controller: routes.find((each) => each.name === name)?.controller,
      params,
      method: 'get',
      action: null,
    },
  ]);
  expect(location.hash).toBe(rewritten);
});

test('going back dispatches what the entry kept, parameters that the address does not show included', async () => {
  const { route, pages } = manager();
  route.redirect({ route: 'Home', params: { idVisit: 12 }, method: 'post', action: 'open' });
  expect(location.hash).toBe('#/Home/');
  // The parameters in the route's configuration replace those asked for as a whole, so x is lost
  // too.
  route.redirect({ route: 'Fixed', params: { mode: 'b', x: 1 } });
  expect(location.hash).toBe('#/Fixed/mode/a/');
  history.back();
  await eventually(() => expect(pages).toHaveLength(3));
  expect(pages[2]).toEqual(pages[0]);
  // Still the number 12: it comes from the entry's state, as the address holds no parameters.
  expect(pages[2]?.params).toEqual({ idVisit: 12 });
});

test('a closed screen gives way to another, in the address too', async () => {
  let open = true;
  const { route, pages } = manager(({ access }) => (open || access === 'everyone' ? undefined : 'auth'));
  route.redirect({ route: 'Home' });
  route.redirect({ route: 'auth' });
  open = false;
  history.back();
  await eventually(() => expect(pages).toHaveLength(3));
  expect(pages.map(({ controller }) => controller)).toEqual(['app/Home', 'auth/Auth', 'auth/Auth']);
  expect(location.hash).toBe('#/auth/');
});
