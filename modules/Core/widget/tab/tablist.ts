/** What makes a row of buttons tabs to the keyboard and to a screen reader. */

/** Where each key leads from a position; -1 is the last. */
const MOVES: Readonly<Record<string, (position: number) => number>> = {
  ArrowLeft: (position) => position - 1,
  ArrowRight: (position) => position + 1,
  Home: () => 0,
  End: () => -1,
};

let count = 0;

/** Selects, as a touch does, the tab that a key leads to. */
export function followKey(tablist: HTMLElement, event: KeyboardEvent): void {
  const move = MOVES[event.key];
  if (!move || event.altKey || event.ctrlKey || event.metaKey) return;
  event.preventDefault();
  const tabs = tabsOf(tablist).filter((tab) => tab.checkVisibility());
  const next = tabs.at(move(tabs.indexOf(event.target as HTMLElement)) % tabs.length);
  next?.focus();
  next?.click();
}

/** Says which element shows what belongs to a tab; several tabs may share one. */
export function tiePanel(tab: HTMLElement, panel: HTMLElement): void {
  panel.role = 'tabpanel';
  panel.tabIndex = 0;
  tab.setAttribute('aria-controls', idOf(panel));
}

/** The selected tab names its panel, and is the one stop of the tab key in its row. */
export function markSelected(tablist: HTMLElement, selected: HTMLElement, panel?: HTMLElement): void {
  for (const tab of tabsOf(tablist)) {
    tab.ariaSelected = String(tab === selected);
    tab.tabIndex = tab === selected ? 0 : -1;
  }
  panel?.setAttribute('aria-labelledby', idOf(selected));
}

function tabsOf(tablist: HTMLElement): HTMLElement[] {
  return [...tablist.querySelectorAll<HTMLElement>('[role="tab"]')];
}

function idOf(node: HTMLElement): string {
  return (node.id ||= `core/widget/tab_${++count}`);
}
