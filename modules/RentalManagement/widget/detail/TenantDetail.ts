/*
 * Shows the tenant of a visit: names, representative, new address, contacts, and the two toggles
 * for a transfer and an insurance certificate. Assigning `visit` passes its record to the contact
 * widget, which follows it by itself, then subscribes here and runs `#refresh`, which copies the
 * values through the setters. Those setters also work without a visit. Taps travel the other way,
 * as events for the owner to act on. The DOM holds the state: the address layout, the map request
 * and the toggles all read back what the setters have written there.
 */
import type { Handle } from 'platform/toolkit/Handle';
import AbstractWidget from 'read-only/AbstractWidget';
import Button from 'core/widget/Button';
import { ignoreDoubleTap } from 'core/widget/pressed';
import type Agreement from 'rental/model/entity/Agreement';
import { ownLeaseOf, tenantOf } from 'rental/tenancy';
import type Visit from 'visit/base/entity/Visit';
import type VisitIF from 'visit/invOfFix/entity/VisitIF';
import css from './design/TenantDetail.css?inline';
import template from './template/TenantDetail.html?raw';
import TenantContactDetail from './TenantContactDetail';

/**
 * The two flags carry the state after the tap, not the one before it. Of street and town one may
 * be an empty string, but never both, since `#locate` stays silent then.
 */
interface TenantDetailEvents {
  'tenant-modify': [];
  'agreement-detail': [];
  'address-clicked': [street: string, town: string];
  'new-tenant-address-validation': [];
  'email-validation-tap': [];
  'favorable-transfer-updated': [isFavorable: boolean];
  'insurance-certificate-updated': [isGiven: boolean];
}

type Text = string | null | undefined;

/** The tenant of a visit, as its record has him. It follows the record's saves and never writes it. */
export default class TenantDetail extends AbstractWidget<TenantDetailEvents> {
  override templateString = template;
  override css = css;
  override widgets = { Button, TenantContactDetail };
  m_modify!: Button;
  m_agreement!: Button;
  m_tenantContactDetail!: TenantContactDetail;
  m_tenantExtranet!: HTMLElement;
  i_title!: HTMLElement;
  i_firstName!: HTMLElement;
  i_lastName!: HTMLElement;
  i_subTitle!: HTMLElement;
  i_tenantRepresentativeFirstName!: HTMLElement;
  i_tenantRepresentativeLastName!: HTMLElement;
  i_addressBlock!: HTMLElement;
  i_addressNumber!: HTMLElement;
  i_address1!: HTMLElement;
  i_addressSeparator!: HTMLElement;
  i_address2!: HTMLElement;
  i_zipCode!: HTMLElement;
  i_city!: HTMLElement;
  i_noTenantData!: HTMLElement;
  i_newTenantAddressValidationBox!: HTMLElement;
  i_newTenantAddressValidatedIcon!: HTMLElement;
  i_ingoingDate!: HTMLElement;
  i_leavingReason!: HTMLElement;
  i_favorableTransferArea!: HTMLButtonElement;
  i_favorableTransfer!: HTMLElement;
  i_insuranceCertificateArea!: HTMLButtonElement;
  i_insuranceCertificate!: HTMLElement;
  #following: Handle | undefined;

  protected override init(): void {
    this.connect(this.m_modify, 'clickButton', 'tenant-modify');
    this.connect(this.m_agreement, 'clickButton', 'agreement-detail');
    this.connect(this.i_addressBlock, 'click', () => this.#locate());
    this.connect(this.i_newTenantAddressValidationBox, 'click', (_event, box) => {
      ignoreDoubleTap(box);
      this.emit('new-tenant-address-validation');
    });
    // The event carries no values, so the one argument is the widget that has sent it, and its box
    // is the element to guard against a second tap.
    this.connect(this.m_tenantContactDetail, 'email-validation-tap', (contacts) => {
      ignoreDoubleTap(contacts.i_emailValidationBox);
      this.emit('email-validation-tap');
    });
    // The assignment hands on its right-hand value, so the setter redraws the toggle first and the
    // event then carries the same flag. A checked toggle gives false: it loses "checked", reads
    // "Défavorable", and false is emitted. Nothing is stored in the record here, so the next
    // refresh draws the toggle from whatever the record holds by then.
    this.connect(this.i_favorableTransferArea, 'click', (_event, area) =>
      this.emit('favorable-transfer-updated', (this.favorableTransfer = opposite(area))),
    );
    this.connect(this.i_insuranceCertificateArea, 'click', (_event, area) =>
      this.emit('insurance-certificate-updated', (this.insuranceCertificate = opposite(area))),
    );
  }

  set visit(visit: Visit) {
    const record = visit.get('visitIF');
    this.m_tenantContactDetail.visitIF = record;
    // Dropped before the new one is made, or saves of the previous visit's record would redraw
    // this widget with that visit. The handler keeps the visit rather than the record, because the
    // refresh also needs it to find the lease.
    this.#following?.remove();
    this.#following = record ? this.connect(record, 'update', () => this.#refresh(visit)) : undefined;
    this.#refresh(visit);
  }

  /**
   * For the owner to set: `#refresh` updates whether the address is validated, but leaves the box
   * shown or hidden as it was.
   */
  set newTenantAddressValidationBoxVisible(visible: boolean) {
    show(this.i_newTenantAddressValidationBox, visible);
  }

  set agreement(agreement: Agreement | null | undefined) {
    this.m_agreement.visible = Boolean(agreement);
  }

  set firstName(name: Text) {
    this.i_firstName.textContent = name ?? '';
  }

  set lastName(name: Text) {
    this.i_lastName.textContent = name ?? '';
  }

  set addressNumber(number: Text) {
    this.#writeAddress(this.i_addressNumber, number);
  }

  set address1(line: Text) {
    this.#writeAddress(this.i_address1, line);
  }

  set address2(line: Text) {
    this.#writeAddress(this.i_address2, line);
  }

  set zipCode(code: Text) {
    this.#writeAddress(this.i_zipCode, code);
  }

  set city(city: Text) {
    this.#writeAddress(this.i_city, city);
  }

  set newTenantAddressValidated(isValidated: unknown) {
    this.i_newTenantAddressValidatedIcon.classList.toggle('disabled', !isValidated);
    this.i_newTenantAddressValidationBox.ariaPressed = String(Boolean(isValidated));
  }

  set tenantRepresentativeFirstName(name: Text) {
    this.#writeRepresentative(this.i_tenantRepresentativeFirstName, name);
  }

  set tenantRepresentativeLastName(name: Text) {
    this.#writeRepresentative(this.i_tenantRepresentativeLastName, name);
  }

  set favorableTransferActive(isActive: boolean) {
    this.domNode.classList.toggle('with-favorable-transfer', isActive);
  }

  set favorableTransfer(isFavorable: boolean) {
    check(this.i_favorableTransferArea, isFavorable);
    this.i_favorableTransfer.textContent = isFavorable ? 'Favorable' : 'Défavorable';
  }

  set insuranceCertificateActive(isActive: boolean) {
    this.domNode.classList.toggle('with-insurance-certificate', isActive);
  }

  set insuranceCertificate(isGiven: boolean) {
    check(this.i_insuranceCertificateArea, isGiven);
    this.i_insuranceCertificate.textContent = isGiven ? 'Remise' : 'Non remise';
  }

  set leavingReason(label: Text) {
    this.i_leavingReason.textContent = label ?? '';
  }

  set ingoingDate(day: Text) {
    // The helper calls back with the formatting function, and its promise is not awaited, so the
    // date may appear only after this setter has returned.
    void this.helper('date', (write) => (this.i_ingoingDate.textContent = write(day, 'dd/MM/yyyy')));
  }

  /** The validation boxes still answer: undoing a step is a way to take the visit up again. */
  protected override readOnly(state: unknown): void {
    this.m_modify.visible = !state;
    // A disabled button fires no click, so the handlers from `init` need no check of their own.
    // The state is of unknown type, hence the conversion to a boolean.
    this.i_favorableTransferArea.disabled = this.i_insuranceCertificateArea.disabled = Boolean(state);
  }

  #refresh(visit: Visit): void {
    const record = visit.get('visitIF');
    const agreement = record?.get('agreement');
    this.agreement = agreement;
    this.apply(tenantOf(record));
    show(this.m_tenantExtranet, agreement?.get('mainSignatory.tenant.subscription'));
    this.tenantRepresentativeFirstName = record?.get('tenantRepresentativeFirstName');
    this.tenantRepresentativeLastName = record?.get('tenantRepresentativeLastName');
    this.#showAddress(record);
    this.favorableTransferActive = Boolean(record?.isMutationInquiry);
    this.favorableTransfer = Boolean(record?.get('favorableTransfer'));
    this.insuranceCertificateActive = Boolean(record?.isIngoing);
    this.insuranceCertificate = Boolean(record?.get('insuranceCertificate'));
    this.leavingReason = record?.get('leavingReason.label');
    // Comes from the visit's lease and not from the record, unlike the lines above.
    this.ingoingDate = ownLeaseOf(visit)?.get('startDate');
  }

  #showAddress(record: VisitIF | null): void {
    this.addressNumber = record?.get('newTenantAddressNumber');
    this.address1 = record?.get('newTenantAddress1');
    this.address2 = record?.get('newTenantAddress2');
    this.zipCode = record?.get('newTenantZipCode');
    this.city = record?.get('newTenantCity');
    this.newTenantAddressValidated = record?.get('newTenantAddressFinished');
  }

  /** A number alone is no address. */
  #writeAddress(node: HTMLElement, text: Text): void {
    node.textContent = text ?? '';
    // Worked out again from all four elements at every write, so the setters may run in any order.
    // A first line with a city gives two entries and "twoLines"; a city alone gives one and
    // "oneLine". With only a number the list is empty: the block is hidden and the "no data"
    // element takes its place.
    const lines = [words(this.i_address1, this.i_address2), words(this.i_zipCode, this.i_city)].filter(
      Boolean,
    );
    // The separator stands between the two street lines, so it needs both of them.
    show(this.i_addressSeparator, this.i_address1.textContent && this.i_address2.textContent);
    this.i_addressBlock.classList.toggle('oneLine', lines.length === 1);
    this.i_addressBlock.classList.toggle('twoLines', lines.length === 2);
    show(this.i_addressBlock, lines.length);
    show(this.i_noTenantData, !lines.length);
  }

  #writeRepresentative(node: HTMLElement, name: Text): void {
    node.textContent = name ?? '';
    // Either name is enough for the subtitle. Both elements are read, so writing an empty first
    // name does not hide a last name that is already there.
    const isNamed = words(this.i_tenantRepresentativeFirstName, this.i_tenantRepresentativeLastName) !== '';
    this.i_title.classList.toggle('with-two-lines', isNamed);
    show(this.i_subTitle, isNamed);
  }

  /** A map finds nothing by a second line or a postcode alone. */
  #locate(): void {
    // The first address line decides: without it the street is an empty string, even if a number
    // or a second line is there. The city does the same for the town, so a postcode and a first
    // line without a city emit the street and an empty town.
    const street =
      this.i_address1.textContent && words(this.i_addressNumber, this.i_address1, this.i_address2);
    const town = this.i_city.textContent && words(this.i_zipCode, this.i_city);
    if (street || town) this.emit('address-clicked', street, town);
  }
}

/**
 * Takes any value for its truth, so callers pass texts and counts as they are: an empty string, 0
 * or undefined hides the node.
 */
function show(node: HTMLElement, isShown: unknown): void {
  node.classList.toggle('ov-hidden', !isShown);
}

/**
 * Keeps the class and the pressed state in step. `opposite` reads the class to find the current
 * state, so a toggle changed by other means would answer the next tap wrongly.
 */
function check(toggle: HTMLElement, isChecked: boolean): void {
  toggle.classList.toggle('checked', isChecked);
  toggle.ariaPressed = String(isChecked);
}

/** What a touch asks of a toggle; the rest of a double tap would undo it. */
function opposite(toggle: HTMLElement): boolean {
  ignoreDoubleTap(toggle);
  return !toggle.classList.contains('checked');
}

/**
 * An empty text becomes an empty array, which `flatMap` drops, so no stray spaces are left: an
 * empty postcode and "Pornic" give "Pornic", and all empty gives "", which callers test as false.
 */
function words(...nodes: HTMLElement[]): string {
  return nodes.flatMap(({ textContent }) => textContent || []).join(' ');
}
