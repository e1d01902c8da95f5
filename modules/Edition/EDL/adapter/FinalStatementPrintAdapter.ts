/*
 * Builds the final statement of a visit from a plain copy of the visit, not from the visit itself.
 * The inherited `generate` calls `readVisit`, `nameOf` and `describe` in that order. `describe`
 * works out the lines and totals from the live visit, then `copyOf` follows the `SHOWN` tree to
 * copy the records that the document needs, and the lines and the lease are put into that copy. A
 * link that the stylesheet comes to need must therefore be added to the copy first.
 */
import AbstractEntity from 'orvane/db/AbstractEntity';
import type { Id } from 'orvane/db/Index';
import { required } from 'orvane/db/MissingRowError';
import List from 'observer/List';
import type { BuildResult } from 'edition/adapter/PrintAdapterAbstract';
import { checkFigures, statementFigures } from 'edition/EDL/report/figures';
import { printedStatement, type PrintedStatement } from 'edition/EDL/report/printedStatement';
import type { Report } from 'edition/EDL/report/Report';
import { inWords } from 'edition/EDL/report/totals';
import assembleSingle from 'edition/EDL/xsl/assembleSingle';
import { ownLeaseOf, tenantOf } from 'rental/tenancy';
import { statementOf } from 'statement/balance';
import INFO from 'visit/base/const/INFO';
import type Visit from 'visit/base/entity/Visit';
import figures from '../css/figures.css?raw';
import css from '../css/final_statement.css?raw';
import xsl from '../xsl/final_statement.xsl?raw';
import SinglePrintAdapter from './SinglePrintAdapter';

type Lists = Pick<
  PrintedStatement,
  'visitFinalStatements' | 'visitMeterStatements' | 'visitTenantStatements'
>;

interface Statement
  extends
    Omit<PrintedStatement, keyof Lists>,
    Pick<Report, 'logo' | 'isFinalStatementEnabled' | 'editionDate' | 'coworker'> {
  readonly visit: { readonly visitIF: Lists & { readonly agreement: object | null | undefined } };
  readonly totalTenantPartString: string | null;
}

/**
 * A tree of link names. An empty object ends a branch: the record there gives its own attributes,
 * and no link is followed from it.
 */
interface Links {
  readonly [link: string]: Links;
}

const PERSON: Links = { tenant: { civility: {} } };
/** All that the document shows: the screens' own visit leads to everything that the device knows. */
const SHOWN: Links = {
  visitIF: { agreement: { mainSignatory: PERSON, cosigners: PERSON } },
  visitEstate: {
    estate: {
      companyEstate: { address: {} },
      detail: { houseType: {} },
      floorEstate: {},
      addressEstate: { address: {} },
    },
  },
};

/** Shows the statement as it was last generated, and generates none. */
export default class FinalStatementPrintAdapter extends SinglePrintAdapter<
  Statement,
  'visit/visit-info-service' | 'core/PriceNumberToLetterConvert' | 'statement/final-statement-service'
> {
  protected override readonly key = 'final_statement';
  protected override readonly xsl = assembleSingle('final_statement', xsl, figures, css);
  /**
   * The inherited `readVisit` takes these flags, but the one below loads the visit without them.
   */
  protected override readonly parts = INFO.NONE;

  /** Afresh each time. */
  override generate(): Promise<BuildResult<Statement>> {
    // `fromCache` is not passed on, so even a print that follows a preview reads the visit again
    // instead of taking what was kept.
    return super.generate();
  }

  override checkPrintable(report: Statement): void {
    // `describe` puts the lists of lines under `visit.visitIF`, while `statementFigures` is given
    // them beside the totals, so they are lifted to the top first.
    checkFigures(statementFigures({ ...report, ...report.visit.visitIF }));
  }

  /** Of the screens' graph. A device without the statement's tables has no lines. */
  protected override async readVisit(idVisit: Id): Promise<Visit> {
    const graph = this.services['visit/visit-info-service'];
    const visit = required(await graph.retrieveVisit(idVisit), 'Visite');
    const { hasTables } = this.services['statement/final-statement-service'];
    return hasTables ? graph.getVisitFinalStatement(visit) : visit;
  }

  protected override nameOf(visit: Visit): string {
    const record = visit.get('visitIF');
    const { firstName, lastName } = tenantOf(record);
    const names = [lastName, firstName];
    // One known name is enough to use both parts, the missing one being left empty; with neither,
    // the estate's label stands in. The reference loses its bars, so `GES|VI|2` begins the name as
    // `GESVI2`.
    const owner = names.some(Boolean) ? names : [visit.get('visitEstate.estate.libelle')];
    return [record?.get('reference')?.replaceAll('|', ''), ...owner].map((part) => part ?? '').join('_');
  }

  protected override async describe(visit: Visit): Promise<Statement> {
    const parameters = this.services['visit/if/parameter-manager'];
    const company = required(visit.get('visitEstate.estate.companyEstate'), 'Société');
    const isKeyTenantWorkManagement = await parameters.isKeyTenantWorkManagement(visit);
    const { visitFinalStatements, visitMeterStatements, visitTenantStatements, ...totals } = printedStatement(
      statementOf(visit, isKeyTenantWorkManagement),
    );
    // A link that leads to no record is copied as null. Spreading null adds nothing, so `visitIF`
    // below is still an object with the three lists, while a missing agreement stays missing
    // instead of becoming an object with only a lease.
    const shown = copyOf(visit, SHOWN) as { visitIF: { agreement: object | null } | null };
    const agreement = shown.visitIF?.agreement;
    return {
      visit: {
        ...shown,
        visitIF: {
          ...shown.visitIF,
          agreement: agreement && { ...agreement, lease: copyOf(ownLeaseOf(visit), {}) },
          visitFinalStatements,
          visitMeterStatements,
          visitTenantStatements,
        },
      },
      logo: await this.reader.readLogo(company),
      isFinalStatementEnabled: await parameters.isFinalStatementEnabled(visit),
      ...totals,
      totalTenantPartString: inWords(
        Math.abs(totals.total),
        this.services['core/PriceNumberToLetterConvert'],
      ),
      editionDate: this.getEditionDate(),
      coworker: this.getCoworker(),
    };
  }
}

/** The attributes of a record, and those of the records to which the links lead. */
function copyOf(record: unknown, links: Links): unknown {
  // Lists such as the cosigners keep their order, and the same links apply to each item.
  if (Array.isArray(record) || record instanceof List)
    return Array.from(record, (each) => copyOf(each, links));
  if (!(record instanceof AbstractEntity)) return null;
  const linked = Object.entries(links).map(([name, below]) => [name, copyOf(record.get(name), below)]);
  // The linked copies are spread last, so they win over an attribute of the same name.
  return { ...record.toArray(), ...Object.fromEntries(linked) };
}
