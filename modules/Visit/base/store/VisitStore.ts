import { DIGEST_LENGTH, type Row } from 'platform/database/statement';
import AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import { among } from 'orvane/db/condition';
import type { Id } from 'orvane/db/Index';
import VISIT_STATUS from 'invOfFix/const/VISIT_STATUS';
import VisitType from 'invOfFix/const/VisitType';
import type Visit from 'visit/base/entity/Visit';
import { REPEATED } from 'visit/base/service/transfer/rules';
import { CUT_OFF, keepSum, keptSum } from 'visit/base/sums';
import enteredTexts from './enteredTexts';
import { VISITS_WITH_WORK } from './heldWork';

/** Each visit, `own`, with every visit of the same home, `other`. */
const OF_SAME_HOME = `QN_VISITS own
  JOIN QN_VISIT_ESTATES home ON home.ID_VISIT = own.ID
  JOIN QN_VISIT_ESTATES same ON same.ID_PATRIMOINE = home.ID_PATRIMOINE
  JOIN QN_VISITS other ON other.ID = same.ID_VISIT`;

const ARRIVALS = `('${VisitType.INGOING}', '${VisitType.PRE_INGOING}')`;

/** Only the next of its kind goes on with a visit that was put off. */
const GOES_ON = `other.STATUS IS NOT '${VISIT_STATUS.TORESCHEDULE}'
  OR found.TYPE = record.TYPE AND found.TYPE IN ('${REPEATED.join("', '")}')`;

/** The order of a home's visits. At one hour, whoever moves in comes after whoever moves out. */
const moment = (visit: string, record: string) =>
  `${visit}.VISIT_DATE, substr(ifnull(${visit}.VISIT_TIME, ''), 1, 5), ifnull(${record}.TYPE IN ${ARRIVALS}, 0), ${visit}.ID`;

/** Characters of a visit's digest that tell it from any other of the same visit. */
const SUM_LENGTH = 12;

export default class VisitStore extends AbstractSqlStore<Visit> {
  override readonly _table = 'QN_VISITS';

  /** By day, and within a day by the hour. */
  async listCoworkerVisits(idCoworker: Id): Promise<Visit[]> {
    // Before the first synchronisation there is no table, and truly no visit.
    if (!this._dataManager.getTableInfo().tableExists(this._table)) return [];
    return this._query('SELECT * FROM QN_VISITS WHERE ID_COWORKER = ? ORDER BY VISIT_DATE, VISIT_TIME', [
      idCoworker ?? null,
    ]);
  }

  /** Each day once, as a visit that has nothing but its date. */
  listVisitsDate(idCoworker: Id): Promise<Visit[]> {
    return this._query(
      'SELECT DISTINCT VISIT_DATE FROM QN_VISITS WHERE ID_COWORKER = ? ORDER BY VISIT_DATE',
      [idCoworker ?? null],
    );
  }

  /** The nearest earlier visit of the same home, whatever its status and whoever its inspector. */
  getPreviousVisit(visit: Visit | null | undefined): Promise<Visit | null> {
    return this.#neighbour(visit, '<', 'DESC');
  }

  getNextVisit(visit: Visit | null | undefined): Promise<Visit | null> {
    return this.#neighbour(visit, '>', 'ASC');
  }

  /**
   * The visit from which a transfer takes over into each visit of an inspector, by the id of the later one, in the order
   * of the later ones: the last before it that has taken place, has a record and, unless someone moves in, is of the same
   * agreement. A colleague's counts when the device has its rooms.
   */
  findPredecessors(idCoworker: Id): Promise<Map<Id, Visit>> {
    return this.#precede('own.ID_COWORKER', idCoworker);
  }

  /** The same for one visit, whoever makes it. */
  async findPredecessor(idVisit: Id): Promise<Visit | undefined> {
    return (await this.#precede('own.ID', idVisit)).get(idVisit);
  }

  /** Those of the visits in which an inspector has recorded anything. */
  async findWorkedOn(idVisits: readonly Id[]): Promise<Set<Id>> {
    return (await this.#examine(idVisits)).workedOn;
  }

  /** To be called before an inspector can change the visit: what is there without anybody's work is no work later on. */
  async keepUntouched(idVisit: Id): Promise<void> {
    const { workedOn, sums } = await this.#examine([idVisit]);
    const sum = sums.get(String(idVisit));
    if (sum && !workedOn.has(idVisit)) keepSum(idVisit, sum);
  }

  async #examine(idVisits: readonly Id[]): Promise<{ workedOn: Set<Id>; sums: Map<string, string> }> {
    if (!idVisits.length) return { workedOn: new Set(), sums: new Map() };
    const these = among(idVisits);
    const [choice, values] = [these.getQuery(), these.getParams()];
    const texts = enteredTexts(choice, this._dataManager.getTableInfo());
    const [{ keys, digests }, { rows }] = await this._dataManager.read((transaction) =>
      Promise.all([
        transaction.sign(texts, [undefined], values),
        transaction.run(`SELECT ID FROM (${VISITS_WITH_WORK}) WHERE ID ${choice}`, values),
      ]),
    );
    const sums = new Map(keys.map((id, rank) => [id, digests.substr(rank * DIGEST_LENGTH, SUM_LENGTH)]));
    const recorded = new Set(rows.map(({ ID }) => ID));
    const holdsWork = (id: Id) => {
      const kept = keptSum(id);
      return kept === undefined ? recorded.has(id) : kept !== CUT_OFF && kept !== sums.get(String(id));
    };
    return { workedOn: new Set(idVisits.filter(holdsWork)), sums };
  }

  async #precede(whose: string, id: Id): Promise<Map<Id, Visit>> {
    const { rows } = await this._dataManager.query(
      `SELECT other.*, own.ID AS LATER, record.ID_CONTRAT AS AGREEMENT,
         record.TYPE IN ${ARRIVALS} OR found.ID_CONTRAT IS record.ID_CONTRAT AS LEADS_ON,
         other.STATUS IS NOT '${VISIT_STATUS.VALIDATED}' AS IS_OPEN
       FROM ${OF_SAME_HOME}
       JOIN QN_VISITS_IF record ON record.ID = own.ID
       JOIN QN_VISITS_IF found ON found.ID = other.ID
       WHERE ${whose} = ? AND other.STATUS IS NOT '${VISIT_STATUS.CANCELLED}' AND (${GOES_ON})
         AND (${moment('other', 'found')}) < (${moment('own', 'record')})
         AND (other.ID_COWORKER = own.ID_COWORKER OR same.ID IN (SELECT ID_VISIT_ESTATE FROM QN_VISIT_ROOMS))
       ORDER BY ${moment('own', 'record')}, ${moment('other', 'found')}`,
      [id ?? null],
    );
    const workedOn = await this.findWorkedOn(rows.flatMap(({ IS_OPEN, ID }) => (IS_OPEN ? [ID as Id] : [])));
    const predecessors = new Map<Id, Row>();
    for (const { LATER, AGREEMENT, LEADS_ON, IS_OPEN, ...visit } of rows) {
      // Planned and left alone, or with no more in it than a transfer has brought.
      if (IS_OPEN && !workedOn.has(visit['ID'] as Id)) continue;
      if (LEADS_ON) predecessors.set(LATER as Id, visit);
      // Without an agreement, a visit belongs with those before it only until a tenant has lived there.
      else if (!AGREEMENT) predecessors.delete(LATER as Id);
    }
    return new Map(Array.from(predecessors, ([later, visit]) => [later, this._hydrate(visit)]));
  }

  async #neighbour(
    visit: Visit | null | undefined,
    side: '<' | '>',
    order: 'ASC' | 'DESC',
  ): Promise<Visit | null> {
    const id = visit?.get('id');
    if (!id) return null;
    const [nearest] = await this._query(
      `SELECT other.* FROM ${OF_SAME_HOME}
       WHERE own.ID = ? AND (other.VISIT_DATE, other.VISIT_TIME) ${side} (own.VISIT_DATE, own.VISIT_TIME)
       ORDER BY other.VISIT_DATE ${order}, other.VISIT_TIME ${order} LIMIT 1`,
      [id],
    );
    return nearest ?? null;
  }
}
