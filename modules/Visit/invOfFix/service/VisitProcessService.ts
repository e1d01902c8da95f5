import type Queue from 'orvane/base/Queue';
import type AbstractEntity from 'orvane/db/AbstractEntity';
import { required } from 'orvane/db/MissingRowError';
import type { ValueAt } from 'orvane/db/schema';
import VISIT_STATUS from 'invOfFix/const/VISIT_STATUS';
import type FinalStatementService from 'statement/service/FinalStatementService';
import type Visit from 'visit/base/entity/Visit';
import type VisitStore from 'visit/base/store/VisitStore';
import type VisitIF from 'visit/invOfFix/entity/VisitIF';
import type VisitIFStore from 'visit/invOfFix/store/VisitIFStore';
import type WorkService from 'work/model/service/WorkService';
import type ParameterManager from './ParameterManager';

/** The graph's own visit, so that the screens follow; with an id, a copy is read and changed. */
type Subject = Visit | number | string | null | undefined;

/** The flags of the record, each with the question whether the company insists on its step. */
const STEPS = {
  emailValidated: 'isEmailMandatory',
  newTenantAddressFinished: 'isNewTenantAddressMandatory',
  keysFinished: 'isValidationMandatory',
  metersFinished: 'isValidationMandatory',
  worksFinished: 'isValidationMandatory',
} as const;

type Step = keyof typeof STEPS;

const [UNFINISHED, FINISHED] = [0, 1];

/** Changes the status of a visit and its steps. Taking up a step that the company insists on takes up the visit too. */
export default class VisitProcessService {
  /** What could not be brought up to date keeps the visit open. */
  readonly finishVisitProcess = async (subject: Subject) => {
    const visit = await this.#visit(subject);
    if (visit.get('status') !== VISIT_STATUS.VALIDATED)
      await this.#statements.updateFinalStatement(visit.get('id'));
    return this.#setStatus(subject, VISIT_STATUS.VALIDATED);
  };
  readonly unfinishVisitProcess = (visit: Subject) => this.#setStatus(visit, VISIT_STATUS.INGOING);
  readonly toRescheduleVisitProcess = (visit: Subject) => this.#setStatus(visit, VISIT_STATUS.TORESCHEDULE);
  readonly cancelVisitProcess = (visit: Subject) => this.#setStatus(visit, VISIT_STATUS.CANCELLED);

  readonly finishEmailValidationProcess = (visit: Subject) => this.#finish(visit, 'emailValidated');
  readonly finishNewTenantAddressProcess = (visit: Subject) =>
    this.#finish(visit, 'newTenantAddressFinished');
  readonly finishKeyProcess = (visit: Subject) => this.#finish(visit, 'keysFinished');
  readonly finishMeterProcess = (visit: Subject) => this.#finish(visit, 'metersFinished');
  readonly finishWorkProcess = (visit: Subject) => this.#finish(visit, 'worksFinished');

  readonly unfinishEmailValidationProcess = (visit: Subject) => this.#unfinish(visit, 'emailValidated');
  readonly unfinishNewTenantAddressProcess = (visit: Subject) =>
    this.#unfinish(visit, 'newTenantAddressFinished');
  readonly unfinishKeyProcess = (visit: Subject) => this.#unfinish(visit, 'keysFinished');
  readonly unfinishMeterProcess = (visit: Subject) => this.#unfinish(visit, 'metersFinished');
  readonly unfinishWorkProcess = (visit: Subject) => this.#unfinish(visit, 'worksFinished');

  readonly #parameters: ParameterManager;
  readonly #visits: VisitStore;
  readonly #records: VisitIFStore;
  /** A second tap must not take a value for stored that the first is still writing. */
  readonly #writes: Queue;
  readonly #statements: FinalStatementService;
  readonly #works: WorkService;

  constructor(
    parameters: ParameterManager,
    visits: VisitStore,
    records: VisitIFStore,
    writes: Queue,
    statements: FinalStatementService,
    works: WorkService,
  ) {
    this.#parameters = parameters;
    this.#visits = visits;
    this.#records = records;
    this.#writes = writes;
    this.#statements = statements;
    this.#works = works;
  }

  async #setStatus(subject: Subject, status: string): Promise<unknown> {
    const { isClosed: wasClosed } = await this.#visit(subject);
    const result = await this.#change(() => this.#visit(subject), 'status', status);
    const visit = await this.#visit(subject);
    if (wasClosed && !visit.isClosed) await this.#bringUpToDate(visit);
    return result;
  }

  /** What fails here is tried again whenever the visit is opened, and no statement is drawn up without it. */
  async #bringUpToDate(visit: Visit): Promise<void> {
    try {
      await this.#works.bringUpToDate(visit);
    } catch (error) {
      console.error(`The works of visit ${visit.get('id')} keep their stored amounts for now`, error);
    }
  }

  #finish(subject: Subject, step: Step): Promise<unknown> {
    return this.#change(() => this.#record(subject), step, FINISHED);
  }

  async #unfinish(subject: Subject, step: Step): Promise<unknown> {
    await this.#change(() => this.#record(subject), step, UNFINISHED);
    const isMandatory = await this.#parameters[STEPS[step]](await this.#visit(subject));
    return isMandatory ? this.unfinishVisitProcess(subject) : undefined;
  }

  /**
   * Writes a value that differs. One that could not be saved is put back. The row is found when its turn has come: a
   * copy read earlier would write back what the change before it has replaced.
   */
  #change<E extends AbstractEntity, K extends keyof E['schema'] & string>(
    find: () => Promise<E>,
    name: K,
    value: ValueAt<E['schema'], K>,
  ): Promise<unknown> {
    return this.#writes.run(async () => {
      const row: AbstractEntity = await find();
      const before: unknown = row.get<string>(name);
      if (before === value) return undefined;
      try {
        return await row.set<string>(name, value).save();
      } catch (error) {
        row.set<string>(name, before);
        throw error;
      }
    });
  }

  async #visit(subject: Subject): Promise<Visit> {
    if (typeof subject === 'object') return required(subject, 'Visite');
    const id = Number.parseInt(String(subject), 10);
    return required(id ? await this.#visits.get({ id }) : null, 'Visite');
  }

  async #record(subject: Subject): Promise<VisitIF> {
    const visit = await this.#visit(subject);
    return required(
      visit.get('visitIF') ?? (await this.#records.get({ id: visit.get('id') })),
      'État des lieux',
    );
  }
}
