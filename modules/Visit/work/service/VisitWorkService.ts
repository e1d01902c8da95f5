import type AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import { among } from 'orvane/db/condition';
import { required } from 'orvane/db/MissingRowError';
import type ParameterManager from 'param-manager/service/ParameterManager';
import type Visit from 'visit/base/entity/Visit';
import type VisitWork from 'visit/work/entity/VisitWork';
import type VisitWorkStore from 'visit/work/store/VisitWorkStore';
import type PriceSchedule from 'work/model/entity/PriceSchedule';
import type WorkService from 'work/model/service/WorkService';
import { findReportSchedule, type ReportSchedule } from 'work/reportSchedule';

/** Finds a company's schedule for condition reports, and reads works for printing: afresh, so that no print is out of date. */
export default class VisitWorkService {
  readonly #works: VisitWorkStore;
  readonly #workService: WorkService;
  readonly #parameters: ParameterManager;
  readonly #schedules: AbstractSqlStore<PriceSchedule>;

  constructor(
    works: VisitWorkStore,
    workService: WorkService,
    parameters: ParameterManager,
    schedules: AbstractSqlStore<PriceSchedule>,
  ) {
    this.#works = works;
    this.#workService = workService;
    this.#parameters = parameters;
    this.#schedules = schedules;
  }

  async getPriceScheduleIF(idCompany: number | null | undefined): Promise<PriceSchedule | null> {
    return (await this.getReportSchedule(idCompany)).schedule;
  }

  async getReportSchedule(idCompany: number | null | undefined): Promise<ReportSchedule> {
    const reference = (await this.#parameters.get('BORDEREAU_EDL', idCompany)) || null;
    const alike = reference ? await this.#schedules.list({ reference: among([reference]) }) : [];
    return { reference, schedule: findReportSchedule(alike, reference, idCompany) ?? null };
  }

  /** Each with its line and its room, in no order. Those of a closed visit show the amounts that are stored. */
  async getWithdrawalOrderList(visit: Visit | null | undefined): Promise<VisitWork[]> {
    const orders = await this.#works.listWithdrawalOrders(required(visit?.get('id') || null, 'Visite'));
    await this.#workService.completeForPrinting(orders);
    return orders;
  }

  /** Not for a work of the screens' graph: it gets the id of its room, which its row must not have. */
  getVisitWorkInfos(work: VisitWork): Promise<void> {
    return this.#workService.completeForPrinting([work]);
  }

  getTenantWorkListInfo(visit: Visit | null | undefined): Promise<VisitWork[]> {
    return this.#workService.getTenantWorkListInfo(visit);
  }
}
