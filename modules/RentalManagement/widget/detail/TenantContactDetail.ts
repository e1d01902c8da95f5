/*
 * Shows a tenant's phone numbers and e-mail address, and hides the parts that have nothing to
 * show. Assigning `visitIF` subscribes to the record and copies its fields through the setters,
 * which a caller may also use directly. The phone and e-mail setters go through `#write`, which
 * fills an element before `#arrange` works out from the text in the DOM what is to be seen. No
 * copy of the values is kept, so the text must be in place before the arranging.
 */
import type { Handle } from 'platform/toolkit/Handle';
import { markup, setContent, type Content } from 'platform/toolkit/markup';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type VisitIF from 'visit/invOfFix/entity/VisitIF';
import css from './design/contacts.css?inline';
import template from './template/TenantContactDetail.html?raw';

interface TenantContactDetailEvents {
  'email-validation-tap': [];
}

type Text = string | null | undefined;

/** How to reach the tenant, as the inventory record has it; it follows the record's saves. */
export default class TenantContactDetail extends AbstractWidget<TenantContactDetailEvents> {
  override templateString = template;
  override css = css;
  i_homePhoneBlock!: HTMLElement;
  i_phone!: HTMLElement;
  i_mobilePhoneBlock!: HTMLElement;
  i_mobilePhone!: HTMLElement;
  i_workPhoneBlock!: HTMLElement;
  i_workPhone!: HTMLElement;
  i_mailBlock!: HTMLElement;
  i_mail!: HTMLElement;
  i_noMail!: HTMLElement;
  i_emailValidationBox!: HTMLElement;
  i_emailValidatedIcon!: HTMLElement;
  i_noTenantContactInfo!: HTMLElement;
  #following: Handle | undefined;
  #emptyMessageActive = false;

  protected override init(): void {
    this.connect(this.i_emailValidationBox, 'click', (event) => {
      // Keeps the tap from reaching click handlers on the elements around the box.
      event.stopPropagation();
      this.emit('email-validation-tap');
    });
    this.#arrange();
  }

  set visitIF(record: VisitIF | null | undefined) {
    // The old subscription goes first: left in place, a later save of the previous record would
    // write its values over those of the new one. Without a record there is nothing to follow, and
    // the refresh empties the fields.
    this.#following?.remove();
    this.#following = record ? this.connect(record, 'update', () => this.#refresh(record)) : undefined;
    this.#refresh(record);
  }

  set phone(number: Text) {
    this.#write(this.i_homePhoneBlock, this.i_phone, number);
  }

  set mobilePhone(number: Text) {
    this.#write(this.i_mobilePhoneBlock, this.i_mobilePhone, number);
  }

  set workPhone(number: Text) {
    this.#write(this.i_workPhoneBlock, this.i_workPhone, number);
  }

  /** One that is too long for its line breaks before its "@". */
  set email(address: Text) {
    const [name, ...host] = (address ?? '').split(/(?=@)/);
    this.#write(this.i_mailBlock, this.i_mail, address && markup`${name}<wbr>${host.join('')}`);
  }

  set emailValidated(validated: unknown) {
    this.i_emailValidatedIcon.classList.toggle('disabled', !validated);
    this.i_emailValidationBox.ariaPressed = String(Boolean(validated));
  }

  /** Shown also while there is no address: the company wants one. */
  set emailValidationBoxVisible(visible: boolean) {
    this.i_emailValidationBox.classList.toggle('ov-hidden', !visible);
    this.#arrange();
  }

  /** Without any contact, says so rather than hide. */
  set emptyMessageActive(active: boolean) {
    this.#emptyMessageActive = active;
    this.#arrange();
  }

  #refresh(record: VisitIF | null | undefined): void {
    this.phone = record?.get('newTenantPhone');
    this.mobilePhone = record?.get('newTenantPhoneMobile');
    this.workPhone = record?.get('newTenantPhoneWork');
    this.email = record?.get('newTenantEmail');
    this.emailValidated = record?.get('emailValidated');
  }

  #write(block: HTMLElement, node: HTMLElement, content: Content): void {
    setContent(node, content);
    block.classList.toggle('ov-hidden', !content);
    // Has the last word on the mail block: `#write` has just hidden it for an empty address, and
    // this shows it again while the validation box is on, together with the "no mail" element.
    this.#arrange();
  }

  #arrange(): void {
    const isEmpty = [this.i_phone, this.i_mobilePhone, this.i_workPhone, this.i_mail].every(
      ({ textContent }) => !textContent,
    );
    const [hasMail, isMailAsked] = [this.i_mail.textContent !== '', isShown(this.i_emailValidationBox)];
    this.i_noMail.classList.toggle('ov-hidden', hasMail);
    this.i_mailBlock.classList.toggle('ov-hidden', !hasMail && !isMailAsked);
    this.i_noTenantContactInfo.classList.toggle('ov-hidden', !isEmpty);
    this.domNode.classList.toggle('ov-hidden', isEmpty && !this.#emptyMessageActive);
  }
}

function isShown(node: HTMLElement): boolean {
  return !node.classList.contains('ov-hidden');
}
