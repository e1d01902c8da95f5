/*
 * Measures the laid-out tiles of an open `PictogramSelectionPopup`, which is why the real style
 * sheets are loaded: without them the positions and line breaks would mean nothing.
 */
import 'assets/style/application.css';
import '../design/Pictogram.css';
import '../popup/design/Popup.css';
import './design/PictogramStrip.css';
import { expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import eventually from 'platform/testing/eventually';
import PictogramSelectionPopup from '../popup/PictogramSelectionPopup';

test('on a phone, the tiles of a choice fill a page before the next one begins', async () => {
  // Registered before the size changes, so that a failure does not leave later tests on a phone's
  // screen.
  onTestFinished(() => page.viewport(1180, 820));
  await page.viewport(390, 844);
  const popup = PictogramSelectionPopup.create();
  onTestFinished(() => popup.destroy());
  document.body.append(popup.domNode);
  // Eleven tiles are two more than the nine expected on the first page.
  popup.setData(Array.from({ length: 11 }, (_, value) => ({ label: `Clé ${value}`, value })));
  void popup.show('Ajouter une clé');
  await eventually(() => expect(popup.m_popup.domNode.open).toBe(true));
  const tiles = [...popup.domNode.querySelectorAll('.Pictogram')];
  // A tile cut by the right edge is not in sight. The box is measured at each call, so the second
  // check sees the effect of the border.
  const isInSight = (tile: Element) => tile.getBoundingClientRect().right <= innerWidth;
  // Ranks 0 to 8 are true, 9 and 10 false.
  const firstPage = tiles.map((_, rank) => rank < 9);
  expect(tiles.map(isInSight)).toEqual(firstPage);
  // The browser of the tests hides its scrollbars. One that takes up room costs no row, as this border does not.
  popup.domNode.querySelector<HTMLElement>('.horizontal')?.style.setProperty('border-bottom', '8px solid');
  expect(tiles.map(isInSight)).toEqual(firstPage);
});

test('the longest word of a caption stays in one piece under a small tile', async () => {
  const popup = PictogramSelectionPopup.create();
  onTestFinished(() => popup.destroy());
  popup.domNode.classList.add('ov-pictogram-small');
  document.body.append(popup.domNode);
  popup.setData([{ label: 'Communication', value: 1 }]);
  void popup.show('Ajouter un composant');
  await eventually(() => expect(popup.m_popup.domNode.open).toBe(true));
  // Another font has other widths, so the caption is measured only once the fonts are loaded.
  await document.fonts.ready;
  const caption = new Range();
  caption.selectNodeContents(popup.domNode.querySelector('.pictogramLabel') ?? popup.domNode);
  // A text has one rectangle for each line it takes, so a broken word would give two.
  expect(caption.getClientRects()).toHaveLength(1);
});
