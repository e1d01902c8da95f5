import { isMadeOnDevice } from 'orvane/db/AbstractSqlStore';
import type { Services } from 'orvane/manager/ServiceManager';
import INFO from 'visit/base/const/INFO';
import VisitCommentTypes from 'invOfFix/const/VisitCommentTypes';
import {
  CHILD_LEVELS,
  isChildElement,
  levelOf,
  LEVELS,
  type Inspected,
  type Level,
  type Observed,
  type VisitChildElement,
  type VisitElement,
} from 'visit/estate/elements';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';
import type VisitWork from 'visit/work/entity/VisitWork';
import { changeEntity, once, removeUnmatched, writeEach, type Match } from './counterparts';
import type { Settings } from './rules';

export type DetailNeeds = Pick<
  Services,
  'visit/visit-delete-service' | 'visitComment-store' | 'visitWork-store'
>;

/** Another line may have priced it when it was brought. */
const sameWork: Match<VisitWork> = (source, destination) =>
  source.get('type') === destination.get('type') && articleOf(source) === articleOf(destination);

/** Carries the observations and works of one element to its counterpart, as far as the selection asks for them. */
export default class Details {
  readonly #services: DetailNeeds;
  readonly #settings: Settings;

  constructor(services: DetailNeeds, settings: Settings) {
    this.#services = services;
    this.#settings = settings;
  }

  /**
   * An observation is carried as an old one, unless its visit was put off: it has its counterpart in that copy alone. Of
   * the home, so are those that are old already.
   */
  readonly #sameComment: Match<VisitComment> = (source, destination) => {
    const { NEW, OLD } = VisitCommentTypes;
    const [from, into] = [source.get('type'), destination.get('type')];
    const isCarried = from === NEW || Boolean(source.get('idVisitEstate'));
    const isCopy = this.#settings.goesOn ? from === into : isCarried && into === OLD;
    return isCopy && source.get('comment') === destination.get('comment');
  };

  async removeComments(source: Observed, destination: Observed): Promise<void> {
    if (!(this.#settings.selection & INFO.COMMENT)) return;
    const isSilent = ![...(source.get('visitComments') ?? [])].length;
    const comments = [...(destination.get('visitComments') ?? [])];
    await removeUnmatched(
      source.get('visitComments'),
      isSilent ? comments.filter((comment) => !isPrepared(comment)) : comments,
      this.#sameComment,
      (comment) => this.#services['visit/visit-delete-service'].deleteVisitComment(comment),
    );
  }

  async removeWorks(source: Inspected, destination: Inspected): Promise<void> {
    if (!(this.#settings.selection & INFO.WORK)) return;
    // Of two alike that a transfer has brought, one may have been deleted since.
    await removeUnmatched(source.get('visitWorks'), destination.get('visitWorks'), once(sameWork), (work) =>
      this.#services['visit/visit-delete-service'].deleteVisitWork(work),
    );
  }

  /**
   * Without their photos. The home passes on its old observations too; what it holds only those of the last visit, unless
   * that was put off.
   */
  async copyComments(source: Observed, element: VisitElement): Promise<void> {
    if (!(this.#settings.selection & INFO.COMMENT)) return;
    const destination: Observed = element;
    const { goesOn, addsOnly } = this.#settings;
    const hasOld = !addsOnly && (goesOn || !isChildElement(element));
    const comments = [...(source.get('visitComments') ?? [])];
    const { NEW, OLD } = VisitCommentTypes;
    // The last one is shown.
    const carried = (hasOld ? [OLD, NEW] : [NEW]).flatMap((type) =>
      comments.filter((comment) => comment.get('type') === type),
    );
    await writeEach(
      carried,
      destination.get('visitComments'),
      this.#sameComment,
      async (comment, counterpart) => {
        if (counterpart) return;
        const copy = changeEntity(comment, this.#services['visitComment-store'].create());
        for (const level of Object.values(LEVELS)) copy.set(level.id, idOn(level, element));
        if (!goesOn) copy.set('type', VisitCommentTypes.OLD);
        await copy.save();
      },
    );
  }

  async copyWorks(source: Inspected, element: VisitChildElement): Promise<void> {
    const { selection, workTypeToCopy } = this.#settings;
    if (!(selection & INFO.WORK)) return;
    const destination: Inspected = element;
    const carried = [...(source.get('visitWorks') ?? [])].filter(
      (work) => !workTypeToCopy || work.get('type') === workTypeToCopy,
    );
    await writeEach(carried, destination.get('visitWorks'), sameWork, (work, counterpart) => {
      const copy = changeWork(work, counterpart ?? this.#services['visitWork-store'].create());
      for (const level of CHILD_LEVELS) copy.set(level.id, idOn(level, element));
      return copy.save();
    });
  }
}

/** An old observation that no transfer has brought. */
function isPrepared(comment: VisitComment): boolean {
  return comment.get('type') === VisitCommentTypes.OLD && !isMadeOnDevice(comment.get('reference'));
}

/** Nothing on the other levels: no id of the source may come along. */
function idOn(level: Level, element: VisitElement): number | null {
  const observed: Observed = element;
  return levelOf(element) === level ? observed.get('id') : null;
}

/** Of a line that is gone, the line itself. */
function articleOf(work: VisitWork): unknown {
  return work.get('priceScheduleLine.idArticle') ?? `line ${work.get('idPriceScheduleLine')}`;
}

/** The copy costs what its line costs today, or what the source did where that gives no price. */
function changeWork(source: VisitWork, destination: VisitWork): VisitWork {
  const line = source.get('priceScheduleLine');
  const copy = changeEntity(source, destination).attach('priceScheduleLine', line);
  copy.stored = line?.isLive ? undefined : source.stored;
  return copy;
}
