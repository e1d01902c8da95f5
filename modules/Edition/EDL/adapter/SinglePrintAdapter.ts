import { registerCache } from 'orvane/base/caches';
import { isRecord } from 'orvane/Config';
import type { Id } from 'orvane/db/Index';
import type { ServiceName, Services } from 'orvane/manager/ServiceManager';
import PrintAdapterAbstract, { type BuildResult } from 'edition/adapter/PrintAdapterAbstract';
import { buildResult } from 'edition/EDL/report/buildResult';
import type { Report } from 'edition/EDL/report/Report';
import VisitReader, { type ReaderNeeds } from 'edition/EDL/report/VisitReader';
import type Visit from 'visit/base/entity/Visit';

/** What every document begins with. */
export type Head = Pick<Report, 'company' | 'visit' | 'editionDate' | 'coworker' | 'signatures' | 'logo'>;

type Needed = keyof ReaderNeeds | 'edition-config' | 'auth-session' | 'visit/if/parameter-manager';

interface Request<Data> {
  readonly idVisit?: Id;
  built?: readonly [name: string, data: Data];
}

/** Builds one document of a visit for a stylesheet of its own. The print screen does without: it has `AllPrintAdapter`. */
export default abstract class SinglePrintAdapter<
  Data extends object,
  More extends ServiceName = never,
> extends PrintAdapterAbstract<Data> {
  /** Among the file names of the configuration. */
  protected abstract readonly key: string;
  /** The stylesheet's text. */
  protected abstract readonly xsl: string;
  /** What it shows of a visit: flags of `INFO`. */
  protected abstract readonly parts: number;
  /** Keeps to what it has built until the next `setParams`, also for a preview. */
  protected readonly isBuiltOnce: boolean = false;
  protected readonly services: Pick<Services, More | 'visit/if/parameter-manager'>;
  protected readonly reader: VisitReader;
  readonly #config: Services['edition-config'];
  #request: Request<Data> = {};

  constructor(services: Pick<Services, More | Needed>) {
    super(services['auth-session']);
    this.services = services;
    this.reader = new VisitReader(services);
    this.#config = services['edition-config'];
    registerCache(this, (adapter) => adapter.setParams(adapter.#request));
  }

  /** What was built before is forgotten: it may be another visit's, or older than the last change. */
  setParams(params: { readonly idVisit?: Id } | null | undefined): void {
    this.#request = { idVisit: isRecord(params) ? params.idVisit : null };
  }

  /** A print takes what its preview has shown, with the signatures of now. */
  override async generate(fromCache = false): Promise<BuildResult<Data>> {
    const [request, signatures] = [this.#request, this._signatures];
    const kept = fromCache || this.isBuiltOnce ? request.built : undefined;
    const built = kept ?? (await this.#build(request.idVisit));
    if (!fromCache || this.isBuiltOnce) request.built = built;
    const [name, data] = built;
    const filename = `${name}_${this.#config.get<string>(`filename/${this.key}`) ?? `${this.key}.pdf`}`;
    return buildResult(filename, this.xsl, 'signatures' in data ? { ...data, signatures } : data);
  }

  protected abstract describe(visit: Visit): Promise<Data>;

  protected readVisit(idVisit: Id): Promise<Visit> {
    return this.reader.readVisit(idVisit, this.parts);
  }

  /** How the file's name begins. */
  protected nameOf(visit: Visit): string {
    return visit.get('label') ?? '';
  }

  protected async head<Works extends object>(visit: Visit, works?: Works): Promise<Head & Works> {
    const company = await this.reader.readCompany(visit);
    return {
      company,
      visit,
      ...(works as Works),
      editionDate: this.getEditionDate(),
      coworker: this.getCoworker(),
      signatures: null,
      logo: await this.reader.readLogo(company),
    };
  }

  async #build(idVisit: Id): Promise<readonly [name: string, data: Data]> {
    const visit = await this.readVisit(idVisit);
    return [this.nameOf(visit), await this.describe(visit)];
  }
}
