/*
 * Drives a real FilterList through its DOM under fake timers and checks which values it announces
 * and when. One helper builds a search box and two filters that exclude each other, and records
 * each announcement for the tests to compare.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import FilterList, { type FilterValues } from './FilterList';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const inputOf = (item: HTMLElement) => item.querySelector('input') as HTMLInputElement;

function filters() {
  const list = FilterList.create();
  const search = inputOf(list.addSearchBoxFilter('keywords'));
  list.addStandardFilter('model', 'Modèles', null, ['component']);
  list.addStandardFilter('component', 'Composants', '#ffd48c', ['model']);
  const heard: FilterValues[] = [];
  // The list emits its one live object of values, so without a copy each entry heard would show
  // the latest state.
  list.on('onFilter', (values) => heard.push({ ...values }));
  return {
    list,
    search,
    heard,
    touch: (label: string) =>
      [...list.domNode.querySelectorAll('button')]
        .find((button) => button.textContent.trim() === label)
        ?.click(),
    type: (text: string) => {
      search.value = text;
      search.dispatchEvent(new Event('input'));
    },
  };
}

test('a search begins once the inspector has stopped typing', () => {
  const { list, heard, type } = filters();
  expect(list.isActive()).toBe(false);
  // Each key restarts the 800 ms wait, so 700 ms after any of them nothing is announced; the 100
  // ms that follow the loop complete the last wait.
  for (const text of ['c', 'cl', 'clé']) {
    type(text);
    vi.advanceTimersByTime(700);
  }
  expect(heard).toEqual([]);
  vi.advanceTimersByTime(100);
  expect(heard).toEqual([{ keywords: 'clé', model: null, component: null }]);
  expect(list.isActive()).toBe(true);
  type('x');
  // Destroying the list clears the timer that 'x' started, so the count stays at one.
  list.destroy();
  vi.runAllTimers();
  expect(heard).toHaveLength(1);
});

test('a filter clears those that it excludes, and comes with the text typed a moment ago', () => {
  const { list, heard, touch, type } = filters();
  touch('Modèles');
  type('clé');
  // No time has passed since the typing: the touch itself makes the list read the box, hence 'clé'
  // in the second entry.
  touch('Composants');
  touch('Composants');
  expect(heard).toEqual([
    { keywords: '', model: true, component: false },
    { keywords: 'clé', model: false, component: true },
    { keywords: 'clé', model: false, component: false },
  ]);
  const listed = vi.fn();
  list.on('onFilter', (_values, callback) => callback?.());
  list.setCheckboxChecked('model', true, listed);
  // Asking for the value it already has still announces, because the value is inverted before the
  // act flips it back.
  list.setCheckboxChecked('model', true, listed);
  expect(listed).toHaveBeenCalledTimes(2);
  expect(list.getFilters()).toMatchObject({ model: true });
});

test('a filter that is disabled or hidden is cleared and no longer counts', () => {
  const { list, heard, touch, type } = filters();
  list.setCheckboxChecked('model', true);
  type('clé');
  list.enable('model', false);
  list.enable('keywords', false);
  touch('Modèles');
  vi.runAllTimers();
  // The one entry is from setCheckboxChecked. Disabling clears in silence, a disabled button takes
  // no click, and the pending search stops when it finds its box disabled.
  expect(heard).toHaveLength(1);
  list.setCheckboxChecked('component', true);
  list.setFilterVisible('component', false);
  expect(list.isActive()).toBe(false);
});

test('a box that cleans itself still hands on what was typed', () => {
  const list = FilterList.create();
  const search = inputOf(list.addSearchBoxFilter('keywords', 'ov-full-width', 'Chercher', true));
  search.value = 'porte';
  search.dispatchEvent(new Event('input'));
  vi.runAllTimers();
  expect([list.getFilters()['keywords'], search.value]).toEqual(['porte', '']);
});
