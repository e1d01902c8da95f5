/*
 * Checks in a real browser how states are coloured, compared, listed, chosen and kept as a form
 * value. Widgets are attached to the document by show, and the helpers then search the whole page
 * by visible label or button name, so a widget left over from another test would disturb the
 * results. What a touch does is read back from aria-pressed and from the events heard.
 */
import 'assets/style/application.css';
import { describe, expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { closeTopLayer } from 'orvane/manager/layers';
import FormModel from 'core/form/Form';
import Input from 'core/form/Input';
import PopupForm from 'core/widget/popup/PopupForm';
import StateColorHelper from 'invOfFix/view/helper/StateColorHelper';
import type Widget from 'platform/toolkit/Widget';
import WearButton from './button/WearButton';
import './form/InputIF';
import GeneralStateInput from './input/GeneralStateInput';
import GeneralState from './list/GeneralState';
import GeneralStateList from './list/GeneralStateList';
import { sampleStates, STATES } from './sampleStates';

const { unused, good, normal, wear, bad, unchecked } = STATES;

/**
 * Attaching is needed for the visibility checks and for finding buttons by role; the widget is
 * destroyed even when the test fails.
 */
function show<W extends Widget>(widget: W): W {
  document.body.append(widget.domNode);
  onTestFinished(() => widget.destroy());
  return widget;
}

/**
 * Takes a selector for the enclosing boxes; an empty one gives the visible labels of the whole
 * page in document order.
 */
const labels = (boxes: string) =>
  [...document.querySelectorAll(`${boxes} .state-label`)]
    .filter((label) => label.checkVisibility())
    .map((label) => label.textContent);
const checked = () => labels('[aria-pressed=true]');
/**
 * This is a synchronous DOM click, so its effects can be checked on the next line. A disabled
 * button ignores it.
 */
const touch = (name: string) => (page.getByRole('button', { name }).element() as HTMLElement).click();

test('the colour of a state follows from its order', () => {
  const colour = (order: number | null) => new StateColorHelper().process(order);
  // Orders 1 to 5 have a colour each, 9 shares that of 5, and -1 has its own. Orders 0 and -2 and
  // a missing order give none.
  expect([1, 2, 3, 4, 5, 9, -1].map(colour).join(' ')).toBe(
    '#a0d04b #96BB47 #e7d576 #8b6c65 #807377 #807377 #2389CE',
  );
  expect([0, -2, null].map(colour)).toEqual([undefined, undefined, undefined]);
});

describe('the wear button', () => {
  test.each([
    [good, wear, 'downgrade', 'wear', 'État : Vétuste, Avant : Bon état, dégradé'],
    [wear, good, 'upgrade', 'good', 'État : Bon état, Avant : Vétuste, amélioré'],
    [normal, normal, 'equal', 'normal', 'État : État d’usage, Avant : État d’usage, inchangé'],
    [null, good, undefined, 'good', 'État : Bon état'],
    [good, null, undefined, undefined, 'État : Bon état, Ancien état'],
    [null, null, undefined, undefined, 'État : Etat non défini'],
  ])('compares two states, case %#', (prevGeneralState, generalState, ...shown) => {
    // The button starts as a downgrade from unused to bad, so the cases that expect undefined also
    // prove that the earlier class and state are taken off again.
    const button = show(WearButton.create({ prevGeneralState: unused, generalState: bad }));
    const { domNode, i_generalStateStatus: square } = button.apply({ prevGeneralState, generalState });
    expect([domNode.classList[1], square.dataset['state'], square.ariaLabel]).toEqual(shown);
  });

  test('is ticked only once it is writable, and asks for a state all the same', () => {
    const button = show(WearButton.create());
    const heard = vi.fn();
    button.on('checkedStateChanged', heard);
    button.on('onClickGeneralState', heard);
    for (const name of ['Terminé', 'État']) touch(name);
    button.readonly = false;
    for (const name of ['Terminé', 'Terminé']) touch(name);
    // The empty call comes from the touch on the state. The first touch on the tick, made while
    // read-only, is not heard; the two later ones give true, then false.
    expect(heard.mock.calls).toEqual([[], [true], [false]]);
  });
});

describe('the radio list', () => {
  test('offers the active states, the worst first, and checks one only when told to', () => {
    const list = show(GeneralState.create({ states: sampleStates }));
    expect(labels('')).toEqual(['Dégradé', 'Vétuste', 'État d’usage', 'Bon état', 'Neuf']);
    touch('Neuf');
    expect(checked()).toEqual([]);
    list.showNewStateBox();
    expect(checked()).toEqual(['Neuf']);
  });

  test('does not take a touch on the checked state for one that was given up', () => {
    const list = show(GeneralState.create({ states: sampleStates }));
    const proposed: unknown[] = [];
    list.on('generalState-selected', (box) => proposed.push(box?.state?.get('label')));
    list.presetGeneralStateById(good.get('id'));
    touch('Dégradé');
    touch('Bon état');
    // Touching the checked state again proposes undefined, although another state was proposed in
    // between and not confirmed.
    expect(proposed).toEqual(['Dégradé', undefined]);
  });
});

describe('the states of an element', () => {
  test('a touch moves the check or takes it away, unless they are read-only', () => {
    const list = show(GeneralStateList.create({ generalStates: sampleStates, generalState: good }));
    const heard: unknown[] = [];
    // Reading the checked labels inside the listener shows that the check has already moved when
    // the event is emitted.
    list.on('generalState-selected', (state) => heard.push([state?.get('id'), checked()]));
    touch('Vétuste');
    touch('Vétuste');
    list.setReadOnly(true);
    touch('Neuf');
    expect(heard).toEqual([
      [40, ['Vétuste']],
      [undefined, []],
    ]);
  });

  test.each(['prevGeneralState', 'generalState'] as const)('an inactive one comes and goes as %s', (mark) => {
    const list = show(GeneralStateList.create({ generalStates: sampleStates }));
    expect(labels('')).not.toContain('Non vérifié');
    list[mark] = unchecked;
    // An inactive state is shown while it carries either mark, but as a disabled button.
    expect(labels(':disabled')).toEqual(['Non vérifié']);
    list[mark] = good;
    expect(labels('')).not.toContain('Non vérifié');
  });
});

describe('the input', () => {
  test('holds the id of the checked state', () => {
    const input = show(GeneralStateInput.create({ value: good.get('id'), states: sampleStates }));
    const seen: unknown[] = [checked()];
    // The observer hears touches and setValue alike. The second touch on Dégradé unchecks it,
    // which gives null, and so does setValue(null).
    input.registerObserver({ notifyInputWidgetObserver: () => seen.push([input.value, ...checked()]) });
    for (const name of ['Neuf', 'Dégradé', 'Dégradé', 'Neuf']) touch(name);
    input.setValue(null);
    touch('Neuf');
    expect(seen).toEqual([
      ['Bon état'],
      [10, 'Neuf'],
      [50, 'Dégradé'],
      [null],
      [10, 'Neuf'],
      [null],
      [10, 'Neuf'],
    ]);
    input.clear();
    input.readOnly = true;
    touch('Vétuste');
    // After clear no box is pressed, yet the value and the selected state still answer 10, and the
    // read-only touch on Vétuste changes neither.
    expect([checked(), input.value, input.getSelectedState()?.get('id')]).toEqual([[], 10, 10]);
  });
});

test('a state that is chosen in a popup outlasts one slip of the way back', async () => {
  const popup = show(PopupForm.create());
  popup.form = new FormModel('State').add(new Input('state', Input.TYPE.IF.GENERAL_STATE, 'État', []));
  popup.formWidget?.find('state', GeneralStateInput).setOptions({ states: sampleStates });
  void popup.show({});
  await expect.element(page.getByRole('button', { name: 'Neuf' })).toBeVisible();
  touch('Neuf');
  // With a state chosen, closing the top layer once reports true and leaves the popup open.
  expect([closeTopLayer(), popup.domNode.open]).toEqual([true, true]);
});
