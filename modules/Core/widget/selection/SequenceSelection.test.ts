/*
 * Drives a whole SequenceSelection in the document, touching tiles and trail buttons by script,
 * then reads back the tiles, marks, trail and events. Each test gets a fresh selection with a
 * search box and a checkbox filter, and calls start itself. Lists arrive asynchronously, so a test
 * waits after each request before it looks at the tiles. Steps are built from strings of which
 * each letter is one candidate.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import eventually from 'platform/testing/eventually';
import PictogramDefinition from '../popup/PictogramDefinition';
import Step from '../popup/Step';
import StepJump from '../popup/StepJump';
import SequenceSelection from './SequenceSelection';

let selection: SequenceSelection;

const draw = (label: string) => new PictogramDefinition(label);
/**
 * Without keywords the search text becomes '', which every letter includes, so all candidates
 * stay; 'b' leaves only "b" of "abc".
 */
const step = (candidates: string, result?: (filters: unknown, candidate: string) => unknown) =>
  new Step<string>(
    ({ keywords }) => [...candidates].filter((each) => each.includes(String(keywords ?? ''))),
    draw,
    null,
    result,
  );

const tiles = () => [...selection.domNode.querySelectorAll<HTMLElement>('.Pictogram')];
const shown = () =>
  tiles()
    .map(({ textContent }) => textContent.trim())
    .join('');
const marked = () =>
  tiles()
    .filter(({ ariaPressed }) => ariaPressed === 'true')
    .map(({ textContent }) => textContent.trim())
    .join('');
const trail = () => [...selection.m_breadcrumb.domNode.querySelectorAll('button')];

async function touch(...labels: string[]) {
  for (const label of labels) {
    tiles()
      .find(({ textContent }) => textContent.trim() === label)
      ?.click();
    // A choice that leads on makes the strip inert at once, until its new tiles stand. One in the
    // last step loads nothing, so the wait ends immediately.
    await eventually(() => expect(selection.m_strip.domNode.inert).toBe(false));
  }
}

async function search(keywords: string) {
  const box = selection.domNode.querySelector('input') as HTMLInputElement;
  box.value = keywords;
  // Setting a box's value by script fires no input event, so the new keywords count only once this
  // checkbox call has the filters reported.
  selection.m_filters.setCheckboxChecked('now', true);
  await eventually(() => expect(selection.m_strip.domNode.inert).toBe(false));
}

beforeEach(() => {
  selection = SequenceSelection.create();
  selection.addSearchBoxFilter('keywords');
  selection.addStandardFilter('now', 'Chercher tout de suite');
  // The selection ignores filter changes while its node is not visible, so it has to be in the
  // document.
  document.body.append(selection.domNode);
});

afterEach(() => selection.destroy());

test('each step receives what was chosen before, and the trail leads back to it', async () => {
  const owner = { name: 'owner' };
  // A plain function rather than an arrow, because the test checks which object the step calls it
  // on.
  const list = vi.fn(function (this: unknown, _filters: unknown, previous: string, extra: string) {
    return [this === owner ? previous : '', extra];
  });
  selection.setShowSelected(true);
  selection.start(
    'Pièces',
    [step('ab', (_, room) => room.toUpperCase()), new Step<string>(list, draw)],
    owner,
    'x',
  );
  await eventually(() => expect(shown()).toBe('ab'));
  await touch('b');
  // The result function turned "b" into "B", which the second step lists as its previous result
  // beside the extra "x". The trail keeps the label of the candidate itself, "b".
  expect([shown(), trail().map(({ textContent }) => textContent)]).toEqual(['Bx', ['Pièces', 'b']]);
  expect(trail()[1]?.className).toContain('done');
  const finished = vi.fn();
  selection.on('last-step', finished);
  await touch('x');
  expect(finished).toHaveBeenCalledExactlyOnceWith('x');
  expect([selection.getLastResult(), marked()]).toEqual(['x', 'x']);
  trail()[0]?.click();
  await eventually(() => expect(shown()).toBe('ab'));
  expect([trail().length, selection.getLastResult()]).toEqual([1, undefined]);
});

test('a search goes on working after a choice in the last step, and loses nothing of it', async () => {
  const changed = vi.fn();
  selection.on('result-changed', changed);
  selection.setMultiselection(true);
  selection.start('Pièces', [step('abc')]);
  await eventually(() => expect(shown()).toBe('abc'));
  await touch('a');
  await search('b');
  expect(shown()).toBe('b');
  await touch('b');
  await search('');
  expect([shown(), marked(), selection.getLastResult()]).toEqual(['abc', 'ab', ['a', 'b']]);
  await touch('a', 'b');
  // Each event carries a newly built list, so earlier entries are not changed by later choices.
  // When the last candidate is taken back the result is undefined, not an empty list.
  expect(changed.mock.calls).toEqual([[['a']], [['a', 'b']], [['b']], [undefined]]);
});

test('alone, a choice gives way to the next one, and to a second touch', async () => {
  const events: unknown[] = [];
  selection.on('last-step', (result) => events.push(result));
  selection.on('last-step-unselected', () => events.push('none'));
  selection.start('Pièces', [step('abc')]);
  await eventually(() => expect(shown()).toBe('abc'));
  await touch('a', 'c', 'c');
  expect([events, marked(), selection.getLastResult()]).toEqual([['a', 'c', 'none'], '', undefined]);
});

test.each([
  [3, ['d', undefined]],
  [1, ['c', undefined]],
  [9, ['ab', 'jumped']],
])('a result may lead to step %i', async (number, [expected, last]) => {
  const finished = vi.fn();
  selection.on('last-step', finished);
  selection.start('Pièces', [step('ab', () => new StepJump('jumped', number)), step('c'), step('d')]);
  await eventually(() => expect(shown()).toBe('ab'));
  await touch('a');
  expect([shown(), finished.mock.lastCall?.[0]]).toEqual([expected, last]);
  expect(selection.getLastResult()).toBe('jumped');
});

test('a list that comes after a newer request is dropped; one that fails says so', async () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const answers: { resolve(list: string[]): void; reject(reason: Error): void }[] = [];
  const slow = new Step<string>(
    () => new Promise((resolve, reject) => answers.push({ resolve, reject })),
    draw,
  );
  selection.start('Pièces', [slow]);
  // A request calls the list function at once: start filled answers[0], this change fills
  // answers[1], and the change back to false fills answers[2].
  selection.m_filters.setCheckboxChecked('now', true);
  answers[1]?.resolve(['new']);
  await eventually(() => expect(shown()).toBe('new'));
  answers[0]?.resolve(['old']);
  selection.m_filters.setCheckboxChecked('now', false);
  answers[2]?.reject(new Error('database closed'));
  await eventually(() => expect(selection.m_strip.i_message.textContent).toContain('n’a pas pu être lue'));
  expect(shown()).toBe('');
  expect(error).toHaveBeenCalledOnce();
  error.mockRestore();
});

test('coming back to a step finds its place again', async () => {
  const alphabet = 'abcdefghijklmnopqrstuvwxyz';
  selection.start('Pièces', [step(alphabet), step(alphabet)]);
  await eventually(() => expect(shown()).toBe(alphabet));
  const { m_scrollableView: view } = selection.m_strip;
  // The view must be narrower than its tiles, or it could not scroll to 150.
  view.domNode.style.cssText = 'width: 100px; overflow: auto; white-space: nowrap';
  view.scrollTo({ x: 150 });
  await touch('p');
  // The place is set in the same go as the new tiles, so it can be read as soon as the strip is no
  // longer inert.
  expect(view.getPos().x).toBe(0);
  trail()[0]?.click();
  await eventually(() => expect(view.getPos().x).toBe(150));
});

test('the latest choice can be taken back, and its step listed anew', async () => {
  selection.start('Pièces', [step('ab'), step('c'), step('d')]);
  await eventually(() => expect(shown()).toBe('ab'));
  await touch('a', 'c', 'd');
  selection.refreshStep();
  await eventually(() => expect(marked()).toBe(''));
  expect([shown(), selection.getLastResult()]).toEqual(['d', 'c']);
  selection.unselectLastStep();
  // With no choice held in the last step, only the position moves back, from 2 to 1. The strip
  // still shows "d" until refreshStep takes back "a" as well and lists position 0.
  expect([shown(), selection.getLastResult()]).toEqual(['d', 'a']);
  selection.refreshStep();
  await eventually(() => expect(shown()).toBe('ab'));
  // At position 0 nothing is left to take back, and the call changes nothing.
  selection.unselectLastStep();
  expect(selection.getLastResult()).toBeUndefined();
});
