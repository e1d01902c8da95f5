/*
 * Touches the buttons of a choice list and compares what `changed` told with the classes shown,
 * for single and multiple selection.
 */
import { expect, test, vi } from 'vitest';
import Choice from 'core/filter/Choice';
import ChoiceList from './ChoiceList';

function choices(multiple: boolean) {
  const list: ChoiceList<string> = ChoiceList.create();
  const changed = vi.fn();
  list.on('changed', changed);
  // "C" is disabled, so touching it tells nothing and selects nothing.
  const made = ['A', 'B', 'C'].map((label) => new Choice(label, label, false, label !== 'C'));
  list.setMultipleChoices(multiple).addChoice(...made);
  return {
    list,
    made,
    changed,
    touch: (...labels: string[]) => {
      const buttons = [...list.domNode.querySelectorAll('button')];
      for (const label of labels) buttons.find(({ textContent }) => textContent === label)?.click();
    },
    shown: () => [...list.domNode.children].map(({ className }) => className.replace('ov-filter-choice', '')),
  };
}

// With one choice, touching "B" again keeps it and tells it again. With several, the second touch
// on "A" takes it back, which leaves "B".
test.each([
  [false, ['A', 'B', 'B', 'C'], ['A', 'B', 'B'], ['', ' selected', ' disabled']],
  [true, ['A', 'B', 'A', 'C'], [['A'], ['A', 'B'], ['B']], ['', ' selected', ' disabled']],
])('with multiple choices %s, touching %j', (multiple, touched, told, classes) => {
  const { changed, touch, shown } = choices(multiple);
  touch(...touched);
  // `flat` opens only the argument list of each call, so the lists told with multiple choices stay
  // whole.
  expect(changed.mock.calls.flat()).toEqual(told);
  expect(shown()).toEqual(classes);
});

test('of the choices built selected the last one wins, and a choice disabled later shows it', () => {
  const { list, made, shown } = choices(false);
  // Each choice is selected as it is added, so "E" takes the place of "D".
  list.addChoice(new Choice('D', 'D', true), new Choice('E', 'E', true));
  expect(list.selected()).toBe('E');
  expect(shown().slice(3)).toEqual(['', ' selected']);
  made[0]?.setEnabled(false);
  expect(shown()[0]).toBe(' disabled');
  list.clear();
  expect([list.selected(), shown()]).toEqual([undefined, []]);
});
