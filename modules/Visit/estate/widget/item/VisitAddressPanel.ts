import { handle } from 'platform/toolkit/Handle';
import Photo from 'core/widget/Photo';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import AbstractPlace, { placeCss } from './AbstractPlace';
import css from './design/VisitAddressPanel.css?inline';
import template from './template/VisitAddressPanel.html?raw';
import VisitFloor from './VisitFloor';

interface VisitAddressPanelEvents {
  'visit-estate-address-index-changed': [position: number];
  'floor-selected': [floor: VisitEstate];
  /** Its position in the column, empty floors included. */
  'visit-estate-floor-index-changed': [position: number];
  /** The coordinates are to be taken on the spot. */
  geolocation: [address: VisitEstate];
  'photo-change': [address: VisitEstate];
}

/** How the panel was left, so that it can be shown so again. */
export interface PanelPlace {
  /** As it was announced, or as the text that a route makes of it. */
  addressIndex?: number | string | null;
  /** Shown when there is no such position. */
  address?: VisitEstate | null;
  floorIndex?: number | null;
  /** As `getVisitEstateFloorY` told it. */
  floorY?: number | null;
  /** The panel stands in a narrow layout. */
  responsive?: boolean;
}

/** The building is drawn with as many rows at least. */
const MIN_ROWS = 7;

/** Pixels from one row to the next, as the style sheet has them. */
const PITCH = 52;

/** Where the column stands with its lowest floor in sight: the pixels by which it is moved, upwards below zero. */
const BASE = { wide: -26, responsive: -20 } as const;

/**
 * Leafs through the addresses of a census. Each is drawn as a building, with a row for each floor that has houses:
 *
 *     this.m_panel.setAddressItem(addresses, { addressIndex, floorIndex, floorY });
 */
export default class VisitAddressPanel extends AbstractPlace<VisitAddressPanelEvents> {
  override templateString = template;
  override css = [...placeCss, css];
  override widgets = { Photo };
  i_previous!: HTMLButtonElement;
  i_next!: HTMLButtonElement;
  i_floors!: HTMLElement;
  declare i_coordinates: HTMLElement;
  declare m_photo: Photo;
  protected override readonly showsProgress = true;
  #addresses: readonly VisitEstate[] = [];
  #position = 0;
  #responsive = false;
  /** From the top down. The empty ones come first and have no floor. */
  #rows: { row: VisitFloor; floor: VisitEstate | undefined }[] = [];
  /** Where the column is to stand once it can be scrolled: it can't before it is on the page. */
  #awaitedY: number | undefined;

  protected override init(): void {
    this.connect(this.m_photo, 'changePhoto', () => this.announce('photo-change'));
    this.connect(this.i_coordinates, 'click', () => this.takesCoordinates && this.announce('geolocation'));
    this.connect(this.i_previous, 'click', () => this.#showAddress(this.#position - 1));
    this.connect(this.i_next, 'click', () => this.#showAddress(this.#position + 1));
    const onPage = new ResizeObserver(() => this.#scroll());
    onPage.observe(this.i_floors);
    this.own(handle(() => onPage.disconnect()));
  }

  /** Without any address there is nothing to see. */
  setAddressItem(addresses: readonly VisitEstate[], left: PanelPlace = {}): this {
    this.#addresses = addresses;
    this.#responsive = left.responsive ?? this.#responsive;
    this.domNode.hidden = addresses.length === 0;
    const position = /^\d+$/.test(String(left.addressIndex)) ? Number(left.addressIndex) : -1;
    if (addresses[position]) this.#showAddress(position, left);
    else this.#showAddress(Math.max(0, left.address ? addresses.indexOf(left.address) : 0));
    return this;
  }

  setResponsive(responsive: boolean): void {
    this.#responsive = responsive;
    this.#positionFloors();
  }

  /** Draws the building smaller. */
  setCondensedDesign(condensed: boolean): this {
    this.domNode.classList.toggle('condensed', condensed);
    return this;
  }

  getVisitEstateFloorY(): number {
    return this.#awaitedY ?? 0 - this.i_floors.scrollTop;
  }

  clearVisitFloorList(): void {
    for (const { row } of this.#rows.splice(0)) row.destroy();
  }

  #showAddress(position: number, left: PanelPlace = {}): void {
    const address = this.#addresses[position];
    if (!address) return;
    this.#position = position;
    this.emit('visit-estate-address-index-changed', position);
    this.i_previous.disabled = position === 0;
    this.i_next.disabled = position === this.#addresses.length - 1;
    this.show(address);
    this.#build(address);
    this.#positionFloors(left.floorY);
    const remembered = this.#rows[left.floorIndex ?? -1]?.floor && left.floorIndex;
    this.#select(remembered ?? this.#rows.length - 1);
  }

  #build(address: VisitEstate): void {
    this.clearVisitFloorList();
    const floors = [...(address.get('visitEstates') ?? [])].filter(
      (floor) => floor.get('visitEstates')?.length,
    );
    const missing = Math.max(0, MIN_ROWS - floors.length);
    const shown = [...Array<undefined>(missing).fill(undefined), ...floors.reverse()];
    this.#rows = shown.map((floor, index) => {
      const row = this.place(VisitFloor.create({ empty: !floor }), this.i_floors);
      if (floor) row.setVisitFloorItem(floor);
      row.connect(row.domNode, 'click', () => this.#select(index));
      return { row, floor };
    });
  }

  #select(index: number): void {
    const floor = this.#rows[index]?.floor;
    if (!floor) return;
    for (const [position, { row }] of this.#rows.entries()) row.setSelected(position === index);
    this.emit('floor-selected', floor);
    this.emit('visit-estate-floor-index-changed', index);
  }

  #positionFloors(remembered?: number | null): void {
    const base = BASE[this.#responsive ? 'responsive' : 'wide'];
    this.#awaitedY = remembered ?? base - (this.#rows.length - MIN_ROWS) * PITCH;
    this.#scroll();
  }

  #scroll(): void {
    if (this.#awaitedY === undefined || this.i_floors.clientHeight === 0) return;
    this.i_floors.scrollTop = -this.#awaitedY;
    this.#awaitedY = undefined;
  }
}
