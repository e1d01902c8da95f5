/*
 * Reads a home's past works from their store, links article and room to each, and sorts them by
 * place. Linking has to come before sorting, since the order of a room is read through the link.
 * The two row caches live as long as the service, so successive calls share them.
 */
import type AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import { among } from 'orvane/db/condition';
import RowCache from 'orvane/db/RowCache';
import type Room from 'estate/model/entity/Room';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import type VisitHistorizedWork from 'visit/work/entity/VisitHistorizedWork';
import type Article from 'work/model/entity/Article';

/** Lists the works orders that were carried out on a home in past years. */
export default class VisitHistorizedWorkService {
  readonly #articles: RowCache<Article>;
  readonly #rooms: RowCache<Room>;
  readonly #works: AbstractSqlStore<VisitHistorizedWork>;

  constructor(
    articles: AbstractSqlStore<Article>,
    rooms: AbstractSqlStore<Room>,
    works: AbstractSqlStore<VisitHistorizedWork>,
  ) {
    this.#articles = new RowCache(articles);
    this.#rooms = new RowCache(rooms);
    this.#works = works;
  }

  /** Place by place in the order of the rooms, and the latest first in each. */
  async getHistorizedWorkList(home: VisitEstate): Promise<VisitHistorizedWork[]> {
    const works = await this.#works.list({ idVisitEstate: among([home.get('id')]) });
    await this.#link(works);
    // A place ranks by its first work in room order. If Cuisine has rooms of order 1 and 3 and
    // Séjour one of order 2, all of Cuisine still comes before Séjour. `toSorted` works on a copy,
    // and each location is in `places`, so `indexOf` finds it.
    const places = [...new Set(works.toSorted(byRoom).map(({ location }) => location))];
    return works.sort((a, b) => places.indexOf(a.location) - places.indexOf(b.location) || latestFirst(a, b));
  }

  /** Links the article and the room. */
  async getHistorizedWorkInfos(work: VisitHistorizedWork): Promise<VisitHistorizedWork> {
    await this.#link([work]);
    return work;
  }

  /**
   * Asks for all articles and all rooms at once, rather than work by work.
   */
  async #link(works: readonly VisitHistorizedWork[]): Promise<void> {
    const [articles, rooms] = await Promise.all([
      this.#articles.find(works.map((work) => work.get('idArticle'))),
      this.#rooms.find(works.map((work) => work.get('idRoom'))),
    ]);
    for (const work of works) {
      work
        .attach('article', articles.get(work.get('idArticle')))
        .attach('room', rooms.get(work.get('idRoom')));
    }
  }
}

/**
 * Rooms of equal order go by the name of the place, in French alphabetical order, so accents do
 * not push a name to the end.
 */
function byRoom(a: VisitHistorizedWork, b: VisitHistorizedWork): number {
  return (
    Number(a.get('room.order')) - Number(b.get('room.order')) || a.location.localeCompare(b.location, 'fr')
  );
}

/** Those without a date come last. */
function latestFirst(a: VisitHistorizedWork, b: VisitHistorizedWork): number {
  // The operands are swapped to put later dates first, which also sends the empty string of a
  // missing date to the end. On equal dates the lower id leads.
  return (
    (b.get('issueDate') ?? '').localeCompare(a.get('issueDate') ?? '') ||
    Number(a.get('id')) - Number(b.get('id'))
  );
}
