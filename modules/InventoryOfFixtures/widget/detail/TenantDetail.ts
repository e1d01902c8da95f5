/*
 * Adapts the general tenant panel to someone who leaves, and feeds it from an inspection record.
 * Setting the record fills the panel at once and again at each of its updates, always in the same
 * order: entry date, identity, then the new address and contact details. The civility is set
 * separately and has its own place before the name.
 */
import { markup, setContent, type Content } from 'platform/toolkit/markup';
import type { Handle } from 'platform/toolkit/Handle';
import { tenantOf } from 'rental/tenancy';
import TenantPanel from 'rental/widget/detail/TenantDetail';
import type VisitIF from 'visit/invOfFix/entity/VisitIF';

type Text = string | null | undefined;

const CIVILITY = { MISTER: 'M.', MADAM: markup`M<sup>me</sup>` } as const;

/** The tenant's panel for someone who leaves: it needs the record alone, and tells where the tenant goes. */
export default class TenantDetail extends TenantPanel {
  static readonly CIVILITY = CIVILITY;
  readonly #civility = document.createElement('span');
  #record: Handle | undefined;

  protected override _initDefault(): void {
    this.i_title.prepend(this.#civility, ' ');
    this.agreement = null;
  }

  set visitIF(record: VisitIF) {
    // Without this, an update of the former record would write its tenant over the one now shown.
    this.#record?.remove();
    this.#record = this.connect(record, 'update', () => this.#show(record));
    this.#show(record);
  }

  /** Where the tenant goes, and why. */
  set newTenantInfo(record: VisitIF) {
    this.address1 = record.get('newTenantAddress1');
    this.address2 = record.get('newTenantAddress2');
    this.zipCode = record.get('newTenantZipCode');
    this.city = record.get('newTenantCity');
    this.mail = record.get('newTenantEmail');
    this.homePhone = record.get('newTenantPhone');
    // Emptied so that no number brought in with the identity stays beside the new contact details.
    this.mobilePhone = null;
    this.leavingReason = record.get('leavingReason.label');
  }

  /** One of `CIVILITY`; anything else shows none. */
  set civility(civility: Content) {
    // A value outside the list becomes an empty text, which also removes the civility shown
    // before.
    setContent(this.#civility, Object.values<Content>(CIVILITY).includes(civility) ? civility : '');
  }

  set homePhone(number: Text) {
    this.m_tenantContactDetail.phone = number;
  }

  set mobilePhone(number: Text) {
    this.m_tenantContactDetail.mobilePhone = number;
  }

  set mail(address: Text) {
    this.m_tenantContactDetail.email = address;
  }

  #show(record: VisitIF): void {
    this.ingoingDate = record.get('agreement.mainSignatory.ingoingDate');
    // Has to come before `newTenantInfo`, whose values replace any address or contact details that
    // the identity brings.
    this.apply(tenantOf(record));
    this.newTenantInfo = record;
  }
}
