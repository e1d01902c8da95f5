/*
 * Shows one visit as a card whose head folds and unfolds the detail below it. Setting `visit`
 * spreads the record over the other setters, which can also be used one by one to fill the card
 * without a visit. The house then gives the address, and its entrance the caretaker. The card
 * keeps the visit for its `visit-open` event and the state for the class on its node; whether it
 * is folded is read from the detail itself.
 */
import { markup, setContent } from 'platform/toolkit/markup';
import APPLICATION_NAME from 'core/const/APPLICATION_NAME';
import type Identity from 'core/entity/Identity';
import Button from 'core/widget/Button';
import shieldTouch from 'core/widget/popup/shield';
import type Estate from 'estate/model/entity/Estate';
import { tenantOf } from 'rental/tenancy';
import contactsCss from 'rental/widget/detail/design/contacts.css?inline';
import TenantContactDetail from 'rental/widget/detail/TenantContactDetail';
import type Visit from 'visit/base/entity/Visit';
import AbstractVisitCard, { STATE, STATE_TEXTS, stateOf, type Text } from '../AbstractVisitCard';
import css from './design/MeetingDetailItem.css?inline';
import template from './template/MeetingDetailItem.html?raw';

/**
 * `MADAM` holds markup but serves as a plain value to compare with; the `civility` setter draws
 * its own.
 */
const CIVILITY = { MISTER: 'M.', MADAM: 'M<sup>me</sup>' } as const;

const PROVISIONAL_AGREEMENT = 'R';

interface MeetingDetailItemEvents {
  'visit-open': [visit: Visit | null, previousVisit: Visit | null];
  'address-clicked': [address1: string, address2: string];
}

/** A visit of the day: when and what in its head, and below it where to go and whom to meet. */
export default class MeetingDetailItem extends AbstractVisitCard<MeetingDetailItemEvents> {
  static readonly CIVILITY = CIVILITY;

  override templateString = template;
  override css = [contactsCss, css];
  override widgets = { Button, TenantContactDetail };
  m_tenantContactDetail!: TenantContactDetail;
  m_open!: Button;
  i_head!: HTMLElement;
  i_detail!: HTMLElement;
  i_address!: HTMLElement;
  i_provisionalAgreement!: HTMLElement;
  i_caretaker!: HTMLElement;
  i_noCaretakerContact!: HTMLElement;
  #visit: Visit | null = null;
  /**
   * The state class now on the node, kept so that the next state can take it off.
   */
  #state: string | undefined;

  protected override init(): void {
    this.m_tenantContactDetail.apply({ emptyMessageActive: true, emailValidationBoxVisible: false });
    this.connect(this.i_head, 'click', () => {
      // Toggled first, as `#bringIntoSight` does nothing while the detail is hidden.
      this.#toggle();
      this.#bringIntoSight();
    });
    this.connect(this.i_address, 'click', () => this.emit('address-clicked', ...this.addressLines));
    // The visit is read at the touch, so the event carries the latest one; before one is set it
    // carries null twice.
    this.connect(this.m_open, 'clickButton', () =>
      this.emit('visit-open', this.#visit, this.#visit?.get('previousVisit') ?? null),
    );
  }

  /** A link that is missing leaves its place empty. */
  set visit(visit: Visit) {
    const record = visit.get('visitIF');
    const tenant = tenantOf(record);
    this.#visit = visit;
    this.m_tenantContactDetail.visitIF = record;
    this.provisionalAgreement = record?.get('agreement.type') === PROVISIONAL_AGREEMENT;
    this.state = stateOf(visit.get('status'));
    this.schedule = visit.get('visitTime');
    this.type = record?.get('type');
    this.name = tenant.lastName;
    this.firstName = tenant.firstName;
    this.ifReference = visit.get('label');
    this.#showHouse(visit.get('visitEstate.estate'));
  }

  /** A visit that is over starts folded. */
  set state(state: string | null | undefined) {
    if (this.#state) this.domNode.classList.remove(this.#state);
    // A state that `STATE_TEXTS` lacks is shown as in progress. `Object.hasOwn` keeps inherited
    // names such as `toString` from passing for a state.
    this.#state = state ? (Object.hasOwn(STATE_TEXTS, state) ? state : STATE.IN_PROGRESS) : undefined;
    if (!this.#state) return;
    this.domNode.classList.add(this.#state);
    this.write('state', STATE_TEXTS[this.#state]);
    if (this.#state === STATE.FINISHED || this.#state === STATE.CANCELED) this.#toggle();
  }

  set wrapped(wrapped: boolean) {
    // Folds only: `false` doesn't open the card, and a second `true` doesn't toggle a folded one
    // open.
    if (wrapped && !this.i_detail.hidden) this.#toggle();
  }

  set schedule(time: Text) {
    // The text is written in the callback given to the `time` helper, so don't count on it being
    // there once the setter returns.
    void this.helper('time', (write) => this.write('schedule', write(time)));
  }

  set ifReference(label: Text) {
    this.write('ifReference', `${APPLICATION_NAME} n°${label ?? ''}`);
  }

  set code(code: Text) {
    this.write('code', code);
  }

  set label1(label: Text) {
    this.write('label1', label);
  }

  set name(name: Text) {
    this.write('name', name);
  }

  set firstName(name: Text) {
    this.write('firstName', name);
  }

  set civility(civility: Text) {
    const madam = civility === CIVILITY.MADAM ? markup`M<sup>me</sup>` : '';
    // A civility that is neither of the two, or is missing, empties the slot.
    setContent(this.slot('civility'), civility === CIVILITY.MISTER ? civility : madam);
  }

  set provisionalAgreement(isProvisional: boolean) {
    this.i_provisionalAgreement.hidden = !isProvisional;
  }

  set caretakerFirstName(name: Text) {
    this.write('caretakerFirstName', name);
  }

  set caretakerName(name: Text) {
    this.write('caretakerName', name);
  }

  set caretakerMobilePhone(number: Text) {
    this.write('caretakerMobilePhone', number);
  }

  set caretakerWorkPhone(number: Text) {
    this.write('caretakerWorkPhone', number);
  }

  #showHouse(house: Estate | null): void {
    const entrance = house?.get('addressEstate');
    this.code = house?.get('code');
    this.label1 = house?.get('programEstate.libelle');
    this.showWayTo(house);
    // Read after `showWayTo`, so that the text judged is that of the new house; blanks alone count
    // as no address.
    this.i_address.hidden = !this.i_address.textContent.trim();
    this.#showCaretaker(entrance?.addressDetail?.get('caretaker'));
  }

  /** Known by his surname first; his lodge is where he works, and has the home number. */
  #showCaretaker(caretaker: Identity | null | undefined): void {
    const [mobile, lodge] = [caretaker?.get('telephoneMobile'), caretaker?.get('telephoneDomicile')];
    this.i_caretaker.hidden = !caretaker;
    this.caretakerFirstName = caretaker?.get('nom');
    this.caretakerName = caretaker?.get('prenom');
    this.caretakerMobilePhone = mobile;
    this.caretakerWorkPhone = lodge;
    // One number of the two is enough to hide this; without a caretaker both are missing and it
    // isn't hidden.
    this.i_noCaretakerContact.hidden = Boolean(mobile || lodge);
  }

  #toggle(): void {
    // Flips whatever is there, which is why `wrapped` looks at `hidden` first. `aria-expanded` is
    // derived from the result, so the two agree.
    this.i_detail.hidden = !this.i_detail.hidden;
    this.i_head.ariaExpanded = String(!this.i_detail.hidden);
  }

  /** What opens below the edge comes up, and its button may come under the finger. */
  #bringIntoSight(): void {
    if (this.i_detail.hidden) return;
    // `nearest` scrolls no further than needed, and not at all when the card is already in full
    // view.
    this.domNode.scrollIntoView({ block: 'nearest' });
    shieldTouch();
  }
}
