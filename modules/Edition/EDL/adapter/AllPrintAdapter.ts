/*
 * Gathers everything about one visit into a single report. `setParams` stores a request;
 * `generate` reads a copy of the visit, filters it for paper, then adds repairs, statement and
 * totals; `checkPrintable` judges the figures of the chosen documents. Two visits are in play: the
 * filtered copy is what gets printed, while the statement comes from the graph that the screens
 * use. The steps of `generate` change the copy in place, so their order matters.
 */
import { isRecord } from 'orvane/Config';
import { required } from 'orvane/db/MissingRowError';
import type { Services } from 'orvane/manager/ServiceManager';
import PrintAdapterAbstract, { type BuildResult } from 'edition/adapter/PrintAdapterAbstract';
import { buildResult } from 'edition/EDL/report/buildResult';
import {
  checkFigures,
  checkPrices,
  keyFigures,
  meterFigures,
  repairFigures,
  statementFigures,
} from 'edition/EDL/report/figures';
import { photoTreeOf } from 'edition/EDL/report/photoTree';
import { printedStatement, type PrintedStatement } from 'edition/EDL/report/printedStatement';
import { filterPrinted } from 'edition/EDL/report/printFilter';
import type { Choices, Report, Settings } from 'edition/EDL/report/Report';
import {
  inWords,
  keepAgreedKeys,
  limitDiscount,
  showsKeyPrices,
  totalsOf,
  type AllAmount,
} from 'edition/EDL/report/totals';
import VisitReader, { type ReaderNeeds } from 'edition/EDL/report/VisitReader';
import { sortWorks } from 'edition/EDL/report/worksOrder';
import stylesheet from 'edition/EDL/xsl/All';
import { statementOf } from 'statement/balance';
import { PDF_TYPE } from 'visit/base/const/files';
import INFO from 'visit/base/const/INFO';
import type Visit from 'visit/base/entity/Visit';
import type VisitWork from 'visit/work/entity/VisitWork';
import { showsDiscount } from 'work/amounts';

/**
 * `ReaderNeeds` is part of this because the same object is handed on to `VisitReader`.
 */
type Needs = ReaderNeeds &
  Pick<
    Services,
    | 'auth-session'
    | 'visit-work-service'
    | 'visit/if/parameter-manager'
    | 'visit/visit-info-service'
    | 'core/PriceNumberToLetterConvert'
    | 'print-info-service'
    | 'statement/final-statement-service'
  >;

interface Params {
  readonly idVisit?: number | string;
}

/**
 * Flags joined bit by bit, one for each part that the reader is asked to load. A report that needs
 * a further part needs its flag here.
 */
const WHOLE_VISIT =
  INFO.ESTATE |
  INFO.ROOM_COMPONENT |
  INFO.COMMENT |
  INFO.KEY |
  INFO.METER |
  INFO.TENANT |
  INFO.COMPANY |
  INFO.VISIT_ESTATE |
  INFO.VISIT_KEY |
  INFO.VISIT_METER |
  INFO.LEASE;

/**
 * Builds the one report from which all seven documents of a visit are printed or previewed, afresh at every call. A
 * build may write: repairs whose price or wear has changed, and the lines of the statement when that is asked for.
 */
export default class AllPrintAdapter extends PrintAdapterAbstract<Report> {
  readonly #services: Needs;
  readonly #reader: VisitReader;
  #request: Params & { readonly choices: Choices; readonly code: string } = {
    choices: {},
    code: PDF_TYPE.ALL,
  };

  constructor(services: Needs) {
    super(services['auth-session']);
    this.#services = services;
    this.#reader = new VisitReader(services);
  }

  /** For the next builds; one that is under way keeps to what it was asked. */
  setParams(params: Params | null | undefined, choices: Choices = {}, codePdfType?: string | null): void {
    // Replaces the whole request, so nothing carries over from the last one. `choices` and `code`
    // come after the spread, so keys of that name in `params` can't override them. An empty code
    // falls back on ALL, just as null does.
    this.#request = { ...(isRecord(params) ? params : {}), choices, code: codePdfType || PDF_TYPE.ALL };
  }

  override async generate(): Promise<BuildResult<Report>> {
    // Both are read before the first await. Later, a call to `setParams` could mix two requests in
    // one report.
    const [{ idVisit, choices, code }, signatures] = [this.#request, this._signatures];
    const { 'visit-work-service': works, 'print-info-service': texts } = this.#services;
    const visit = await this.#reader.readVisit(idVisit, WHOLE_VISIT);
    // Filters the copy in place, so it must come before the photos and repairs are gathered from
    // it.
    await filterPrinted(visit, this.#services['visit/if/parameter-manager']);
    const company = await this.#reader.readCompany(visit);
    const home = visit.get('visitEstate');
    // None of these waits for another. Photos are read for the annex alone, so an unreadable one
    // can't stop the other documents.
    const [logo, orders, settings, printConfig, visitPhoto] = await Promise.all([
      this.#reader.readLogo(company),
      works.getWithdrawalOrderList(visit),
      this.#readSettings(visit),
      texts.getPrintConfig(visit.get('visitIF.type'), company.get('id')),
      home && choices.observationAnnex ? photoTreeOf(home) : null,
    ]);
    const repairs = sortWorks(await works.getTenantWorkListInfo(visit));
    // Cuts the discount to what the repairs cost, for instance 40 to 30, and so must come before
    // `#allAmount` adds up.
    limitDiscount(visit, repairs);
    // Prices are checked before the statement is loaded: a missing one ends the build before any
    // line of the statement is written.
    if (choices.withdrawalOrder) checkPrices(orders);
    if (choices.tenantWorks || choices.tenantWorksKeys) checkPrices(repairs);
    const finalStatements = await this.extractFinalStatement(await this.#loadStatement(visit, choices));
    // Needs the statement just loaded, and must precede the totals: keys agreed at 12.5 on a
    // closed visit stay at 12.5 when their price has risen to 25.
    keepAgreedKeys(visit, finalStatements);
    const displayKeyPrices = showsKeyPrices(visit, settings.isKeyTenantWorkManagement);
    // A visit labelled S-42 with the code AL gives `S-42_AL.pdf`; without a label the name starts
    // with the underscore. The balance is put into words without its sign.
    return buildResult(`${visit.get('label') ?? ''}_${code}.pdf`, stylesheet, {
      visit,
      company,
      logo,
      withdrawalOrders: sortWorks(orders),
      tenantVisitWorks: repairs,
      ...settings,
      printConfig,
      visitPhoto,
      finalStatements,
      finalStatement_totalTenantPartString: this.#inWords(Math.abs(finalStatements.total)),
      editionDate: this.getEditionDate(),
      coworker: this.getCoworker(),
      signatures,
      displayKeyPrices,
      displayManuscriptAmount: settings.isManuscriptAmountEdition,
      choices,
      allAmount: this.#allAmount(visit, repairs, displayKeyPrices && Boolean(choices.tenantWorksKeys)),
    });
  }

  /** Only the chosen documents count: a repair without a price does not hold up the keys. */
  override checkPrintable({ visit, choices, ...report }: Report): void {
    const showsKeys = choices.keysMeters || choices.tenantWorksKeys;
    if (choices.tenantWorks || choices.tenantWorksKeys) checkFigures(repairFigures(report.tenantVisitWorks));
    // Keys whose prices aren't displayed may lack one without stopping the print.
    if (showsKeys && report.displayKeyPrices) checkFigures(keyFigures(visit));
    if (choices.keysMeters) checkFigures(meterFigures(visit));
    if (choices.finalStatement) checkFigures(statementFigures(report.finalStatements));
  }

  /** Of a visit of the graph: the lines and the balance that its screen shows. */
  async extractFinalStatement(visit: Visit): Promise<PrintedStatement> {
    const parameters = this.#services['visit/if/parameter-manager'];
    // The setting decides whether keys count in the balance: charged among the repairs, their 12.5
    // is left out, and 130 becomes 117.5.
    return printedStatement(statementOf(visit, await parameters.isKeyTenantWorkManagement(visit)));
  }

  /**
   * The discount is the one setting that also depends on an amount of the visit, not on the
   * parameters alone.
   */
  async #readSettings(visit: Visit): Promise<Settings> {
    const parameters = this.#services['visit/if/parameter-manager'];
    return {
      isKeyTenantWorkManagement: await parameters.isKeyTenantWorkManagement(visit),
      displayCommercialDiscount: showsDiscount(
        await parameters.isCommercialDiscountVisible(visit),
        visit.get('visitIF.commercialDiscount'),
      ),
      isManuscriptAmountEdition: await parameters.isManuscriptAmountEnabledEdition(visit),
      isFinalStatementEnabled: await parameters.isFinalStatementEnabled(visit),
      displayVisitKeyComment: await parameters.isShowVisitKeyComment(visit),
      showComponentLocalization: await parameters.isComponentLocalizationShowed(visit),
    };
  }

  /** Gives the graph's own visit. A device without the statement's tables prints every other document. */
  async #loadStatement(copy: Visit, choices: Choices): Promise<Visit> {
    const { 'visit/visit-info-service': graph, 'statement/final-statement-service': statement } =
      this.#services;
    // Fetched again by ID instead of using the copy, so that elements filtered out for paper still
    // count in the balance.
    const visit = required(await graph.retrieveVisit(copy.get('id')), 'Visite');
    // Generating may write lines, so it is kept for when the statement is asked for; otherwise the
    // stored lines are read.
    if (choices.finalStatement) return statement.generateFinalStatement(visit);
    return statement.hasTables ? graph.getVisitFinalStatement(visit) : visit;
  }

  /**
   * `withKeys` is true only if key prices are shown and the document of repairs and keys is
   * chosen; otherwise the keys count as 0.
   */
  #allAmount(visit: Visit, repairs: readonly VisitWork[], withKeys: boolean): AllAmount {
    const totals = totalsOf(visit, repairs, withKeys);
    return {
      ...totals,
      totalTenantPartString_works: this.#inWords(totals.totalTenantPart_works),
      totalTenantPartString_worksAndKey: this.#inWords(totals.totalTenantPart_worksAndKey),
    };
  }

  #inWords(amount: number): string | null {
    return inWords(amount, this.#services['core/PriceNumberToLetterConvert']);
  }
}
