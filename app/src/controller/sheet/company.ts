import type Visit from 'visit/base/entity/Visit';
import type AbstractVisitController from 'visit/screen/AbstractVisitController';
import type { ReportSchedule } from 'work/reportSchedule';

/** How the company of a visit wants its sheet to behave. */
export interface Company {
  /** What must be validated before the visit is: every section and element, the new address, the e-mail address. */
  readonly demands: Readonly<Record<'everything' | 'address' | 'email', boolean>>;
  readonly drawsUpStatement: boolean;
  readonly printsAllInOne: boolean;
  readonly schedule: ReportSchedule;
  readonly tenantWorkMode: string;
}

export async function readCompany(screen: AbstractVisitController, visit: Visit): Promise<Company> {
  const parameters = await screen.get('visit/if/parameter-manager');
  const [everything, address, email, drawsUpStatement, printsAllInOne, tenantWorkMode, schedule] =
    await Promise.all([
      parameters.isValidationMandatory(visit),
      parameters.isNewTenantAddressMandatory(visit),
      parameters.isEmailMandatory(visit),
      parameters.isTemporaryExitReceipt(visit),
      parameters.isConcatenedPrint(visit),
      parameters.getTenantWorkMode(visit),
      screen.readPriceSchedule(visit),
    ]);
  return {
    demands: { everything, address, email },
    drawsUpStatement,
    printsAllInOne,
    schedule,
    tenantWorkMode,
  };
}
