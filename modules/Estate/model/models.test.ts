/*
 * Checks how room models are filled with their components, and what record a new photo of a
 * visited place is written to. The first test counts reads as well as results; the second replaces
 * the camera with a fixed picture and compares the file returned with the one the place showed
 * before.
 */
import { expect, test, vi } from 'vitest';
import Fichier from 'core/entity/Fichier';
import RoomModel from 'estate/model/entity/RoomModel';
import { openVisits } from 'visit/testing/openVisits';
import { COMPONENT, HOME, ROOM, TRADE } from 'visit/testing/smallAgency';

test('the models of a kind of room come with what they bring', async () => {
  const { services } = await openVisits({
    QN_ROOM_MODELS: [
      { ID: 1, ID_ROOM: ROOM.kitchen, LABEL: 'Cuisine T3', CODE: 'CUI3' },
      { ID: 2, ID_ROOM: ROOM.kitchen, LABEL: 'Kitchenette', CODE: 'KIT' },
      { ID: 3, ID_ROOM: ROOM.hall, LABEL: 'Entrée T3', CODE: 'ENT3' },
    ],
    QN_ROOM_MODEL_COMPONENTS: [
      { ID: 1, ID_ROOM_MODEL: 1, ID_COMPONENT: COMPONENT.tap, ID_LOCALIZATION: 1 },
      { ID: 2, ID_ROOM_MODEL: 1, ID_COMPONENT: COMPONENT.tap },
      { ID: 3, ID_ROOM_MODEL: 1, ID_COMPONENT: 99 },
      { ID: 4, ID_HOUSING_MODEL_ROOM: 1, ID_COMPONENT: COMPONENT.door },
    ],
  });
  const [service, rooms, components] = await services.get([
    'roomModel-service',
    'room-store',
    'component-store',
  ]);
  // Watches the store from before the first list, so that the count below covers both searches.
  const read = vi.spyOn(components, 'get');
  const kitchen = rooms.create().set('id', ROOM.kitchen);
  const small = await service.getRoomModelList(kitchen, 'ki');
  expect(small.map((model) => [model.get('label'), model.get('roomModelComponents')])).toEqual([
    ['Kitchenette', []],
  ]);

  // "cui3" occurs in the code CUI3 but not in the label "Cuisine T3", so the search must look at
  // codes too and ignore case.
  const [whole] = await service.getRoomModelList(kitchen, 'cui3');
  const [first, second, lost] = whole?.get('roomModelComponents') ?? [];
  expect([first?.get('component.buildingTrade.id'), first?.get('component.measurementUnit.code')]).toEqual([
    TRADE.taps,
    'U',
  ]);
  expect([first?.get('localization.label'), second?.get('localization')]).toEqual(['Mur', null]);
  expect(second?.get('component')).toBe(first?.get('component'));
  expect([lost?.get('component'), lost?.get('idComponent')]).toEqual([null, 99]);
  // Three lines name two different components, the tap and 99, so two reads are enough: the tap is
  // shared by its lines, and 99 has no row but is still asked for.
  expect(read).toHaveBeenCalledTimes(2);
  expect(await service.getRoomModelList(kitchen)).toHaveLength(2);
  // A model without an id has no lines to look up and still gets a list.
  const unsaved = await service.getRoomModelInfos(new RoomModel());
  expect(unsaved.get('roomModelComponents')).toEqual([]);
});

// Only a photo that belongs to the visit is overwritten and keeps its id. A photo of the estate
// itself stays as it is, and the visit gets a new record.
test.each([
  ['none yet', null, { id: null, reftable: 'QN_VISIT_ESTATES', refid: 1, refsubid: 1, type: 'image/jpeg' }],
  ['its own', 'QN_VISIT_ESTATES', { id: 7, refid: 1, refsubid: 4, type: 'image/png', date: '2020-03-02' }],
  ['the estate’s', 'QN_PATRIMOINES_FICHIERS', { id: null, reftable: 'QN_VISIT_ESTATES', refid: 1 }],
])('a new photo of a place that shows %s', async (_, reftable, expected) => {
  const { services } = await openVisits();
  const [service, hardware, places] = await services.get([
    'estate/photo-service',
    'hardware-interface',
    'visitEstate-store',
  ]);
  // The picture comes as a data URL; only the part after the comma is expected in `donnees`.
  vi.spyOn(hardware, 'getPhoto').mockResolvedValue('data:image/jpeg;base64,bmV3');
  const shown = { id: 7, refid: 1, refsubid: 4, type: 'image/png', date: '2020-03-02', donnees: 'b2xk' };
  const photo = reftable ? new Fichier().fromArray({ ...shown, reftable }) : null;
  const place = places.create().fromArray({ id: 1, idPatrimoine: HOME, photo });
  const taken = await service.getPhoto(place);
  expect(taken.toArray()).toMatchObject({ ...expected, donnees: 'bmV3' });
  expect(taken.get('nom')).toMatch(/^visitEstate-\d{13}\.jpeg$/);
  // The place is not given the new file: without a photo it still has none, and the estate's photo
  // keeps its old content. Its own photo shows the new content because it is the same object.
  expect(place.get('photo.donnees')).toBe(photo && (taken === photo ? 'bmV3' : 'b2xk'));
});
