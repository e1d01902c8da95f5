/*
 * Checks both breadcrumbs by the text of their nodes: the one built from step objects, and the one
 * that grows by `forward` and puts separators between its crumbs.
 */
import { expect, test, vi } from 'vitest';
import Trail from '../Breadcrumb';
import Breadcrumb from './Breadcrumb';
import BreadcrumbStep from './BreadcrumbStep';

const texts = (nodes: Iterable<Element>) => [...nodes].map(({ textContent }) => textContent);

test('a crumb of a choice leads back to its step', () => {
  const trail = Breadcrumb.create();
  const owner = { room: 'Cuisine' };
  const [room, floor, tiles] = ['Pièce', 'Sol', null].map(
    (label) =>
      new BreadcrumbStep(
        label,
        function (this: typeof owner) {
          // The trail is read while the callback runs, so the result shows both that `this` is the
          // owner and that the later crumbs had already left.
          return [this.room, ...texts(trail.domNode.children)];
        },
        owner,
      ),
  ) as [BreadcrumbStep, BreadcrumbStep, BreadcrumbStep];
  trail.push(room).push(floor).push(tiles);
  const marked = () => texts(trail.domNode.querySelectorAll('.done'));
  trail.setSelected(room);
  trail.setSelected(floor);
  expect(marked()).toEqual(['Sol']);
  expect(trail.onStepClick(room)).toEqual(['Cuisine', 'Pièce']);
  trail.setLastSelected();
  expect(marked()).toEqual(['Pièce']);
  // An empty trail has no last step, so this marks nothing and must not throw.
  trail.clear().setLastSelected();
  expect(trail.domNode.childElementCount).toBe(0);
});

test('a touched crumb ends the trail and hears its place', () => {
  const trail = Trail.create();
  const reached = vi.fn();
  for (const label of ['Accueil', 'Cuisine', 'Sol']) trail.forward(label, (place) => reached(label, place));
  trail.backward();
  expect(texts(trail.domNode.children)).toEqual(['Accueil', '>', 'Cuisine', '>', 'Sol']);
  // Separators are children too, so index 2 is "Cuisine", the second crumb. The separator after it
  // stays when "Sol" goes.
  (trail.domNode.children[2] as HTMLElement).click();
  expect(texts(trail.domNode.children)).toEqual(['Accueil', '>', 'Cuisine', '>']);
  expect(reached).toHaveBeenCalledExactlyOnceWith('Cuisine', 2);
  trail.clear();
  trail.forward('Accueil', reached);
  trail.domNode.querySelector('button')?.click();
  expect(reached).toHaveBeenLastCalledWith(1);
});
