import type { Services } from 'orvane/manager/ServiceManager';
import { elementsFrom, type Observed, type VisitChildElement } from 'visit/estate/elements';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';
import type AbstractVisitController from 'visit/screen/AbstractVisitController';
import VisitCommentTypes from 'invOfFix/const/VisitCommentTypes';

const FAILED = 'La copie des observations n’a pas abouti.';
const WITHOUT_PHOTO = 'Des observations ont été copiées sans leur photo.';

/**
 * Behind the progress indicator, repeats each observation of the visit before that stands alone on its room, building
 * trade or component, with its photo. An observation that can't be saved ends the copy; a second one does the rest.
 */
export default async function copyOldComments(
  screen: AbstractVisitController,
  home: VisitEstate,
): Promise<void> {
  let lacksPhotos = false;
  const copyAll = async () => {
    const [comments, copies, writes] = await screen.get([
      'visitComment-service',
      'visit-copy-service',
      'visit/write-queue',
    ]);
    for (const element of elementsFrom(home)) {
      // In turn with the other saves: the element's list then holds whatever has been written on it.
      const copied = await writes.run(() => copyText(element, comments));
      if (!copied) continue;
      await copies.copyVisitCommentPhoto(copied.old, copied.copy).catch((error: unknown) => {
        console.error(WITHOUT_PHOTO, error);
        lacksPhotos = true;
      });
      copied.copy.refresh();
      element.refresh();
    }
  };
  await screen.attempt(copyAll, { failure: FAILED, covered: true });
  if (lacksPhotos) screen.pushNotification(WITHOUT_PHOTO, 'ERROR');
}

/** The copy joins its element at once, whatever becomes of its photo: the original then stands alone no more. */
async function copyText(
  element: VisitChildElement,
  service: Services['visitComment-service'],
): Promise<{ old: VisitComment; copy: VisitComment } | undefined> {
  const observed: Observed = element;
  const comments = observed.get('visitComments');
  const old = comments?.length === 1 ? comments.get(0) : undefined;
  if (old?.get('type') !== VisitCommentTypes.OLD || !old.get('comment')) return undefined;
  const copy = service.prepareVisitComment(element).set('comment', old.get('comment'));
  await copy.save();
  comments?.push(copy);
  return { old, copy };
}
