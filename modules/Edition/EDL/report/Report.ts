import type { Coworker, Signatures } from 'edition/adapter/PrintAdapterAbstract';
import type { PrintTexts } from 'edition/service/PrintInfoService';
import type Estate from 'estate/model/entity/Estate';
import type Visit from 'visit/base/entity/Visit';
import type VisitWork from 'visit/work/entity/VisitWork';
import type { PhotoTree } from './photoTree';
import type { PrintedStatement } from './printedStatement';
import type { AllAmount } from './totals';

export type Document =
  | 'observations'
  | 'observationAnnex'
  | 'keysMeters'
  | 'tenantWorks'
  | 'tenantWorksKeys'
  | 'withdrawalOrder'
  | 'finalStatement';

/** A document that is not asked for has no field. */
export type Choices = Readonly<Partial<Record<Document, boolean>>>;

/** How the company wants its documents. */
export interface Settings {
  readonly isKeyTenantWorkManagement: boolean;
  readonly displayCommercialDiscount: boolean;
  readonly isManuscriptAmountEdition: boolean;
  readonly isFinalStatementEnabled: boolean;
  readonly displayVisitKeyComment: boolean;
  readonly showComponentLocalization: boolean;
}

/** All that the seven documents of a visit are made of. Each field is an element of the XML, under its own name. */
export interface Report extends Settings {
  /** The report's own copy, without the elements that are not printed. */
  readonly visit: Visit;
  readonly company: Estate;
  /** A "data:" address. */
  readonly logo: string | null;
  readonly withdrawalOrders: readonly VisitWork[];
  readonly tenantVisitWorks: readonly VisitWork[];
  readonly printConfig: PrintTexts | undefined;
  /** Only with the annex, which alone shows photos. */
  readonly visitPhoto: PhotoTree | null;
  readonly finalStatements: PrintedStatement;
  readonly finalStatement_totalTenantPartString: string | null;
  readonly editionDate: string;
  readonly coworker: Coworker;
  readonly signatures: Signatures | null;
  readonly displayKeyPrices: boolean;
  readonly displayManuscriptAmount: boolean;
  readonly choices: Choices;
  readonly allAmount: AllAmount;
}
