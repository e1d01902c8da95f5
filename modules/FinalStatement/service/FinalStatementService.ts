import PlainError from 'orvane/base/PlainError';
import Queue from 'orvane/base/Queue';
import type { Id } from 'orvane/db/Index';
import { required } from 'orvane/db/MissingRowError';
import plainReason from 'orvane/tool/plainReason';
import STATEMENT_TYPE from 'statement/const/STATEMENT_TYPE';
import type VisitFinalStatement from 'statement/db/entity/VisitFinalStatement';
import type VisitMeterStatement from 'statement/db/entity/VisitMeterStatement';
import type VisitTenantStatement from 'statement/db/entity/VisitTenantStatement';
import type { StatementStore } from 'statement/db/store/statementStore';
import type Visit from 'visit/base/entity/Visit';
import type { DeviceLines, StatementLine } from 'visit/base/graph/Saves';
import type VisitGraph from 'visit/base/service/VisitInfoService';
import type WorkService from 'work/model/service/WorkService';
import { accountLinesOf, meterLinesOf } from './deviceLines';

const STEPS = ['keysFinished', 'metersFinished', 'worksFinished'] as const;
const LISTS = ['visitFinalStatements', 'visitMeterStatements', 'visitTenantStatements'] as const;
const NOT_UPDATED = 'Le décompte de sortie n’a pas pu être mis à jour.';
const NOT_FINISHED =
  'Les parties clés, compteurs et travaux doivent être validées afin de pouvoir éditer le décompte de sortie';

/**
 * Keeps a visit's statement of accounts in step with what the inspector has recorded: the lines that the device has
 * made are deleted and written anew, and those of the office are never touched. Its visits are those of the graph.
 */
export default class FinalStatementService {
  readonly #charges: StatementStore<VisitFinalStatement>;
  readonly #consumptions: StatementStore<VisitMeterStatement>;
  readonly #account: StatementStore<VisitTenantStatement>;
  readonly #graph: VisitGraph;
  readonly #works: WorkService;
  /** Two generations at once would each add their lines. */
  readonly #generations = new Queue();

  constructor(
    charges: StatementStore<VisitFinalStatement>,
    consumptions: StatementStore<VisitMeterStatement>,
    account: StatementStore<VisitTenantStatement>,
    graph: VisitGraph,
    works: WorkService,
  ) {
    this.#charges = charges;
    this.#consumptions = consumptions;
    this.#account = account;
    this.#graph = graph;
    this.#works = works;
  }

  /** Without its three tables, a device has no statement to read and can make none. */
  get hasTables(): boolean {
    return [this.#charges, this.#consumptions, this.#account].every((store) => store.hasTable);
  }

  /** A failure leaves the lines as they were. Those of a closed visit stay what the tenant has signed. */
  generateFinalStatement(given: Visit | null | undefined): Promise<Visit> {
    return this.#generations.run(async () => {
      const visit = required(given, 'Visite');
      await this.checkVisitValidation(visit);
      const lines = await this.#ownLines(visit);
      if (!visit.isClosed || !lines.length)
        await this.#graph.replaceStatement(await this.#drawUp(visit), lines);
      return visit;
    });
  }

  /**
   * For a visit that is about to be finished, whatever steps are open: the office must not get an amount from before the
   * last repair. One for which no statement was ever drawn up gets none.
   */
  updateFinalStatement(idVisit: Id): Promise<void> {
    return this.#generations.run(async () => {
      const visit = this.hasTables && (await this.#graph.retrieveVisit(idVisit));
      if (!visit) return;
      try {
        const lines = await this.#ownLines(visit);
        if (lines.length) await this.#graph.replaceStatement(await this.#drawUp(visit), lines);
      } catch (cause) {
        throw plainReason(cause) ? cause : new PlainError('NOT_UPDATED', NOT_UPDATED, { cause });
      }
    });
  }

  async checkVisitValidation(visit: Visit | null | undefined): Promise<void> {
    const record = required(visit, 'Visite').get('visitIF');
    if (STEPS.some((step) => record?.get(step) !== 1)) throw new PlainError('NOT_FINISHED', NOT_FINISHED);
  }

  async resetFinalStatement(visit: Visit | null | undefined): Promise<void> {
    await this.#graph.replaceStatement({}, await this.#ownLines(required(visit, 'Visite')));
  }

  /** Those that the device has made. */
  async #ownLines(visit: Visit): Promise<StatementLine[]> {
    const record = (await this.#graph.getVisitFinalStatement(visit)).get('visitIF');
    const lines = LISTS.flatMap((list): StatementLine[] => [...(record?.get(list) ?? [])]);
    return lines.filter((line) => line.toArray().type === STATEMENT_TYPE.MOBILE);
  }

  /** The repairs are those that printing lists, wear taken off; keys and readings may be newer than the statement's load. */
  async #drawUp(visit: Visit): Promise<DeviceLines> {
    const [repairs] = await Promise.all([
      this.#works.refreshTenantWorks(visit),
      this.#graph.getVisitKeys(visit),
      this.#graph.getVisitMeters(visit),
    ]);
    const own = { idVisitIF: visit.get('id'), type: STATEMENT_TYPE.MOBILE };
    return {
      meters: meterLinesOf(visit).map((line) => this.#consumptions.create().fromArray({ ...line, ...own })),
      account: accountLinesOf(visit, repairs).map((line) =>
        this.#account.create().fromArray({ ...line, ...own }),
      ),
    };
  }
}
