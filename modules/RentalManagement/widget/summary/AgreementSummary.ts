/*
 * Fills two tabs from an agreement: a card for each cosigner who has an identity, and the balance
 * and deposit. Assigning `agreement` writes the amounts, clears the old cards and adds the new
 * ones; `addCosigner` can also be called alone. The number of cosigners is not stored but counted
 * from the cards in the DOM, so `#count` has to run after the list changes.
 */
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type Identity from 'core/entity/Identity';
import Tab from 'core/widget/tab/Tab';
import type TabItem from 'core/widget/tab/TabItem';
import type Agreement from 'rental/model/entity/Agreement';
import type Lease from 'rental/model/entity/Lease';
import contactsCss from '../detail/design/contacts.css?inline';
import cosignerTemplate from '../detail/template/CosignerDetail.html?raw';
import css from './design/AgreementSummary.css?inline';
import template from './template/AgreementSummary.html?raw';

const TAB_ITEM_LABEL = { COSIGNER: 'Cosignataire', AGREEMENT: 'Contrat' } as const;

type Cosigner = Record<
  'firstName' | 'lastName' | 'detailArea' | 'phoneArea' | 'phone' | 'mobilePhone' | 'mailArea' | 'mail',
  HTMLElement
>;

/** An agreement in two tabs: who has signed it beside the tenant, and its money. */
export default class AgreementSummary extends AbstractWidget {
  static readonly TAB_ITEM_LABEL = TAB_ITEM_LABEL;

  override templateString = template;
  /**
   * The contacts sheet is the one that TenantContactDetail uses too, so a change in it shows in
   * both widgets.
   */
  override css = [contactsCss, css];
  override widgets = { Tab };
  m_tabbar!: Tab;
  m_cosignerContentTab!: HTMLElement;
  m_agreementContentTab!: HTMLElement;
  i_plural!: HTMLElement;
  i_cosigners!: HTMLElement;
  i_noTenantData!: HTMLElement;
  i_balanceAmount!: HTMLElement;
  i_depositAmount!: HTMLElement;
  #cosignerTab!: TabItem;
  #agreementTab!: TabItem;

  protected override init(): void {
    this.#cosignerTab = this.m_tabbar.addTabItem(TAB_ITEM_LABEL.COSIGNER, this.m_cosignerContentTab);
    this.#agreementTab = this.m_tabbar.addTabItem(TAB_ITEM_LABEL.AGREEMENT, this.m_agreementContentTab);
    this.connect(this.m_tabbar, 'onClickItem', (item) => {
      this.m_cosignerContentTab.hidden = item !== this.#cosignerTab;
      this.m_agreementContentTab.hidden = item !== this.#agreementTab;
    });
    // Needs the tab items stored above, so it comes after both have been added.
    this.showCosignerTab();
  }

  get nbCosigner(): number {
    return this.i_cosigners.childElementCount;
  }

  /** With the lease of the visited home, where it has one. */
  set agreement([agreement, lease]: readonly [Agreement, (Lease | null)?]) {
    this.i_balanceAmount.textContent = plainAmount(agreement.get('solde'));
    this.depositAmount = lease;
    // Without this a second assignment would add its cards below those of the first agreement.
    this.i_cosigners.replaceChildren();
    for (const cosigner of agreement.get('cosigners') ?? []) {
      const identity = cosigner.get('tenant');
      if (identity) this.addCosigner(identity);
    }
    // Not made superfluous by the count in `addCosigner`: with no cosigners the loop adds nothing,
    // and the "no data" element still has to appear.
    this.#count();
  }

  /**
   * Takes the lease and not an amount. Without a lease the text is empty, which differs from the
   * "NC" of a lease whose deposit is no number.
   */
  set depositAmount(lease: Lease | null | undefined) {
    this.i_depositAmount.textContent = lease ? plainAmount(lease.get('depositAmount')) : '';
  }

  addCosigner(identity: Identity): void {
    const { node, attachPoint: card } = this.clonePrototype<Cosigner>(cosignerTemplate);
    const [home, mobile] = [identity.get('telephoneDomicile'), identity.get('telephoneMobile')];
    const mail = identity.get('email');
    card.firstName.textContent = identity.get('prenom');
    card.lastName.textContent = identity.get('nom');
    // The separator belongs to the home number and is added only when a mobile number follows it;
    // either number alone stands without a dash.
    card.phone.textContent = home && mobile ? `${home} - ` : home;
    card.mobilePhone.textContent = mobile;
    card.mail.textContent = mail;
    card.phoneArea.hidden = !home && !mobile;
    card.mailArea.hidden = !mail;
    card.detailArea.hidden = !home && !mobile && !mail;
    this.i_cosigners.append(node);
    this.#count();
  }

  showCosignerTab(): void {
    this.m_tabbar.selectTabItem(this.#cosignerTab);
  }

  showAgreementTab(): void {
    this.m_tabbar.selectTabItem(this.#agreementTab);
  }

  #count(): void {
    // None shows the "no data" element, one shows neither, and two or more show the plural.
    this.i_plural.hidden = this.nbCosigner < 2;
    this.i_noTenantData.hidden = this.nbCosigner > 0;
  }
}

/** What the office has sent in the place of a number is "non communiqué". */
function plainAmount(euros: number | null): string {
  // 125.5 gives "125.5" and null gives "0", as `Number(null)` is 0; a text such as "non
  // communiqué" gives NaN, hence "NC".
  return Number.isNaN(Number(euros)) ? 'NC' : String(Number(euros));
}
