/*
 * Keeps the whole application on the device, so that it opens in a cellar.
 *
 * Every build has its own cache, filled before the build is used: a page that opens gets the newest complete
 * one. A page that is already open goes on with its own build, whose files stay until no page needs them.
 */

interface LifeEvent extends Event {
  waitUntil(work: Promise<unknown>): void;
}
interface PageRequestEvent extends Event {
  readonly request: Request;
  respondWith(answer: Promise<Response>): void;
}
interface PageMessageEvent extends LifeEvent {
  readonly data: unknown;
}
interface OfflineWorker {
  readonly clients: { claim(): Promise<void>; matchAll(of: object): Promise<readonly unknown[]> };
  skipWaiting(): Promise<void>;
  addEventListener(type: 'install' | 'activate', listener: (event: LifeEvent) => void): void;
  addEventListener(type: 'fetch', listener: (event: PageRequestEvent) => void): void;
  addEventListener(type: 'message', listener: (event: PageMessageEvent) => void): void;
}

/** Written by the build: its version, and each file's address with the digest of its content. */
declare const BUILD: { readonly version: string; readonly files: readonly [path: string, digest: string][] };

const worker = globalThis as unknown as OfflineWorker;
const CACHE_PREFIX = 'build-';
const CACHE = CACHE_PREFIX + BUILD.version;
const FILES = new Map(BUILD.files.map(([path, digest]) => [new URL(path, location.href).href, digest]));
const NAMED_BY_CONTENT = new URL('assets/', location.href).href;

worker.addEventListener('install', (event) => event.waitUntil(fetchBuild().then(() => worker.skipWaiting())));
worker.addEventListener('activate', (event) => event.waitUntil(worker.clients.claim()));
worker.addEventListener('message', (event) => event.waitUntil(welcomePage(String(event.data))));
worker.addEventListener('fetch', (event) => {
  const { method, url } = event.request;
  const address = url.replace(/[?#].*$/, '');
  // Only the application's own files are answered here: nothing of the exchange with the back office.
  if (method === 'GET' && (FILES.has(address) || address.startsWith(NAMED_BY_CONTENT))) {
    event.respondWith(answer(address, event.request));
  }
});

async function fetchBuild(): Promise<void> {
  const cache = await caches.open(CACHE);
  await Promise.all([...FILES].map(([address, digest]) => fetchFile(cache, address, digest)));
}

async function fetchFile(cache: Cache, address: string, integrity: string): Promise<void> {
  if (await cache.match(address)) return; // kept by an attempt that the network cut short
  const known = address.startsWith(NAMED_BY_CONTENT) ? await caches.match(address) : undefined;
  if (known) await cache.put(address, known);
  else await cache.add(new Request(address, { integrity, cache: 'no-cache' }));
}

async function answer(address: string, request: Request): Promise<Response> {
  const cache = await caches.open(CACHE);
  return (await cache.match(address)) ?? (await caches.match(address)) ?? fetch(request);
}

/** A page tells which script it runs. When it is alone and of this build, older builds have no reader left. */
async function welcomePage(script: string): Promise<void> {
  await worker.clients.claim();
  const pages = await worker.clients.matchAll({ type: 'window', includeUncontrolled: true });
  if (pages.length > 1 || !FILES.has(script)) return;

  const builds = (await caches.keys()).filter((name) => name.startsWith(CACHE_PREFIX)); // oldest first
  await Promise.all(builds.slice(0, builds.indexOf(CACHE)).map((name) => caches.delete(name)));
}
