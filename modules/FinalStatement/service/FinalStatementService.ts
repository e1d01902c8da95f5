import PlainError from 'orvane/base/PlainError';
import Queue from 'orvane/base/Queue';
import { required } from 'orvane/db/MissingRowError';
import STATEMENT_TYPE from 'statement/const/STATEMENT_TYPE';
import type VisitFinalStatement from 'statement/db/entity/VisitFinalStatement';
import type VisitMeterStatement from 'statement/db/entity/VisitMeterStatement';
import type VisitTenantStatement from 'statement/db/entity/VisitTenantStatement';
import type { StatementStore } from 'statement/db/store/statementStore';
import type Visit from 'visit/base/entity/Visit';
import { removeRow } from 'visit/base/service/deletion/Remover';
import type VisitGraph from 'visit/base/service/VisitInfoService';
import type WorkService from 'work/model/service/WorkService';
import { accountLinesOf, meterLinesOf } from './deviceLines';

const STEPS = ['keysFinished', 'metersFinished', 'worksFinished'] as const;
const LISTS = ['visitFinalStatements', 'visitMeterStatements', 'visitTenantStatements'] as const;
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

  /** What a failure finds deleted or written stays so, until the next generation. */
  generateFinalStatement(given: Visit | null | undefined): Promise<Visit> {
    return this.#generations.run(async () => {
      const visit = required(given, 'Visite');
      await this.checkVisitValidation(visit);
      await this.resetFinalStatement(visit);
      await this.#writeLines(visit);
      return visit;
    });
  }

  async checkVisitValidation(visit: Visit | null | undefined): Promise<void> {
    const record = required(visit, 'Visite').get('visitIF');
    if (STEPS.some((step) => record?.get(step) !== 1)) throw new PlainError('NOT_FINISHED', NOT_FINISHED);
  }

  /** A line that stays fails it: the tenant would be charged twice. */
  async resetFinalStatement(visit: Visit | null | undefined): Promise<void> {
    const record = (await this.#graph.getVisitFinalStatement(required(visit, 'Visite'))).get('visitIF');
    for (const line of LISTS.flatMap((list) => [...(record?.get(list) ?? [])])) {
      if (line.toArray().type === STATEMENT_TYPE.MOBILE) await removeRow(line);
    }
  }

  /** The repairs are those that printing lists, wear taken off; keys and readings may be newer than the statement's load. */
  async #writeLines(visit: Visit): Promise<void> {
    const [repairs] = await Promise.all([
      this.#works.refreshTenantWorks(visit),
      this.#graph.getVisitKeys(visit),
      this.#graph.getVisitMeters(visit),
    ]);
    const own = { idVisitIF: visit.get('id'), type: STATEMENT_TYPE.MOBILE };
    for (const line of meterLinesOf(visit))
      await this.#graph.saveVisitMeterStatement(this.#consumptions.create().fromArray({ ...line, ...own }));
    for (const line of accountLinesOf(visit, repairs))
      await this.#graph.saveVisitTenantStatement(this.#account.create().fromArray({ ...line, ...own }));
  }
}
