/*
 * Fills the head of a visit sheet, either from a whole visit or value by value. The `visit` setter
 * gathers the data from the visit, its record and its house, and hands each value to a setter that
 * writes it in its place, so both ways end in the same display. Two kinds of touch come back as
 * events: one on the address, with its lines, and one on a state, provided that it is active. The
 * card does not apply a touched state itself.
 */
import { markup, type Content } from 'platform/toolkit/markup';
import type GeneralState from 'core/entity/GeneralState';
import { isActive, stateOfHome } from 'invOfFix/tools/generalState';
import { ownLeaseOf } from 'rental/tenancy';
import type Visit from 'visit/base/entity/Visit';
import StateSelector from '../list/GeneralState';
import AbstractVisitCard, { STATE, STATE_TEXTS, stateOf, type Text } from '../AbstractVisitCard';
import css from './design/HousingDetail.css?inline';
import template from './template/HousingDetail.html?raw';

const SINISTER_LABEL = {
  ESTATE: 'SINISTRE LOGEMENT',
  ESTATE_PLURAL: 'SINISTRES LOGEMENT',
  TENANT: 'SINISTRE RESPONSABLE',
  TENANT_PLURAL: 'SINISTRES RESPONSABLE',
} as const;

interface HousingDetailEvents {
  /** The selector shows it as chosen only when its owner has applied it, and sets `generalState`. */
  'generalState-selected': [state: GeneralState];
  'address-clicked': [address1: string, address2: string];
}

type Count = number | null | undefined;

/** The visited home at the head of the sheet, with the selector that gives all of it one state. */
export default class HousingDetail extends AbstractVisitCard<HousingDetailEvents> {
  override templateString = template;
  override css = css;
  override widgets = { StateSelector };
  m_generalState!: StateSelector;
  i_suitableForDisabled!: HTMLElement;
  i_address!: HTMLElement;

  protected override init(): void {
    this.connect(this.i_address, 'click', () => this.emit('address-clicked', ...this.addressLines));
    this.connect(this.m_generalState, 'generalState-selected', (box) => {
      // What all rooms have already may still be given to what they hold.
      const state = box?.state ?? this.m_generalState.held;
      // With neither a touched state nor a held one, or with one that is not active, nothing is
      // emitted.
      if (state && isActive(state)) this.emit('generalState-selected', state);
    });
  }

  /** A link that is missing leaves its place empty. */
  set visit(visit: Visit) {
    // Both the record and the house may be missing, which is why everything read from them below
    // is optional; an undefined value then reaches the setter and clears what an earlier visit had
    // left.
    const record = visit.get('visitIF');
    const house = visit.get('visitEstate.estate');
    this.type = record?.get('type');
    this.date = visit.get('visitDate');
    this.time = visit.get('visitTime');
    this.state = visit.get('status');
    this.companyName = house?.get('companyEstate.libelle');
    this.housing = house?.get('libelle');
    this.suitableForDisabled = house?.houseDetail?.get('suitableForDisabled');
    this.program = house?.get('programEstate.libelle');
    this.showWayTo(house);
    this.depositAmount = ownLeaseOf(visit)?.get('depositAmount');
    this.estateSinisterQuantity = record?.get('estateSinisterQuantity');
    this.tenantSinisterQuantity = record?.get('tenantSinisterQuantity');
    this.visitComment = visit.get('comment');
    // Comes down to one id for the whole home, worked out from its rooms; a visit without rooms
    // gives an empty list. The selector needs its states by now to find that id among them.
    this.m_generalState.presetGeneralStateById(stateOfHome([...(visit.get('visitEstate.visitRooms') ?? [])]));
  }

  /** The status of the visit. */
  set state(status: string | null) {
    const state = stateOf(status);
    // Each class is compared in turn, so that the one of an earlier status is taken off when the
    // status changes.
    for (const each of Object.values(STATE)) this.domNode.classList.toggle(each, each === state);
    this.write('state', STATE_TEXTS[state]);
  }

  /** Come before the visit. */
  set generalStates(states: readonly GeneralState[]) {
    this.m_generalState.states = states;
  }

  set generalState(state: GeneralState) {
    this.m_generalState.presetGeneralStateById(state.get('id'));
  }

  set date(day: Text) {
    // The text is written in a callback that receives the formatter, so it may not be there yet
    // when the setter returns. The day 2026-03-12 is written as 12/03/2026.
    void this.helper('date', (write) => this.write('date', write(day, 'dd/MM/yyyy')));
  }

  set time(time: Text) {
    void this.helper('time', (write) => this.write('time', write(time)));
  }

  set companyName(name: Text) {
    this.write('companyName', name);
  }

  set housing(label: Text) {
    this.write('housing', label);
  }

  set suitableForDisabled(isSuitable: unknown) {
    // An unknown answer hides the mark just as a plain no does.
    this.i_suitableForDisabled.hidden = !isSuitable;
  }

  set program(label: Text) {
    this.write('program', label);
  }

  set depositAmount(euros: Count) {
    // An amount of 0 is left blank like a missing one, while 850 gives '850 €'.
    this.write('depositAmount', euros ? `${euros} €` : '');
  }

  set estateSinisterQuantity(count: Count) {
    this.write('estateSinisters', claims(count, 'ESTATE'));
  }

  set tenantSinisterQuantity(count: Count) {
    this.write('tenantSinisters', claims(count, 'TENANT'));
  }

  set visitComment(note: Text) {
    this.write('visitComment', note);
  }

  protected override readOnly(state: unknown): void {
    // Read-only takes the whole selector away, so the state of the home can then be neither seen
    // nor chosen there.
    this.m_generalState.visible = !state;
  }
}

function claims(count: Count, kind: 'ESTATE' | 'TENANT'): Content {
  // The plural begins at two: 3 with 'ESTATE' gives '3 SINISTRES LOGEMENT', and 1 with 'TENANT'
  // gives '1 SINISTRE RESPONSABLE'. Zero or a missing count gives an empty text, which leaves the
  // place blank.
  return count
    ? markup`<b>${count}</b> ${SINISTER_LABEL[count > 1 ? (`${kind}_PLURAL` as const) : kind]}`
    : '';
}
