export interface OtherPage {
  readonly title: () => string;
  readonly close: () => void;
}

/** For tests: runs a module in a page of its own, which tells by its title how far it is. */
export function openPage(module: URL, name: string): OtherPage {
  const frame = document.createElement('iframe');
  frame.name = name;
  document.body.append(frame);
  const page = frame.contentDocument ?? document;
  // The test runner follows the imports of every page.
  const runner = '__vitest_browser_runner__';
  Object.assign(frame.contentWindow ?? {}, { [runner]: Reflect.get(window, runner) });
  const script = page.createElement('script');
  script.type = 'module';
  script.src = module.href;
  page.head.append(script);
  return { title: () => page.title, close: () => frame.remove() };
}
