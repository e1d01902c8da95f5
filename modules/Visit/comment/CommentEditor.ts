import { handle } from 'platform/toolkit/Handle';
import type VisitDeleteService from 'visit/base/service/VisitDeleteService';
import { isChildElement, pathTo, type Observed, type VisitElement } from 'visit/estate/elements';
import type Photo from 'visit/invOfFix/entity/Photo';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';
import VisitCommentForm from 'visit/invOfFix/form/VisitCommentForm';
import { FAILURE, type default as AbstractVisitController } from 'visit/screen/AbstractVisitController';
import Drafts, { type Draft } from './Drafts';
import { openNext } from './halfWritten';
import labelOf from './labelOf';
import type { default as VisitCommentDialogs, EditedComment } from './VisitCommentDialogs';
import VisitCommentTypes from 'invOfFix/const/VisitCommentTypes';

type Screen = Pick<
  AbstractVisitController,
  'attempt' | 'connect' | 'get' | 'own' | 'pushNotification' | 'redirect' | 'requireVisit'
>;

const NOT_SAVED = 'L’observation n’a pas pu être enregistrée.';
const PHOTO_NOT_SAVED = 'La photo n’a pas pu être enregistrée.';
const NO_PICTURE = 'La photo n’a pas pu être prise.';
const LEFT_OPEN = 'L’observation en cours n’a pas été enregistrée. Rouvrez-la pour la terminer.';
const INTERRUPTED = 'Cette observation n’avait pas été enregistrée';
const PICTURE_TOO_LATE = 'La photo n’a pas été gardée : l’observation était déjà fermée.';

/**
 * The controller's half of writing observations, for every screen that does: it opens the popup, takes pictures, saves
 * and deletes. No method fails: a failure is told, and what could not be saved comes back in the popup.
 *
 *     <div data-ov-type="VisitCommentDialogs" data-ov-attach="m_commentDialogs"></div>    <!-- in the view's template -->
 *     this.m_commentDialogs.setReadOnly(visit.isClosed);                                   // in the view
 *
 *     const comments = new CommentEditor(this, view.m_commentDialogs);                     // in the controller
 *     this.connect(view, 'visitComments-show', (element) => comments.edit(element));
 *     this.connect(view, 'oldVisitComment-show', (element) => comments.showOld(element));
 *     this.connect(view, 'photo-requestQuickAccess', (room) => comments.photograph(room));
 *     void comments.resume(() => elementsFrom(home));                                      // once the view is filled
 *
 * The screen hears of the outcome from the graph: an observation enters its element's list, is updated, or is deleted.
 */
export default class CommentEditor {
  readonly #screen: Screen;
  readonly #dialogs: VisitCommentDialogs;
  readonly #saved: ((comment: VisitComment) => void) | undefined;
  #edited: VisitElement | undefined;
  /** Whether it was half-written when its popup opened: once it is settled, the next such one follows. */
  #isResumed = false;
  #drafts: Drafts | undefined;
  /** The popup opens after it: an observation that is still being saved would be taken for none, and made twice. */
  #writing = Promise.resolve(true);

  constructor(screen: Screen, dialogs: VisitCommentDialogs, saved?: (comment: VisitComment) => void) {
    this.#screen = screen;
    this.#dialogs = dialogs;
    this.#saved = saved;
    screen.connect(dialogs, 'photo-request', (comment) => this.#retake(comment));
    screen.connect(dialogs, 'photo-delete', (photo) => this.#deletePhoto(photo));
    screen.connect(dialogs, 'visitComment-delete', (comment) => this.#delete(comment));
    screen.connect(dialogs, 'visitComment-edited', () => this.#remember());
    screen.connect(dialogs, 'visitComment-discard', () => this.#settle());
    screen.connect(dialogs, 'visitComment-escape', () => this.#leave());
    screen.own(handle(() => this.#leave()));
  }

  /** Opens the element's observation of this visit, or an empty one. Resolves when the popup is on its way. */
  async edit(element: VisitElement, draft: Draft = {}): Promise<void> {
    await this.#screen.attempt(() => this.#open(element, draft), { failure: FAILURE.READ });
  }

  /** The camera first, then the popup with its picture. Nothing is stored before "Ok". */
  async photograph(element: VisitElement): Promise<void> {
    const picture = await this.#takePicture();
    if (picture) await this.edit(element, { picture });
  }

  /** The one of these elements on which something was being written when the page was reloaded, or died. */
  async findInterrupted<E extends VisitElement>(elements: () => Iterable<E>): Promise<E | undefined> {
    this.#drafts ??= await this.#screen.get('auth-session', (session) => Drafts.of(session));
    return this.#drafts.findInterrupted(elements);
  }

  /** What was being written there is offered again. */
  async resume(elements: () => Iterable<VisitElement>): Promise<void> {
    const element = await this.findInterrupted(elements);
    if (!element || this.#dialogs.getReadOnly()) return;
    await this.edit(element);
    this.#isResumed = true;
    const place = isChildElement(element) ? pathTo(element).map(labelOf).join(', ') : 'logement';
    this.#screen.pushNotification(`${INTERRUPTED} (${place}).`, 'WARNING');
  }

  /** What is half-written on elements that have been deleted goes with them. */
  forget(elements: Iterable<VisitElement>): void {
    for (const element of elements) this.#drafts?.settle(element);
  }

  /** Shows the observation of the visit before, if there is one. */
  showOld(element: VisitElement, title = labelOf(element)): void {
    const old = observationOf(element, VisitCommentTypes.OLD);
    if (old) void this.#dialogs.displayOldVisitCommentDetailsPopup(old, title);
  }

  /** Each letter is kept at once: a tablet may end the page while its camera is in front. */
  #remember(): void {
    const { unsaved } = this.#dialogs;
    if (!this.#edited) return;
    if (unsaved) this.#drafts?.keep(this.#edited, unsaved, true);
    else this.#drafts?.settle(this.#edited);
  }

  /** The cross gives an observation up; the device's way back, which closes the popup or the whole screen, does not. */
  #leave(): void {
    const [{ unsaved }, element] = [this.#dialogs, this.#edited];
    this.#edited = undefined;
    this.#isResumed = false;
    if (!unsaved || !element) return;
    this.#drafts?.keep(element, unsaved, false);
    this.#screen.pushNotification(LEFT_OPEN, 'WARNING');
  }

  #settle(): void {
    if (this.#edited) this.#drafts?.settle(this.#edited);
    this.#edited = undefined;
    this.#follow();
  }

  #follow(): void {
    if (this.#isResumed) void openNext(this.#screen);
    this.#isResumed = false;
  }

  async #open(element: VisitElement, draft: Draft): Promise<void> {
    const dialogs = this.#dialogs;
    const [comments, catalogue, validators, session] = await this.#screen.get([
      'visitComment-service',
      'commentModel-service',
      'validator-generator',
      'auth-session',
    ]);
    const [models, drafts] = await Promise.all([catalogue.getCommentModelList(element), Drafts.of(session)]);
    await this.#writing;
    const { text, picture } = { ...drafts.get(element), ...draft };
    if (dialogs.destroyed) return drafts.keep(element, { text, picture }, false);
    this.#drafts = drafts;
    // Who only reads leaves alone what is half-written there.
    this.#edited = dialogs.getReadOnly() ? undefined : element;
    if (!dialogs.hasForm) dialogs.form = new VisitCommentForm(validators);
    const comment = observationOf(element, VisitCommentTypes.NEW) ?? comments.prepareVisitComment(element);
    const old = observationOf(element, VisitCommentTypes.OLD);
    void dialogs
      .displayVisitCommentPopup(comment, old, labelOf(element), models)
      .then((edited) => edited && this.#keep(element, edited));
    if (dialogs.getReadOnly()) return;
    if (text !== undefined) dialogs.presetTextVisitCommentPopup(text);
    if (picture) dialogs.presetPhotoVisitCommentPopup(picture);
  }

  async #keep(element: VisitElement, { visitComment: comment, photo }: EditedComment): Promise<void> {
    const text = comment.get('comment');
    this.#edited = undefined;
    if (text === null) return this.#follow();
    const picture = photo === comment.get('photo') ? null : photo;
    const isSaved = await this.#write(() => this.#save(element, comment, picture));
    // One that was written on a sub-trade has moved to the main trade.
    const holder = comment.get('visitRoomBuildingTrade') ?? element;
    if (isSaved || holder !== element) this.#drafts?.settle(element);
    if (isSaved) this.#follow();
    else await this.edit(holder, { text, picture });
  }

  /** The observation first: the photo's row takes its id. */
  async #save(element: VisitElement, comment: VisitComment, picture: Photo | null): Promise<boolean> {
    const screen = this.#screen;
    const isNew = !comment.get('id');
    const saveText = () => screen.get('visit/visit-info-service', (graph) => graph.saveVisitComment(comment));
    if (!(await screen.attempt(saveText, { failure: NOT_SAVED, restore: comment }))) return false;
    if (isNew) element.refresh();
    if (!this.#dialogs.destroyed) this.#saved?.(comment);
    if (!picture) return true;
    const savePicture = async () => {
      await screen.get('visit-file-service', (files) => files.adoptPicture(picture, comment));
      comment.refresh();
    };
    return screen.attempt(savePicture, { failure: PHOTO_NOT_SAVED });
  }

  async #retake(comment: VisitComment): Promise<void> {
    const picture = await this.#takePicture();
    if (!picture) return;
    if (this.#dialogs.visitComment === comment) this.#dialogs.presetPhotoVisitCommentPopup(picture);
    else this.#screen.pushNotification(PICTURE_TOO_LATE, 'WARNING');
  }

  /** Apart from any observation, whose photo stays what it is until the popup is validated. */
  async #takePicture(): Promise<Photo | undefined> {
    let picture: Photo | undefined;
    const take = async () =>
      (picture = await this.#screen.get('visit-file-service', (files) => files.getPhoto()));
    await this.#screen.attempt(take, { failure: NO_PICTURE, corrects: false });
    return picture;
  }

  /** A picture just taken stands for the photo that it was to replace: both go. */
  #deletePhoto(shown: Photo): Promise<boolean> {
    const photos = new Set([this.#dialogs.visitComment?.get('photo'), shown]);
    return this.#remove(async (deletion) => {
      for (const photo of photos)
        if (photo && !photo.isDeleted) await deletion.deleteVisitCommentPhoto(photo);
    });
  }

  #delete(comment: VisitComment): Promise<boolean> {
    this.#settle();
    return this.#remove((deletion) => deletion.deleteVisitComment(comment));
  }

  #remove(work: (deletion: VisitDeleteService) => Promise<unknown>): Promise<boolean> {
    const remove = () => this.#screen.get('visit/visit-delete-service', work);
    return this.#write(() => this.#screen.attempt(remove, { failure: FAILURE.DELETE }));
  }

  /** One after the other, so that a second tap sees what the first has done. */
  #write(attempt: () => Promise<boolean>): Promise<boolean> {
    return (this.#writing = this.#writing.then(attempt));
  }
}

/** Of several, the last is the one that the screens show. */
function observationOf(element: Observed, type: string): VisitComment | undefined {
  return [...(element.get('visitComments') ?? [])].findLast((comment) => comment.get('type') === type);
}
