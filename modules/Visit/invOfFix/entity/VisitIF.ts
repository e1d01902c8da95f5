import { entity, flag, idOf, link, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';
import type List from 'observer/List';
import VisitType from 'invOfFix/const/VisitType';
import type LeavingReason from 'invOfFix/model/entity/LeavingReason';
import type Agreement from 'rental/model/entity/Agreement';
import type VisitFinalStatement from 'statement/db/entity/VisitFinalStatement';
import type VisitMeterStatement from 'statement/db/entity/VisitMeterStatement';
import type VisitTenantStatement from 'statement/db/entity/VisitTenantStatement';
import type Visit from 'visit/base/entity/Visit';
import type VisitFichier from 'visit/base/entity/VisitFichier';

/** The record of a condition report, under the visit's own id: its type, its steps, and how to reach the tenant. */
export default class VisitIF extends entity(
  {
    emailValidated: number,
    id: number,
    /** A code of `VisitType`. */
    type: text,
    idContrat: idOf('agreement'),
    idLeavingReason: idOf('leavingReason'),
    keysFinished: flag,
    metersFinished: flag,
    worksFinished: flag,
    newTenantSmsAllowed: number,
    newTenantEmailAllowed: number,
    newTenantAddressFinished: number,
    newTenantAddress1: text,
    newTenantAddress2: text,
    newTenantZipCode: text,
    newTenantCity: text,
    newTenantEmail: text,
    newTenantPhone: text,
    newTenantPhoneMobile: text,
    newTenantPhoneWork: text,
    newTenantAddressNumber: text,
    newTenantHouseLocation: text,
    locality: text,
    /** Who takes the tenant in. */
    host: text,
    /** The content of the visit before has been carried over. */
    transferFinished: flag,
    /** The tenant's name, for a visit whose agreement gives none. */
    firstName: text,
    lastName: text,
    /** Insurance claims: on the home, and those that the tenant is liable for. */
    estateSinisterQuantity: number,
    tenantSinisterQuantity: number,
    /** The inspector's opinion on a move to another home. */
    favorableTransfer: number,
    /** In euros, off the tenant's repairs. */
    commercialDiscount: number,
    tenantRepresentativeLastName: text,
    tenantRepresentativeFirstName: text,
    insuranceCertificate: number,
    reference: text,
    agreement: link<Agreement>(),
    leavingReason: link<LeavingReason>(),
    visit: link<Visit>(),
    visitFichiers: link<List<VisitFichier>>(),
    visitFinalStatements: link<List<VisitFinalStatement>>(),
    visitMeterStatements: link<List<VisitMeterStatement>>(),
    visitTenantStatements: link<List<VisitTenantStatement>>(),
    emailIsReadonly: link<boolean>(),
    /** What the tenant of a closed visit has agreed to pay for missing keys. Only a report's own copy knows it. */
    agreedForKeys: link<number>(),
  },
  ObservableEntity,
) {
  /** The tenant receives keys, and returns none. */
  get isIngoing(): boolean {
    const type = this.get('type');
    return type === VisitType.INGOING || type === VisitType.PRE_INGOING;
  }

  /** Who signs in the tenant's place, on screen and on paper. One name is enough. */
  get representative(): string {
    const names = [this.get('tenantRepresentativeFirstName'), this.get('tenantRepresentativeLastName')];
    return names.filter(Boolean).join(' ');
  }

  get isMutationInquiry(): boolean {
    return this.get('type') === VisitType.MUTATION_INQUIRY;
  }
}
