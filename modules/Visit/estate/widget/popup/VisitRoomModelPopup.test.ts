/*
 * Checks, in a browser and under the application's stylesheet, how the room model popup proposes a
 * model, fills the room and forgets its state. Each test opens a new popup with a single tile,
 * whose model mixes sound lines with poor ones. It then works the buttons as a user would, and
 * reads back the rendered texts and the room itself.
 */
import 'assets/style/application.css';
import { expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import Localization from 'core/entity/Localization';
import MeasurementUnit from 'core/entity/MeasurementUnit';
import DateCompareValidator from 'core/validator/DateCompareValidator';
import RequiredValidator from 'core/validator/RequiredValidator';
import ValidatorGenerator from 'core/validator/ValidatorGenerator';
import { ClosedError } from 'core/widget/popup/closed';
import BuildingTrade from 'estate/model/entity/BuildingTrade';
import Component from 'estate/model/entity/Component';
import RoomModel from 'estate/model/entity/RoomModel';
import RoomModelComponent from 'estate/model/entity/RoomModelComponent';
import VisitRoom from 'visit/estate/entity/VisitRoom';
import VisitRoomForm from 'visit/estate/form/VisitRoomForm';
import VisitRoomModelPopup from './VisitRoomModelPopup';

const generator = new ValidatorGenerator({
  DateCompareValidator: new DateCompareValidator(),
  RequiredValidator: new RequiredValidator(),
});

const [plumbing, lighting] = ['Plomberie', 'Éclairage'].map((label, rank) =>
  new BuildingTrade().fromArray({ id: rank + 1, label }),
);

/**
 * The code is the label's first character, so "Tuyau" is listed as "(T) Tuyau". Without a trade
 * the && leaves the localization undefined as well, which is why the orphan's text ends without
 * "[Mur]".
 */
function line(label: string, buildingTrade?: BuildingTrade): RoomModelComponent {
  const measurementUnit = new MeasurementUnit().set('code', 'U');
  return new RoomModelComponent().fromArray({
    quantity: 2,
    component: new Component().fromArray({ label, code: label[0], buildingTrade, measurementUnit }),
    localization: buildingTrade && new Localization().set('label', 'Mur'),
  });
}

/**
 * The plumbing lines stand apart so that grouping by trade shows. The third line has no component
 * and must not be listed, and the living area of 0 must give no proposal.
 */
const model = new RoomModel().fromArray({
  floorArea: 15,
  livingArea: 0,
  roomModelComponents: [
    line('Tuyau', plumbing),
    line('Applique', lighting),
    new RoomModelComponent(),
    line('<b>Orphelin</b>'),
    line('Robinet', plumbing),
  ],
});

function open() {
  const popup = VisitRoomModelPopup.create({ visitRoomForm: new VisitRoomForm(generator) });
  onTestFinished(() => popup.destroy());
  document.body.replaceChildren(popup.domNode);
  popup.setData([{ label: 'Type', value: model }]);
  const room = new VisitRoom().fromArray({ commissioningDate: '2004-06-01', livingArea: 8 });
  // The promise is handed back without being awaited, since it settles when the popup is confirmed
  // or closed.
  return { popup, room, answer: popup.show('Cuisine', 'Chercher', 'Créer', room) };
}

const button = (name: string) => page.getByRole('button', { name, exact: true });
/**
 * A DOM click runs its listeners before it returns, so the tests can read the texts straight after
 * it.
 */
const pickModel = () => (button('Type').element() as HTMLElement).click();
/**
 * innerText is the text as rendered: a label taken for markup would lose its tags here.
 */
const texts = (selector: string) =>
  [...document.querySelectorAll<HTMLElement>(selector)].map((node) => node.innerText);

test('a model shows what it brings, poor lines too, and its areas are a proposal until they are asked for', async () => {
  const { room, answer } = open();
  expect(texts('.addon')).toEqual(['', 'Pièce : 8 m²']);
  pickModel();
  expect(texts('.RoomModelComponentContentList .rows > *')).toEqual([
    '2 U - (<) <b>Orphelin</b>',
    'Plomberie',
    '2 U - (T) Tuyau [Mur]',
    '2 U - (R) Robinet [Mur]',
    'Éclairage',
    '2 U - (A) Applique [Mur]',
  ]);
  expect(texts('.addon')).toEqual(['Modèle : 15 m²', '']);
  await expect.element(page.getByLabelText('Surface réelle')).toHaveValue('0');

  await button('Appliquer modèle').click();
  expect(texts('.addon')).toEqual(['', '']);
  await button('Créer').click();
  expect(await answer).toBe(model);
  // The living area falls from 8 to 0, because applying the model copies its zero too.
  expect(room.toArray()).toMatchObject({ commissioningDate: '2004-06-01', floorArea: 15, livingArea: 0 });
});

test('the cross leaves the room as it is, and the next showing knows neither the model nor the state', async () => {
  const { popup, room, answer } = open();
  pickModel();
  popup.formWidget.setValue('idGeneralState', 3);
  await page.getByLabelText('Surface habitable').fill('9');
  // The expectation is attached before the click, so the rejection never goes unhandled.
  await Promise.all([expect(answer).rejects.toThrow(ClosedError), button('Fermer').click()]);
  expect(room.get('livingArea')).toBe(8);

  const next = popup.show('Cuisine', 'Chercher', 'Créer', room);
  expect(texts('.RoomModelComponentContentList .rows > *')).toEqual([]);
  await expect.element(button('Créer')).toBeDisabled();
  pickModel();
  await button('Créer').click();
  await next;
  // The 3 set before closing must not reach the room through the second confirmation.
  expect(room.get('idGeneralState')).toBeNull();
});
