import PlainError from 'orvane/base/PlainError';
import repeat from 'orvane/base/repeat';
import { among, type Criterion } from 'orvane/db/condition';
import StaleEntityError from 'orvane/db/StaleEntityError';
import type { Services } from 'orvane/manager/ServiceManager';
import type ObservableEntity from 'observer/AbstractEntity';
import { DOCUMENT_TYPE } from 'visit/base/const/files';
import { levelOf, type Observed, type VisitElement } from 'visit/estate/elements';
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';
import type VisitWork from 'visit/work/entity/VisitWork';

export type DeletionNeeds = Pick<
  Services,
  | 'visitRoom-store'
  | 'visitRoomMeter-store'
  | 'visitRoomBuildingTrade-store'
  | 'visitRoomComponent-store'
  | 'photo-store'
  | 'visitComment-store'
  | 'visitKey-store'
  | 'visitWork-store'
>;

export type Row = Pick<ObservableEntity, 'delete' | 'isOutdated' | 'isStored' | 'hasIdentity'> & {
  _notifyDelete(): void;
};

/** Finds what hangs on the elements of a visit in the database, and removes observations with their photos. */
export default class Remover {
  readonly #stores: DeletionNeeds;

  constructor(stores: DeletionNeeds) {
    this.#stores = stores;
  }

  async commentsOn(element: VisitElement): Promise<VisitComment[]> {
    return this.#stores['visitComment-store'].list(on(element));
  }

  async worksOn(element: VisitElement): Promise<VisitWork[]> {
    return this.#stores['visitWork-store'].list(on(element));
  }

  /** Those of its sub-trades too. */
  async componentsOf(trade: VisitRoomBuildingTrade): Promise<VisitRoomComponent[]> {
    refuseOutdated(trade);
    if (!trade.get('id')) return [];
    const store = this.#stores['visitRoomComponent-store'];
    return store.getVisitRoomComponents(trade.get('idVisitRoom'), trade.get('idBuildingTrade'));
  }

  async removeComments(comments: Iterable<VisitComment>): Promise<void> {
    await repeat([...comments], (comment) => this.removeComment(comment));
  }

  /** The linked photo goes first, so that the page hears of it; then any other that the observation has. */
  async removeComment(comment: VisitComment): Promise<boolean> {
    refuseOutdated(comment);
    const linked = comment.get('photo');
    if (linked) await removeRow(linked);
    const owner = { refid: among([comment.get('id')]), reftable: DOCUMENT_TYPE.PHOTO };
    await repeat(await this.#stores['photo-store'].listWithout('donnees', owner), removeRow);
    return removeRow(comment);
  }
}

/**
 * Resolves once the row is gone and the entity has left its lists; with false when it had no row, or had none any more.
 * Fails when the row stays.
 */
export async function removeRow(row: Row): Promise<boolean> {
  refuseOutdated(row);
  if (await row.delete()) return true;
  if (!row.hasIdentity()) return false;
  if (await row.isStored()) throw new PlainError('NOT_DELETED', 'Cet élément n’a pas pu être supprimé.');
  row._notifyDelete();
  return false;
}

/** The criterion for the rows that hang on an element. One that was never saved has none: null would find every orphan. */
export function on(element: VisitElement): Record<string, Criterion> {
  const observed: Observed = element;
  refuseOutdated(element);
  return { [levelOf(element).id]: among([observed.get('id')]) };
}

/** After an import its number may be another element's, whose children must not be taken for its own. */
function refuseOutdated(row: Pick<Row, 'isOutdated'>): void {
  if (row.isOutdated()) throw new StaleEntityError('DATA_REPLACED');
}
