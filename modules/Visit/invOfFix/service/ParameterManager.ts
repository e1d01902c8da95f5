/*
 * Turns each named question about a visit into a lookup of one parameter of the company that the
 * visit's home belongs to. A question is a function made by `#question`: it goes from the visit to
 * its home, from there to the estate and up to the company, then fetches the text under its key
 * and lets a small reader interpret it. The way up is remembered per estate object, while the text
 * is asked for again at each call. A missing visit, home or company rejects the answer instead of
 * counting as "off".
 */
import type AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import { required } from 'orvane/db/MissingRowError';
import type Localization from 'core/entity/Localization';
import ESTATE_TYPE from 'estate/const/ESTATE_TYPE';
import type Estate from 'estate/model/entity/Estate';
import type EstateStore from 'estate/model/store/EstateStore';
import type Parameters from 'param-manager/service/ParameterManager';
import type Visit from 'visit/base/entity/Visit';
import type VisitStore from 'visit/base/store/VisitStore';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import TENANT_WORK_MODE from 'visit/work/const/TENANT_WORK_MODE';

/** A visit, or its id. */
type Subject = Visit | number | null | undefined;

/** The office's parameters are texts, and not all of them say "on" in the same way. */
const isOne = (value: string | null) => Number.parseInt(value ?? '', 10) === 1;
/**
 * Stricter than `isOne`, which parses and so takes '01' and '1.5' for 1: both are off here.
 */
const isExactlyOne = (value: string | null) => value === '1';
/**
 * On without a row, but an empty text is off: it parses to NaN, which is not 1.
 */
const isOneOrAbsent = (value: string | null) => value === null || isOne(value);
/**
 * Both no row and an empty text count as on; '01' doesn't.
 */
const isExactlyOneOrEmpty = (value: string | null) => !value || value === '1';

/** Reads how the company of a visit wants its inspectors to work. Each question fails for a visit without a home. */
export default class ParameterManager {
  /**
   * Private methods exist before the fields are initialised, so `#question` can be called here.
   * The stores are not set yet at this point: they may only be used inside the returned functions,
   * which run after the constructor.
   */
  readonly isNumericSign = this.#question('NUMERIC_SIGN', isOne);
  readonly isNewTenantAddressMandatory = this.#question('MANDATORY_ADDRESS', isOne);
  readonly isEmailMandatory = this.#question('MANDATORY_EMAIL', isOne);
  readonly isValidationMandatory = this.#question('MANDATORY_VALIDATION', isOne);
  readonly isPrintValidatedOnly = this.#question('PRINT_VALIDATED_ONLY', isOne);
  readonly isPrintWithNewGeneralState = this.#question('PRINT_WITH_NEW_GENERAL_STATE', isOne);
  readonly isPrintWithNewVisitComment = this.#question('PRINT_WITH_NEW_VISIT_COMMENT', isOne);
  readonly isKeyTenantWorkManagement = this.#question('KEY_TENANT_WORKS', isOne);
  readonly isArticleComponentByDefault = this.#question('ARTICLE_COMPONENT_DEFAULT', isOne);
  readonly isManuscriptAmountEnabledEdition = this.#question('MANUSCRIPT_AMOUNT', isOne);
  readonly isShowVisitKeyComment = this.#question('DISPLAY_VISIT_KEY_COMMENT', isOne);
  readonly isConsultationMode = this.#question('CONSULTATION_MODE', isOne);
  readonly isTemporaryExitReceipt = this.#question('TEMPORARY_EXIT_RECEIPT', isOne);
  readonly isOrderWorkPresetted = this.#question('ORDER_WORK_PRESETTED', isOne);
  readonly isSupplierPriceScheduleFirst = this.#question('SUPPLIER_PRICE_SCHEDULE_FIRST', isOne);
  readonly isConcatenedPrint = this.#question('PRINT_MULTI_PARTS', isExactlyOneOrEmpty);
  readonly isComponentLocalizationShowed = this.#question('SHOW_COMPONENT_LOCALIZATION', isExactlyOne);
  readonly isFinalStatementEnabled = this.#question('FINAL_STATEMENT', isExactlyOne);
  readonly isObservationAutoValidationEnable = this.#question('CS_AUTO_VALID', isOneOrAbsent);
  readonly isCommercialDiscountVisible = this.#question('GLOBAL_DISCOUNT', isOneOrAbsent);
  /**
   * With `||`, an empty text gives the normal mode just as a missing row does.
   */
  readonly getTenantWorkMode = this.#question('TENANT_WORK_MODE', (mode) => mode || TENANT_WORK_MODE.NORMAL);
  readonly getDefaultLocalization = this.#question('DEFAULT_LOCALIZATION', (code) =>
    code ? this.#localizations.first({ code }) : null,
  );

  readonly #parameters: Parameters;
  readonly #visits: VisitStore;
  readonly #homes: AbstractSqlStore<VisitEstate>;
  readonly #estates: EstateStore;
  readonly #localizations: AbstractSqlStore<Localization>;
  /**
   * Keyed by the estate object, not by its id: another object for the same row climbs again, and
   * an entry doesn't keep its estate in memory.
   */
  readonly #climbs = new WeakMap<Estate, Promise<Estate | null>>();

  constructor(
    parameters: Parameters,
    visits: VisitStore,
    homes: AbstractSqlStore<VisitEstate>,
    estates: EstateStore,
    localizations: AbstractSqlStore<Localization>,
  ) {
    this.#parameters = parameters;
    this.#visits = visits;
    this.#homes = homes;
    this.#estates = estates;
    this.#localizations = localizations;
  }

  /** Whether any company has this value under this key. */
  some(key: string, value: string | number | null): Promise<boolean> {
    return this.#parameters.some(key, value);
  }

  #question<T>(key: string, read: (value: string | null) => T | Promise<T>): (visit: Subject) => Promise<T> {
    return async (visit) => {
      // The company is found first, so a visit without one fails even where a missing parameter
      // would have given a default.
      const value = await this.#parameters.get(key, (await this.#companyOf(visit)).get('id'));
      // A stored number becomes text for the readers, which compare with '1'. Null stays null,
      // since `String(null)` would be the text 'null' and `isOneOrAbsent` could no longer see that
      // the row is absent.
      return read(value === null ? null : String(value));
    };
  }

  async #companyOf(subject: Subject): Promise<Estate> {
    // Any number is looked up, 0 included; null and undefined go straight to the error.
    const visit = required(
      typeof subject === 'number' ? await this.#visits.get({ id: subject }) : subject,
      'Visite',
    );
    // A home already linked to the visit saves the query. Without one the visit needs an id, so a
    // new visit that is not yet stored fails here.
    const home =
      visit.get('visitEstate') ?? (await this.#homes.first({ idVisit: required(visit.get('id'), 'Visite') }));
    const estate =
      home && (home.get('estate') ?? (await this.#estates.get({ id: home.get('idPatrimoine') })));
    return required(await this.#climb(required(estate, 'Logement')), 'Société');
  }

  /** Every screen asks many questions as it opens: they share one way up the tree, until the visit is read anew. */
  async #climb(estate: Estate): Promise<Estate | null> {
    const climb = this.#climbs.get(estate) ?? this.#estates.getEstate(estate, ESTATE_TYPE.COMPANY);
    // The promise is stored before it is awaited, so that questions asked meanwhile find it and
    // don't start a climb of their own.
    this.#climbs.set(estate, climb);
    try {
      return await climb;
    } catch (error) {
      // Otherwise the rejected promise would be handed out again for as long as this estate object
      // lives, and no retry could succeed.
      this.#climbs.delete(estate);
      throw error;
    }
  }
}
