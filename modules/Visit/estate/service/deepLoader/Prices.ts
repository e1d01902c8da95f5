import type { Services } from 'orvane/manager/ServiceManager';
import INFO from 'visit/base/const/INFO';
import type VisitWork from 'visit/work/entity/VisitWork';
import type PriceScheduleLine from 'work/model/entity/PriceScheduleLine';

export type PriceNeeds = Pick<
  Services,
  'priceScheduleLine-store' | 'priceSchedule-store' | 'article-store' | 'vat-store'
>;

/** Prices are never kept: each load reads those of the day. */
export default class Prices {
  readonly #stores: PriceNeeds;

  constructor(stores: PriceNeeds) {
    this.#stores = stores;
  }

  async linkLines(works: readonly VisitWork[]): Promise<void> {
    const idOfLine = (work: VisitWork) => work.get('idPriceScheduleLine');
    const lines = await this.#stores['priceScheduleLine-store'].find(works.map(idOfLine));
    await this.completeLines(lines.values(), INFO.NONE);
    for (const work of works) work.attach('priceScheduleLine', lines.get(idOfLine(work)));
  }

  async completeLines(lines: readonly PriceScheduleLine[], flags: number): Promise<void> {
    const [rates, schedules, articles] = await Promise.all([
      this.#stores['vat-store'].find(lines.map((line) => line.get('idVat'))),
      this.#stores['priceSchedule-store'].find(lines.map((line) => line.get('idPriceSchedule'))),
      this.#stores['article-store'].find(
        flags & INFO.ARTICLE ? lines.map((line) => line.get('idArticle')) : [],
      ),
    ]);
    for (const line of lines) {
      const article = articles.get(line.get('idArticle'));
      line.attach('vat', rates.get(line.get('idVat')));
      line.attach('priceSchedule', schedules.get(line.get('idPriceSchedule')));
      if (article) line.set('article', article);
    }
  }
}
