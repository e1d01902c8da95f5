import Block from 'core/widget/form/Block';
import Tab from 'core/widget/form/Tab';
import SelectInput from 'core/widget/form/input/SelectInput';
import { ownLeaseOf } from 'rental/tenancy';
import type Visit from 'visit/base/entity/Visit';
import type VisitIF from 'visit/invOfFix/entity/VisitIF';
import mayReopen from 'visit/screen/mayReopen';
import type MeetingDetailView from '../MeetingDetailView';

export interface TenantEvents {
  /** The record holds the values of the form, not yet saved. */
  'tenantInfos-modify': [record: VisitIF];
  'favorable-transfer-updated': [visit: Visit, isFavorable: boolean];
  'insurance-certificate-updated': [visit: Visit, isGiven: boolean];
  'email-validation-tap': [visit: Visit];
  'new-tenant-address-validation': [visit: Visit];
}

/** Each with what it ticks in the record. */
const STEPS = [
  ['email-validation-tap', 'emailValidated'],
  ['new-tenant-address-validation', 'newTenantAddressFinished'],
] as const;

/** What the tenant's card leads to: his form, his agreement, and the controller. */
export default class TenantPopups {
  readonly #view: MeetingDetailView;

  constructor(view: MeetingDetailView) {
    this.#view = view;
    const card = view.m_tenantDetail;
    view.connect(card, 'tenant-modify', () => this.#modify());
    view.connect(card, 'agreement-detail', () => {
      view.m_agreementSummary.showCosignerTab();
      view.m_popupAgreementDetail.show();
    });
    view.connect(card, 'favorable-transfer-updated', (isFavorable) =>
      view.emit('favorable-transfer-updated', view.visit, isFavorable),
    );
    view.connect(card, 'insurance-certificate-updated', (isGiven) =>
      view.emit('insurance-certificate-updated', view.visit, isGiven),
    );
    for (const [tap, step] of STEPS) {
      view.connect(card, tap, async () => {
        const isUndone = Boolean(view.visit.get('visitIF')?.get(step));
        if (!isUndone || (await mayReopen(view.m_confirmationPopup, view.visit))) view.emit(tap, view.visit);
      });
    }
  }

  showAgreement(visit: Visit): void {
    const agreement = visit.get('visitIF.agreement');
    if (!agreement) return;
    this.#view.m_agreementSummary.agreement = [agreement, ownLeaseOf(visit)];
    this.#view.m_popupAgreementDetail.title = `Contrat n° ${agreement.get('number') ?? ''}`;
  }

  async #modify(): Promise<void> {
    const view = this.#view;
    const record = view.visit.get('visitIF');
    if (!record) return;
    const popup = view.m_formPopupModifyTenantInfos;
    if (!popup.formWidget) this.#drawForm(record);
    const values = await popup.show(record.toArray());
    // A reason that the office no longer lists could not be shown, and so has not been taken away.
    const reasons = popup.formWidget?.find('idLeavingReason', SelectInput).options;
    const idReason = record.get('idLeavingReason');
    if (!reasons?.has(String(idReason))) values['idLeavingReason'] ??= idReason;
    // A new address is verified as it is written down; another e-mail address has yet to be.
    if (values['newTenantAddress1'] || values['newTenantCity']) values['newTenantAddressFinished'] = 1;
    if ((values['newTenantEmail'] || null) !== (record.get('newTenantEmail') || null))
      values['emailValidated'] = 0;
    view.emit('tenantInfos-modify', record.fromArray(values));
  }

  /** No sooner than it is asked for: most openings of the sheet never need its seventeen fields. */
  #drawForm(record: VisitIF): void {
    const popup = this.#view.m_formPopupModifyTenantInfos;
    popup.form = this.#view.forms.tenantInfosForm;
    if (record.get('agreement.mainSignatory.tenant.subscription')) return;
    const tabs = popup.formWidget?.find('tenantInfosTab', Tab);
    tabs?.setVisibleTab(tabs.find('Extranet', Block), false);
  }
}
