import { handle } from 'platform/toolkit/Handle';
import { OvertakenError } from 'orvane/base/OvertakenError';
import PlainError from 'orvane/base/PlainError';
import type { RouteName } from 'orvane/manager/routes';
import AbstractController from 'orvane/mvc/AbstractController';
import plainReason from 'orvane/tool/plainReason';
import type { PDF_STATUS } from 'visit/base/const/files';
import type Visit from 'visit/base/entity/Visit';
import type { Listed } from 'visit/base/graph/lists';
import type { ReportSchedule } from 'work/reportSchedule';

/** What the inspector reads first when something has failed; the reason follows where there is a plain one. */
export const FAILURE = {
  SAVE: 'La modification n’a pas pu être enregistrée.',
  DELETE: 'La suppression n’a pas abouti.',
  READ: 'Les données n’ont pas pu être lues.',
} as const;

const SIGNED = 'Les documents déjà signés ne changeront pas : faites-les signer à nouveau.';

export interface Attempt {
  /** By default `FAILURE.SAVE`. */
  readonly failure?: string;
  /** What has been changed in memory for this work, and goes back to what is stored when it fails. */
  readonly restore?: Listed | readonly Listed[] | null;
  /** Runs behind the progress indicator: for work of many writes, never for a tick. */
  readonly covered?: boolean;
  /** Whether it may change what a document shows: all but reading does, unless it is said otherwise. */
  readonly corrects?: boolean;
}

/** Work that rewrites a visit behind the graph's back. The browser's arrows can lead away from its screen. */
let rewriting: Promise<unknown> = Promise.resolve();

/**
 * The base of the screens that work on visits. Whatever the inspector asks for is an attempt, which never fails:
 *
 *     this.connect(view, 'visitRoom-update', (room) => this.attempt(() => graph.saveVisitRoom(room), { restore: room }));
 */
export default abstract class AbstractVisitController<
  R extends RouteName = RouteName,
> extends AbstractController<R> {
  #isCorrected = false;

  /**
   * A screen that read a visit half rewritten would later save the old columns over the new. One whose visit is gone
   * does not open: that is said in its place.
   */
  override get precedent(): Promise<unknown> {
    const { idVisit } = this.getParams();
    return idVisit === undefined ? rewriting : rewriting.then(() => this.requireVisit(Number(idVisit)));
  }

  /** An attempt before whose end no other visit screen opens: it rewrites another visit than the screen's. */
  attemptAlone(work: () => unknown, options?: Attempt): Promise<boolean> {
    const attempt = this.attempt(work, { ...options, corrects: false });
    rewriting = Promise.allSettled([rewriting, attempt]).then(() => {});
    return attempt;
  }

  /** Whether the work was done. A failure is told, and a popup that was closed instead of answered is none. */
  async attempt(
    work: () => unknown,
    { failure = FAILURE.SAVE, restore, covered, corrects = failure !== FAILURE.READ }: Attempt = {},
  ): Promise<boolean> {
    try {
      if (covered) await this.showProgressIndicator();
      await work();
      if (corrects) void this.#tellOfSigned();
      return true;
    } catch (error) {
      if (error instanceof OvertakenError) return false;
      console.error(failure, error);
      this.pushNotification(`${failure} ${plainReason(error) ?? ''}`.trim(), 'ERROR');
      await this.#restore([restore ?? []].flat());
      return false;
    } finally {
      if (covered) this.hideProgressIndicator();
    }
  }

  /** The graph's own; the screen does not open without it. */
  async requireVisit(idVisit: number): Promise<Visit> {
    const graph = await this.get('visit/visit-info-service');
    const visit = await graph.retrieveVisit(idVisit);
    if (!visit) throw new PlainError('UNKNOWN_VISIT', 'Cette visite n’est pas sur le périphérique.');
    this.own(handle(() => graph.release(visit)));
    return visit;
  }

  /**
   * Before a section is taken up: the inspector has agreed that a closed visit goes with it, and would find the section
   * locked otherwise. `subject` is what the status service changes.
   */
  protected async takeUp(visit: Visit, subject: Visit | number | null = visit): Promise<void> {
    if (visit.isClosed)
      await this.get('visit/if/visit-process-service', (process) => process.unfinishVisitProcess(subject));
  }

  /** That of the visit's company. */
  async readPriceSchedule(visit: Visit): Promise<ReportSchedule> {
    const [estates, works] = await this.get(['estate-service', 'visit-work-service']);
    return works.getReportSchedule(await estates.getIdCompanyByEstate(visit.get('visitEstate.estate.id')));
  }

  /** Whoever corrects a visit must know what the tenant has signed before: no document follows. Once is enough. */
  async #tellOfSigned(): Promise<void> {
    if (this.#isCorrected) return;
    this.#isCorrected = true;
    const signed = {
      idVisitIf: Number(this.getParams().idVisit),
      status: 'S' satisfies keyof typeof PDF_STATUS,
    };
    const tell = async () => {
      const documents = await this.get('visitFichier-store', (store) => store.list(signed));
      if (documents.length > 0) this.pushNotification(SIGNED, 'WARNING');
    };
    await this.attempt(tell, { failure: FAILURE.READ });
  }

  /** Where even that fails, the next screen reads everything anew. */
  async #restore(entities: readonly Listed[]): Promise<void> {
    if (entities.length === 0) return;
    const graph = await this.get('visit/visit-info-service');
    try {
      for (const entity of entities) await graph.restore(entity);
    } catch (error) {
      console.error('What is stored could not be read back', error);
      graph.clearCache();
    }
  }
}
