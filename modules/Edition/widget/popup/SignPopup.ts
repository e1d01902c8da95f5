import AbstractWidget from 'orvane/mvc/AbstractWidget';
import Button from 'core/widget/Button';
import Popup from 'core/widget/popup/Popup';
import UnsavedEntry from 'core/widget/popup/UnsavedEntry';
import SignBox from 'edition/widget/signature/SignBox';
import css from './design/SignPopup.css?inline';
import template from './template/SignPopup.html?raw';

/** PNG pictures, as data URLs. */
export interface Drawings {
  readonly coworker: string;
  readonly tenant: string;
}

/** Where the tenant and the inspector sign. */
export default class SignPopup extends AbstractWidget {
  override templateString = template;
  override css = css;
  override widgets = { Popup, SignBox };
  m_popup!: Popup<'validation' | 'clear'>;
  m_tenantSignBox!: SignBox;
  m_coworkerSignBox!: SignBox;
  #entry!: UnsavedEntry;

  protected override init(): void {
    this.m_popup.title = 'Signature';
    this.m_popup.addActionButtonRight({ label: 'Valider', signal: 'validation' });
    this.m_popup.addActionButtonLeft({ label: 'Vider', color: Button.COLOR.GREY, signal: 'clear' });
    this.connect(this.m_popup, 'clear', () => this.#clear());
    // A stroke from the edge of a phone is its gesture for the way back.
    this.#entry = new UnsavedEntry(this.m_popup);
    this.m_popup.holdsBack = () => this.#entry.holdsBack();
  }

  /** Who signs in the tenant's place, if anybody: both sides may call themselves « le représentant ». */
  set representative(name: string) {
    this.m_tenantSignBox.label = name ? `Le locataire, représenté par ${name}` : 'Le locataire';
  }

  /**
   * Starts from empty boxes, unless they are to keep what was last signed; fails with a `ClosedError` when the popup is
   * closed without "Valider".
   */
  async show(keepsDrawings = false): Promise<Drawings> {
    if (!keepsDrawings) this.#clear();
    await this.m_popup.show().validation;
    this.m_popup.hide();
    return {
      coworker: this.m_coworkerSignBox.getSignatureData(),
      tenant: this.m_tenantSignBox.getSignatureData(),
    };
  }

  #clear(): void {
    this.m_tenantSignBox.clear();
    this.m_coworkerSignBox.clear();
    this.#entry.forget();
  }
}
