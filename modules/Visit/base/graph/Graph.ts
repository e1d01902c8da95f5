import SharedLoad from 'orvane/base/SharedLoad';
import Time from 'orvane/benchmark/Time';
import type { Id } from 'orvane/db/Index';
import type Visit from 'visit/base/entity/Visit';
import Catalogue from './Catalogue';
import Content from './Content';
import Elements from './Elements';
import Eligibility from './Eligibility';
import Estates from './Estates';
import Hydration from './Hydration';
import Listing from './Listing';
import Meters from './Meters';
import type { Needs } from './needs';
import Prices from './Prices';
import Upkeep from './Upkeep';

/**
 * All that is in memory between two clears, for one inspector. A clear replaces it as a whole: a load under way ends
 * in the graph in which it has begun.
 */
export default class Graph {
  readonly services: Needs;
  readonly catalogue: Catalogue;
  readonly listing: Listing;
  readonly prices: Prices;
  readonly eligibility: Eligibility;
  readonly elements: Elements;
  readonly hydrate = new Hydration(this);
  readonly content = new Content(this);
  readonly upkeep = new Upkeep(this);
  meters: Meters;
  /** Whose visits have been asked for. */
  idCoworker: Id;
  readonly #estates: Estates;
  readonly #visits = new SharedLoad(() => this.#list());

  constructor(services: Needs) {
    this.services = services;
    this.catalogue = new Catalogue(services);
    this.#estates = new Estates(services, this.catalogue);
    this.listing = new Listing(services, this.catalogue, this.#estates);
    this.meters = new Meters(services, this.#estates);
    this.prices = new Prices(services, this.catalogue);
    this.eligibility = new Eligibility(services, this.#estates, this.prices);
    this.elements = new Elements(this.listing);
  }

  /** The graph that has listed a visit. */
  static of(visit: Visit): Graph | undefined {
    return origins.get(visit);
  }

  listVisits(idCoworker: Id): Promise<readonly Visit[]> {
    this.idCoworker = idCoworker;
    return this.#visits.get();
  }

  forgetMeters(): void {
    this.meters = new Meters(this.services, this.#estates);
    this.content.forgetKeysAndMeters();
  }

  /** A screen that is left saves, and clears the graph: the next one must read what it has saved. */
  async #list(): Promise<readonly Visit[]> {
    const time = new Time('VisitInfoService.listCoworkerVisit', true);
    const visits = await this.services['visit/write-queue'].run(() => this.listing.read(this.idCoworker));
    await this.content.keysOfAll(visits);
    for (const visit of visits) origins.set(visit, this);
    time.message('visits loaded');
    return Object.freeze(visits);
  }
}

const origins = new WeakMap<Visit, Graph>();
