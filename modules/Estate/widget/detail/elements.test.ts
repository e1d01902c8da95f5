/*
 * Checks on real widgets how RoomDetailLite folds under a touch and which photo its tile shows as
 * observations come, change and are replaced. The second test answers the requests for helpers
 * itself, through an ImageHelper, and polls wherever a picture has to be read first.
 */
import { expect, onTestFinished, test } from 'vitest';
import ImageHelper, { type PictureFile } from 'core/view/helper/ImageHelper';
import { openHandles } from 'platform/toolkit/Handle';
import { subscribe } from 'platform/toolkit/hub';
import observation from 'visit/comment/sampleObservation';
import Photo from 'visit/invOfFix/entity/Photo';
import RoomDetailLite from './RoomDetailLite';

test('a room folds under a touch only when it may', async () => {
  const room = RoomDetailLite.create({ title: 'Séjour', floorArea: 21.4 });
  onTestFinished(() => room.destroy());
  const { domNode: block, i_headBar: head } = room.m_block;
  // Gives the class and the ARIA state together after a click, so that the two are checked to
  // agree.
  const touch = () => {
    head.click();
    return [block.classList.contains('show'), head.ariaExpanded];
  };
  // Without toggle mode the block is open after a click, and the head announces no state at all.
  expect(touch()).toEqual([true, null]);
  room.toggleMode = true;
  expect(head.ariaExpanded).toBe('false');
  expect([touch(), touch()]).toEqual([
    [true, 'true'],
    [false, 'false'],
  ]);
});

test('a room shows the photo of its present observation, and of no former one', async () => {
  const image = new ImageHelper();
  const helpers = subscribe('view-manager/request-helper', ({ callback }) =>
    callback((...files: [PictureFile]) => image.process(...files)),
  );
  onTestFinished(() => helpers.remove());
  // Counted after subscribing and before the room exists, so the subscription is in both counts
  // and a difference could only come from what follows.
  const before = openHandles();
  const photo = (donnees: string) => new Photo().fromArray({ type: 'image/png', donnees });
  const room = RoomDetailLite.create({ photo: photo('given') });
  // The part after the comma of a data address: "data:image/png;base64,given" gives "given".
  // Without a source it gives undefined.
  const picture = () => room.m_photo.i_picture.getAttribute('src')?.split(',')[1];
  const [former, present] = [observation('N', 'Trace'), observation('N', 'Tache')];
  await expect.poll(picture).toBe('given');
  room.visitComments = [observation('O', 'Ancienne')];
  expect(picture()).toBe('given');
  room.visitComments = [former];
  expect(picture()).toBeUndefined();
  room.visitComments = [present];
  present.set('photo', photo('taken')).refresh();
  await expect.poll(picture).toBe('taken');
  // This observation was replaced, so its photo must no longer reach the tile.
  former.set('photo', photo('late')).refresh();
  room.destroy();
  expect([picture(), openHandles()]).toEqual(['taken', before]);
});
