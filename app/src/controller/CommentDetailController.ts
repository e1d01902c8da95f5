/*
 * Puts the view on screen and connects its events before anything is read, then loads the visit
 * with its content and its header and passes both on to the view. From then on the events do the
 * work: an element opens the editor, a saved comment comes back through a callback that narrows
 * the list to its room, and copying acts on the home kept here. Until that home is loaded the
 * handlers find null, so they have to cope with it.
 */
import Time from 'orvane/benchmark/Time';
import CommentCopies from 'visit/comment/CommentCopies';
import CommentEditor from 'visit/comment/CommentEditor';
import labelOf from 'visit/comment/labelOf';
import { CHILD_LEVELS, elementsFrom, type VisitChildElement } from 'visit/estate/elements';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';
import AbstractVisitController from 'visit/screen/AbstractVisitController';
import { identifyHeader } from 'visit/screen/identification';
import type CommentDetailView from 'app/view/CommentDetailView';

/** All observations of a visit beside those of the visit before, to read over, to complete and to copy. */
export default class CommentDetailController extends AbstractVisitController<'CommentDetail'> {
  readonly #time = new Time('controller');
  /**
   * Null until the visit's content has been read, and possibly after it; a copy asked for in that
   * time does nothing.
   */
  #home: VisitEstate | null = null;

  override async init(): Promise<void> {
    this.#time.message('start');
    const view = await this.display(() => import('app/view/CommentDetailView'));
    this.#time.message('view init');
    const editor = this.#listen(view);
    this.#time.message('view init handlers');
    const [graph, headers] = await this.get(['visit/visit-info-service', 'visitInventoryOfFixtures-service']);
    this.#time.message('service loading');
    const visit = await this.requireVisit(this.param('idVisit'));
    // Has to be finished before the home is taken from this same visit object below.
    await graph.getVisitContent(visit);
    const header = await headers.getVisitHeaderById(this.param('idVisit'));
    this.#time.message('header loaded');
    view.initHeadBar(identifyHeader(header));
    this.#time.message('header initiated');
    this.#home = visit.get('visitEstate');
    view.setReadOnly(visit.isClosed);
    view.initVisitCommentList(this.#home);
    view.initPopupSequence(this.#home?.get('visitRooms'));
    // Not awaited, so init ends without it; the elements are worked out when the editor asks for
    // them, and a visit without a home yields none.
    void editor.resume(() => (this.#home ? elementsFrom(this.#home) : []));
  }

  #listen(view: CommentDetailView): CommentEditor {
    const editor = new CommentEditor(this, view.m_commentDialogs, (comment) =>
      this.#showSaved(view, comment),
    );
    const edit = async (element: VisitChildElement) => {
      // The choice ends once this promise has resolved; a rejection would skip it.
      await editor.edit(element);
      view.endChoice();
    };
    for (const { link } of CHILD_LEVELS) this.connect(view, `${link}-comment`, (element) => edit(element));
    this.connect(view, 'oldVisitComment-show', (element) => editor.showOld(element, ownLabelOf(element)));
    const copies = new CommentCopies(this, (canBeTakenBack) => (view.copied = canBeTakenBack));
    this.connect(view, 'visitComment-copy', () => this.#home && copies.copyAll(this.#home));
    this.connect(view, 'visitComment-takeBack', () => copies.takeBack());
    this.connect(view, 'view-back', () => this.#back());
    return editor;
  }

  /** Writing on a sub-trade may have brought its main trade into the room. */
  #showSaved(view: CommentDetailView, comment: VisitComment): void {
    if (comment.get('idVisitRoomBuildingTrade')) view.initVisitCommentList(this.#home);
    view.showOnlyRoomOf(comment);
  }

  async #back(): Promise<void> {
    // Awaited, so the redirect does not start while the cache is still being cleared.
    await this.get('visit/visit-info-service', (graph) => graph.clearCache());
    this.redirect('MeetingDetail', { idVisit: this.param('idVisit') });
  }
}

/** The observation of the visit before was written on the trade itself, whatever main trade it stands in for. */
function ownLabelOf(element: VisitChildElement): string {
  return element instanceof VisitRoomBuildingTrade
    ? (element.get('buildingTrade.label') ?? '')
    : labelOf(element);
}
