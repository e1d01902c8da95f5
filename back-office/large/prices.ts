/*
 * Fills the rows with articles and their price lines, and gives back what putting a component
 * right is charged at and ordered at. The articles come first, since each price line names one.
 * They are then priced on the schedule for reports and on a general one attached to the units, and
 * only after that do extra schedules bring the table up to the wanted total. Those are spread over
 * the programmes last.
 */
import { dayAfter, NO_DATE } from './days.ts';
import type { Estates } from './estates.ts';
import type Rows from './Rows.ts';
import { inTurn, type Numbered } from './Rows.ts';

export interface Price {
  line: number;
  /** With tax. */
  unitPrice: number;
}

/** What it costs today to put a component right: as charged to a tenant, and as ordered from the contractor. */
export type Repairs = Map<number, Record<'T' | 'W', Price>>;

interface Article {
  id: number;
  component: Numbered;
}

const ARTICLES = 500;
const VAT_RATE = 10;
const JOBS = ['Remplacement', 'Réparation', 'Nettoyage', 'Réglage', 'Dépose'];

/**
 * Adds articles of every trade and prices them until the agency has so many price lines: on the company's schedule
 * for condition reports, on that of a contractor for all units, and on those of contractors for some programmes.
 */
export function addPrices(
  rows: Rows,
  today: Date,
  { company, components, estates }: { company: number; components: Numbered[]; estates: Estates },
  total: number,
): Repairs {
  const vat = rows.first('QN_VAT', { RATE: VAT_RATE }).ID;
  const articles = Array.from({ length: ARTICLES }, (_, turn) => addArticle(rows, company, components, turn));
  const since = dayAfter(today, -400);

  function addPrice(
    schedule: number,
    article: Article,
    hourlyCost: number,
    start = since,
    end = NO_DATE,
  ): Price {
    // Both follow from the article's number, so an article takes the same time and supplies on
    // each schedule, and only the hourly cost sets its prices apart. Article 10 takes 0.75 hours
    // and 12 of supplies: at 38 an hour that is 40.5, or 44.55 with tax.
    const [hours, supplies] = [(1 + (article.id % 8)) / 4, 2 + (article.id % 60)];
    const line = rows.add('QN_PRICE_SCHEDULE_LINES', {
      ID_ARTICLE: article.id,
      ID_PRICE_SCHEDULE: schedule,
      ID_MEASUREMENT_UNIT: article.component['ID_MEASUREMENT_UNIT'] ?? null,
      ID_VAT: vat,
      START_DATE: start,
      END_DATE: end,
      EXECUTION_TIME: hours,
      HOURLY_COST: hourlyCost,
      LABOR_PACKAGE_COST: 0,
      SUPPLY_COST: supplies,
    });
    return { line, unitPrice: (hours * hourlyCost + supplies) * (1 + VAT_RATE / 100) };
  }

  const own = scheduleOfReports(rows, company);
  const general = addSchedule(rows, company);
  for (const unit of estates.units) attach(rows, general, unit);
  const repairs: Repairs = new Map();
  for (const article of articles) {
    // A past price that ends the day before the current ones start, so there is neither a gap nor
    // an overlap. Its result is dropped: the repairs name only lines that still run.
    addPrice(own, article, 36, dayAfter(today, -4000), dayAfter(today, -401));
    const prices = { T: addPrice(own, article, 38), W: addPrice(general, article, 44) };
    // Several articles may share a component: the first one made for it sets the price.
    if (!repairs.has(article.component.ID)) repairs.set(article.component.ID, prices);
  }

  const local: number[] = [];
  const missing = () => total - rows.count('QN_PRICE_SCHEDULE_LINES');
  while (missing() > 0) {
    const schedule = addSchedule(rows, company);
    local.push(schedule);
    // missing() is read once, before the inner loop starts, so the last schedule stops exactly at
    // the total: with 200 lines lacking, it prices the first 200 articles.
    for (const article of articles.slice(0, missing())) addPrice(schedule, article, 40 + local.length);
  }
  // None stays without a programme: it would count for every home.
  for (let turn = 0; turn < Math.max(local.length, estates.programmes.length); turn++) {
    attach(rows, inTurn(local, turn), inTurn(estates.programmes, turn));
  }
  return repairs;
}

function addArticle(rows: Rows, company: number, components: Numbered[], turn: number): Article {
  const component = inTurn(components, turn);
  // Grows by one each time the components have all had their turn. With 60 components, turn 310 is
  // round 5: the five jobs begin again, in gamme 2, and the code ends in -6.
  const round = Math.floor(turn / components.length);
  const id = rows.add('QN_ARTICLES', {
    ID_BUILDING_TRADE: component['ID_BUILDING_TRADE'] ?? null,
    LABEL: `${inTurn(JOBS, round)} : ${component['LABEL']}, gamme ${1 + Math.floor(round / JOBS.length)}`,
    CODE: `${component['CODE']}-${round + 1}`,
    SHORT_LABEL: component['LABEL'] ?? null,
    ID_SOCIETE: company,
    ID_MEASUREMENT_UNIT: component['ID_MEASUREMENT_UNIT'] ?? null,
  });
  rows.link('QN_ARTICLE_COMPONENTS', { ID_ARTICLE: id, ID_COMPONENT: component.ID });
  return { id, component };
}

function scheduleOfReports(rows: Rows, company: number): number {
  const { VALUE: reference = null } = rows.first('QNM_APPLICATION_PARAMS', {
    KEY: 'BORDEREAU_EDL',
    ID_SOCIETE: company,
  });
  return rows.first('QN_PRICE_SCHEDULES', { REFERENCE: reference }).ID;
}

function addSchedule(rows: Rows, company: number): number {
  const lot = rows.count('QN_PRICE_SCHEDULES') + 1;
  return rows.add('QN_PRICE_SCHEDULES', {
    ID_SOCIETE: company,
    CODE: `LOT-${lot}`,
    LABEL: `Marché d'entretien, lot ${lot}`,
    ACTIVE: 1,
  });
}

function attach(rows: Rows, schedule: number, estate: number): void {
  rows.link('QN_ESTATE_PRICE_SCHEDULES', { ID_PATRIMOINE: estate, ID_PRICE_SCHEDULE: schedule });
}
