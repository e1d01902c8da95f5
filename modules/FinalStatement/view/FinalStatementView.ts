/*
 * Shows either the statement with its balance or the reasons why there is none, and switches
 * between the two by a set of flags. Assigning the visit comes first: it resets the flags and
 * names the steps still open. The caller may then raise further flags, and assigns the warning and
 * the statement only if none stands. The panels follow the flags alone, so an amount assigned
 * while a flag is up stays hidden.
 */
import { markup, setContent, type Content } from 'platform/toolkit/markup';
import Device, { type DeviceType } from 'orvane/const/Device';
import AbstractView from 'orvane/mvc/AbstractView';
import type { Statement } from 'statement/balance';
import VisitFinalStatements from 'statement/widget/preview/VisitFinalStatements';
import VisitMeterStatements from 'statement/widget/preview/VisitMeterStatements';
import VisitTenantStatements from 'statement/widget/preview/VisitTenantStatements';
import type Visit from 'visit/base/entity/Visit';
import { identifyVisit } from 'visit/screen/identification';
import VisitHeadBar from 'visit/screen/VisitHeadBar';
import css from './design/FinalStatementView.css?inline';
import template from './template/FinalStatementView.html?raw';

/** Flags: several can stand together. */
const ERROR = { NONE: 0, NOT_FINISHED: 1, SYNCHRO_TOO_OLD: 2, FAILED: 4 } as const;

/**
 * The fields whose validation the generation also requires, with the words for the message. Their
 * order here is their order in the sentence.
 */
const STEPS = [
  ['keysFinished', 'la remise des clés'],
  ['metersFinished', 'le relevé des compteurs'],
  ['worksFinished', 'les réparations locatives'],
] as const;

interface FinalStatementViewEvents {
  'view-back': [];
}

/** What the tenant owes or is owed on leaving, or why that can't be said yet. Never both. */
export default class FinalStatementView extends AbstractView<FinalStatementViewEvents> {
  /**
   * Lets the controller name a flag through the view, which it loads on demand and otherwise
   * imports only as a type.
   */
  readonly ERROR = ERROR;

  override templateString = template;
  override css = css;
  override widgets = { VisitHeadBar, VisitFinalStatements, VisitMeterStatements, VisitTenantStatements };
  m_headBar!: VisitHeadBar;
  m_visitFinalStatements!: VisitFinalStatements;
  m_visitMeterStatements!: VisitMeterStatements;
  m_visitTenantStatements!: VisitTenantStatements;
  i_errorPanel!: HTMLElement;
  i_statementPanel!: HTMLElement;
  i_notFinished!: HTMLElement;
  i_synchroTooOld!: HTMLElement;
  i_failed!: HTMLElement;
  i_warning!: HTMLElement;
  i_conclusion!: HTMLElement;
  /**
   * A sum of flags: 3 means that steps are open and the figures are old.
   */
  #error: number = ERROR.NONE;

  override async init(): Promise<void> {
    this.connect(this.m_headBar, '_iconClick_return', 'view-back');
    // Loaded now, they answer at once: no amount comes after the balance.
    await this.helper(['date', 'number'], () => {});
  }

  set visit(visit: Visit) {
    this.headBar = visit;
    this.setError(ERROR.NONE);
    // A missing record counts as open for all three steps.
    const open = STEPS.filter(([step]) => !visit.get('visitIF')?.get(step));
    const items = open.map(([, name], rank) => {
      // The last of several is joined by "et", those between by a comma: three open steps read "a,
      // b et c", two read "a et b", and a single one stands alone.
      const joint = rank === 0 ? '' : rank === open.length - 1 ? ' et ' : ', ';
      return markup`${joint}<b>${name}</b>`;
    });
    if (items.length === 0) return;
    this.setError(
      ERROR.NOT_FINISHED,
      markup`Veuillez valider ${items} afin de procéder au décompte de sortie`,
    );
  }

  set headBar(visit: Visit) {
    const identification = identifyVisit(visit);
    this.m_headBar.identification = identification;
    this.m_headBar.setTitle(identification.visit);
  }

  get error(): number {
    return this.#error;
  }

  setError(flag: (typeof ERROR)[keyof typeof ERROR], message?: Content): void {
    // `NONE` is 0 and clears everything; another flag is added to those already up, so 1 followed
    // by 2 gives 3.
    this.#error = flag && this.#error | flag;
    const paragraphs = [
      [ERROR.NOT_FINISHED, this.i_notFinished],
      [ERROR.SYNCHRO_TOO_OLD, this.i_synchroTooOld],
      [ERROR.FAILED, this.i_failed],
    ] as const;
    for (const [own, text] of paragraphs) {
      // Only the raised flag's own text is replaced. The other paragraphs keep theirs and are
      // merely shown or hidden.
      if (own === flag) setContent(text, message);
      text.parentElement?.toggleAttribute('hidden', !(this.#error & own));
    }
    this.i_errorPanel.hidden = this.#error === ERROR.NONE;
    // A single flag hides the tables and the balance together, so no sum stands beside a reason
    // for having none.
    this.i_statementPanel.hidden = this.i_conclusion.hidden = this.#error !== ERROR.NONE;
  }

  /** Stands above the tables: whoever reads the sum has seen it. */
  set warning(message: Content) {
    setContent(this.i_warning, message);
    this.i_warning.parentElement?.toggleAttribute('hidden', !message);
  }

  set finalStatement({
    visitFinalStatements,
    visitMeterStatements,
    visitTenantStatements,
    balance,
  }: Statement) {
    this.m_visitFinalStatements.visitFinalStatements = visitFinalStatements;
    this.m_visitMeterStatements.visitMeterStatements = visitMeterStatements;
    this.m_visitTenantStatements.visitTenantStatements = visitTenantStatements;
    // WebKit keeps the column widths of the empty tables until they are put in anew.
    this.i_statementPanel.replaceWith(this.i_statementPanel);
    // The words carry the sign and the number goes without it: -20 reads "Nous vous devons 20€". A
    // balance of exactly 0 takes that wording too.
    void this.helper('number', (number) => {
      const who = balance > 0 ? 'Vous nous devez ' : 'Nous vous devons ';
      setContent(this.i_conclusion, markup`${who}<b>${number(Math.abs(balance))}€</b>`);
    });
  }

  /**
   * Only a smartphone held upright gets the compact bar; turning it to landscape restores the full
   * one.
   */
  override onPortrait(device: DeviceType): void {
    this.m_headBar.compact = device === Device.SMARTPHONE;
  }

  override onLandscape(): void {
    this.m_headBar.compact = false;
  }
}
