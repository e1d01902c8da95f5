import type { Services } from 'orvane/manager/ServiceManager';
import { elementsFrom, type Observed, type VisitChildElement } from 'visit/estate/elements';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';
import { FAILURE, type default as AbstractVisitController } from 'visit/screen/AbstractVisitController';
import VisitCommentTypes from 'invOfFix/const/VisitCommentTypes';

const FAILED = 'La copie des observations n’a pas abouti.';
const WITHOUT_PHOTO = 'Des observations ont été copiées sans leur photo.';

/**
 * Repeats the observations of the visit before, behind the progress indicator, and takes them back for as long as the
 * screen stands. What the inspector has changed since is the inspector's own, and stays.
 */
export default class CommentCopies {
  readonly #screen: AbstractVisitController;
  readonly #changed: (canBeTakenBack: boolean) => void;
  readonly #copies = new Set<VisitComment>();
  #isComplete = false;
  #isAtWork = false;

  constructor(screen: AbstractVisitController, changed: (canBeTakenBack: boolean) => void) {
    this.#screen = screen;
    this.#changed = changed;
  }

  /**
   * Each observation that stands alone on its room, building trade or component, with its photo. One that can't be saved
   * ends the copy; a second one does the rest.
   */
  copyAll(home: VisitEstate): Promise<void> {
    return this.#alone(async () => {
      let lacksPhotos = false;
      const made: VisitComment[] = [];
      const copy = async () => {
        const [comments, copies, writes] = await this.#screen.get([
          'visitComment-service',
          'visit-copy-service',
          'visit/write-queue',
        ]);
        for (const element of elementsFrom(home)) {
          // In turn with the other saves: the element's list then holds whatever has been written on it.
          const copied = await writes.run(() => copyText(element, comments));
          if (!copied) continue;
          made.push(copied.copy);
          await copies.copyVisitCommentPhoto(copied.old, copied.copy).catch((error: unknown) => {
            console.error(WITHOUT_PHOTO, error);
            lacksPhotos = true;
          });
          copied.copy.refresh();
          element.refresh();
        }
      };
      this.#isComplete = await this.#screen.attempt(copy, { failure: FAILED, covered: true });
      for (const each of made) this.#follow(each);
      if (lacksPhotos) this.#screen.pushNotification(WITHOUT_PHOTO, 'ERROR');
    });
  }

  takeBack(): Promise<void> {
    return this.#alone(async () => {
      const remove = async () => {
        const [deletion, writes] = await this.#screen.get([
          'visit/visit-delete-service',
          'visit/write-queue',
        ]);
        // A change that is still being saved is heard of only then.
        await writes.run(async () => {});
        for (const copy of this.#copies) await deletion.deleteVisitComment(copy);
      };
      await this.#screen.attempt(remove, { failure: FAILURE.DELETE, covered: true });
    });
  }

  async #alone(work: () => Promise<void>): Promise<void> {
    if (this.#isAtWork) return;
    this.#isAtWork = true;
    await work();
    this.#isAtWork = false;
    this.#tell();
  }

  #follow(copy: VisitComment): void {
    this.#copies.add(copy);
    this.#screen.connect(copy, ['update', 'delete'], () => {
      if (this.#copies.delete(copy) && !this.#isAtWork) this.#tell();
    });
  }

  #tell(): void {
    this.#changed(this.#isComplete && this.#copies.size > 0);
  }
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
