/*
 * Shows a programme with a foldable part that holds a card for each of its addresses and the
 * contacts of the selected one. setVisitEstateProgram throws the old cards away and builds new
 * ones, and the first address becomes the selected one. A click on a card moves the selection and
 * rewrites the contacts. Events of the address cards are relayed, so a listener on the programme
 * hears them too.
 */
import { setContent } from 'platform/toolkit/markup';
import Button from 'core/widget/Button';
import Photo from 'core/widget/Photo';
import { ignoreDoubleTap } from 'core/widget/pressed';
import ESTATE_TYPE from 'estate/const/ESTATE_TYPE';
import { nodesFrom } from 'visit/estate/census/walk';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import { facts } from '../survey';
import AbstractPlace, { relay } from './AbstractPlace';
import InventoryVisitEstateAddress, { type AddressEvents } from './InventoryVisitEstateAddress';
import template from './template/InventoryVisitEstateProgram.html?raw';

export interface ProgramEvents extends AddressEvents {
  'visit-program-start': [programme: VisitEstate, nbHouses: number | undefined];
  /** The coordinates are to be taken on the spot. */
  geolocation: [programme: VisitEstate];
  mapView: [programme: VisitEstate];
}

/** A programme of a census. Its addresses are folded away, with whom to ask for on the spot. */
export default class InventoryVisitEstateProgram extends AbstractPlace<ProgramEvents> {
  override templateString = template;
  override widgets = { Button, Photo };
  i_address!: HTMLElement;
  i_more!: HTMLElement;
  i_contacts!: HTMLElement;
  i_addresses!: HTMLElement;
  declare i_coordinates: HTMLElement;
  declare m_photo: Photo;
  declare m_start: Button;
  m_more!: Button;
  protected override readonly showsProgress = true;
  #cards: InventoryVisitEstateAddress[] = [];
  #selected: InventoryVisitEstateAddress | undefined;

  protected override init(): void {
    this.connect(this.m_photo, 'changePhoto', () => this.announce('photo-change'));
    this.connect(this.i_address, 'click', () => this.announce('mapView'));
    this.connect(this.m_start, 'clickButton', () => this.announce('visit-program-start', this.nbHouses));
    this.connect(this.m_more, 'clickButton', () => this.showHideOnClick());
    // The condition is checked at the click and not when the listener is set, so a census
    // validated in the meantime no longer announces anything here.
    this.connect(this.i_coordinates, 'click', () => this.takesCoordinates && this.announce('geolocation'));
  }

  setVisitEstateProgram(programme: VisitEstate): this {
    this.show(programme);
    for (const card of this.#cards.splice(0)) card.destroy();
    // The selected card has just been destroyed. Were it kept, #addAddress would take the
    // selection as made and leave the new cards without one.
    this.#selected = undefined;
    // A programme without addresses selects nothing, so the contacts of the one before would
    // otherwise stay.
    setContent(this.i_contacts, null);
    for (const node of nodesFrom(programme))
      if (node.get('estate.type') === ESTATE_TYPE.ADDRESS) this.#addAddress(node);
    return this;
  }

  showHideOnClick(): void {
    this.i_more.hidden = !this.i_more.hidden;
    // Label and aria state are derived from the value just toggled: once the part is unfolded,
    // hidden is false, the label reads "Moins d’informations" and ariaExpanded is "true".
    this.m_more.label = this.i_more.hidden ? 'Plus d’informations' : 'Moins d’informations';
    this.m_more.domNode.ariaExpanded = String(!this.i_more.hidden);
    ignoreDoubleTap(this.m_more.domNode);
  }

  #addAddress(address: VisitEstate): void {
    const card = this.place(InventoryVisitEstateAddress.create(), this.i_addresses);
    this.#cards.push(card);
    relay<AddressEvents>(card, this, ['visit-address-start', 'photo-change']);
    // Connected through the card and not through the programme, so that the listener goes when the
    // card is destroyed.
    card.connect(card.domNode, 'click', () => this.#select(card, address));
    card.setVisitEstateAddress(address);
    // True for the first address alone, as #select fills #selected.
    if (!this.#selected) this.#select(card, address);
  }

  #select(card: InventoryVisitEstateAddress, address: VisitEstate): void {
    // The old card is released before the new one is marked. In the other order, a click on the
    // card already selected would end with it unmarked.
    this.#selected?.setSelected(false);
    this.#selected = card;
    card.setSelected(true);
    const detail = address.get('estate')?.addressDetail;
    const caretaker = detail?.get('caretaker');
    // Missing parts are filtered out before joining, so they leave no stray spaces: "M.", "Le
    // Goff" and "Yann" give "M. Le Goff Yann", and no caretaker gives an empty text.
    const name = ['civility.abbreviation', 'nom', 'prenom'] as const;
    void this.helper('core/phone-number', (phone) =>
      setContent(
        this.i_contacts,
        facts({
          'Gardien :': name
            .map((part) => caretaker?.get(part))
            .filter(Boolean)
            .join(' '),
          'Téléphone Travail :': phone(caretaker?.get('telephoneTravail')) ?? '',
          'Téléphone Mobile :': phone(caretaker?.get('telephoneMobile')) ?? '',
          'Digicode :': detail?.get('digicode') ?? '',
        }),
      ),
    );
  }
}
