/*
 * Loads price lines in two ways, by id and by schedule, and keeps one object for each line
 * whichever way comes first. Both ways pass through the same row store, which links new lines to
 * schedule, article, VAT rate and unit. The lines of a schedule are cached as a tariff, with an
 * index by article for quick picking. Schedules have to be loaded before lines are linked, as
 * linking only looks them up.
 */
import Cache from 'orvane/base/Cache';
import { among } from 'orvane/db/condition';
import Index, { type Id } from 'orvane/db/Index';
import type Article from 'work/model/entity/Article';
import type PriceSchedule from 'work/model/entity/PriceSchedule';
import type PriceScheduleLine from 'work/model/entity/PriceScheduleLine';
import type Catalogue from './Catalogue';
import KnownRows from './KnownRows';
import type { Needs } from './needs';
import WholeTable from './WholeTable';

/** The lines of one schedule, in the table's order. */
export interface Tariff {
  readonly lines: readonly PriceScheduleLine[];
  readonly byArticle: Index<PriceScheduleLine>;
}

/** Price lines come by the thousand: a visit reads those of its works, a picker those of the schedules that apply. */
export default class Prices {
  /**
   * Schedules start with empty lists; their lines are filled in when their tariff is read.
   */
  readonly schedules = new WholeTable(async () =>
    (await this.#services['priceSchedule-store'].listAll()).map((schedule) =>
      schedule.fromArray({ priceScheduleLines: [], estates: [] }),
    ),
  );
  readonly lines = new KnownRows<PriceScheduleLine>(
    (ids) => this.#readLines(ids),
    (lines) => this.#linkLines(lines),
  );
  readonly #articles = new KnownRows<Article>(
    (ids) => this.#services['article-store'].list({ id: among(ids) }),
    (articles) => this.#linkArticles(articles),
  );
  readonly #tariffs = new Cache((idPriceSchedule: number) => this.#readTariff(idPriceSchedule));
  readonly #services: Needs;
  readonly #catalogue: Catalogue;

  constructor(services: Needs, catalogue: Catalogue) {
    this.#services = services;
    this.#catalogue = catalogue;
  }

  async tariffOf(schedule: PriceSchedule | null | undefined): Promise<Tariff> {
    // Without a schedule, or where the cache has nothing for its id, the caller gets an empty
    // tariff and need not check for null.
    return (await this.#tariffs.get(schedule?.get('id'))) ?? tariff([]);
  }

  async linesOf(schedule: PriceSchedule | null | undefined, article: Article): Promise<PriceScheduleLine[]> {
    return [...(await this.tariffOf(schedule)).byArticle.all(article.get('id'))];
  }

  async #readTariff(idPriceSchedule: number): Promise<Tariff> {
    // This comes before keep for a second reason: #linkLines takes schedules as loaded and does
    // not load them itself.
    const schedule = await this.schedules.find(idPriceSchedule);
    if (!schedule) return tariff([]);
    const lines = await this.lines.keep(
      await this.#services['priceScheduleLine-store'].list({ idPriceSchedule }),
    );
    // The schedule gets a copy, so that a change to its list leaves the cached tariff as it is.
    schedule.set('priceScheduleLines', [...lines]);
    return tariff(lines);
  }

  /** A line whose schedule is gone prices nothing any more. */
  async #readLines(ids: readonly Id[]): Promise<PriceScheduleLine[]> {
    const [lines] = await Promise.all([
      this.#services['priceScheduleLine-store'].list({ id: among(ids) }),
      this.schedules.load(),
    ]);
    // Lines dropped here never become known, so a later load that names them asks for them again.
    return lines.filter((line) => this.schedules.get(line.get('idPriceSchedule')));
  }

  async #linkLines(lines: readonly PriceScheduleLine[]): Promise<void> {
    const { vatRates, units } = this.#catalogue;
    // Articles are linked to their trade and components within this load, so a line never gets an
    // article that is still bare.
    await Promise.all([
      this.#articles.load(lines.map((line) => line.get('idArticle'))),
      vatRates.load(),
      units.load(),
    ]);
    for (const line of lines) {
      line
        .attach('priceSchedule', this.schedules.get(line.get('idPriceSchedule')))
        .attach('article', this.#articles.get(line.get('idArticle')))
        .attach('vat', vatRates.get(line.get('idVat')))
        .attach('measurementUnit', units.get(line.get('idMeasurementUnit')));
    }
  }

  async #linkArticles(articles: readonly Article[]): Promise<void> {
    const { trades, components } = this.#catalogue;
    const [uses] = await Promise.all([
      this.#services['articleComponent-store'].list({
        idArticle: among(articles.map((article) => article.get('id'))),
      }),
      trades.load(),
      components.load(),
    ]);
    const usesOf = new Index(uses, 'idArticle');
    for (const article of articles) {
      article.attach('buildingTrade', trades.get(article.get('idBuildingTrade')));
      // Uses of an unknown component drop out: with uses of 4 and 5 and only 4 in the catalogue,
      // the article gets 4 alone.
      article.set(
        'components',
        usesOf.all(article.get('id')).flatMap((use) => components.get(use.get('idComponent')) ?? []),
      );
    }
  }
}

function tariff(lines: readonly PriceScheduleLine[]): Tariff {
  // An article can have several lines in one schedule, and the index keeps them together under its
  // id.
  return { lines, byArticle: new Index(lines, 'idArticle') };
}
