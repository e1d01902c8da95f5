export interface OtherPage {
  readonly title: () => string;
  readonly close: () => void;
}

/** For tests: runs a module in a page of its own, which tells by its title how far it is. */
export async function openPage(module: URL, name: string): Promise<OtherPage> {
  const frame = document.createElement('iframe');
  // An empty page with an address: without one, it could not ask its server for anything.
  Object.assign(frame, { name, src: '/office/' });
  const loaded = new Promise((resolve) => frame.addEventListener('load', resolve));
  document.body.append(frame);
  await loaded;
  const page = frame.contentDocument ?? document;
  // The test runner follows the imports of every page.
  const runner = '__vitest_browser_runner__';
  Object.assign(page.defaultView ?? {}, { [runner]: Reflect.get(window, runner) });
  const script = page.createElement('script');
  script.type = 'module';
  script.src = module.href;
  page.head.append(script);
  return { title: () => page.title, close: () => frame.remove() };
}
