import type { Connected } from 'platform/toolkit/Connected';
import type { Evented, Events } from 'platform/toolkit/Evented';
import type { Handle } from 'platform/toolkit/Handle';
import { markup, setContent } from 'platform/toolkit/markup';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type Fichier from 'core/entity/Fichier';
import type Button from 'core/widget/Button';
import type Photo from 'core/widget/Photo';
import ESTATE_TYPE from 'estate/const/ESTATE_TYPE';
import VISIT_STATUS from 'invOfFix/const/VISIT_STATUS';
import type Visit from 'visit/base/entity/Visit';
import { censusOf, nodeOfLevel } from 'visit/estate/census/walk';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import surveyCss from '../design/survey.css?inline';
import { coded, commonAreas, counted, plural, START_LABELS, streetOf, townOf } from '../survey';
import css from './design/places.css?inline';

/** The kind of census that surveys houses too. Any other keeps to the common areas. */
const EVERYTHING = 'ALL';

export const placeCss = [surveyCss, css] as const;

type Kind = 'Houses' | 'CommonAreas';
type Counts = Record<`nb${Kind}` | `nb${Kind}Finished`, number>;

/**
 * A programme or an address of a census: where it lies, how much there is to survey and what is known on the spot. It
 * shows what its template has room for.
 */
export default abstract class AbstractPlace<E extends Events> extends AbstractWidget<E> {
  override css: readonly string[] = placeCss;
  i_street!: HTMLElement;
  i_town!: HTMLElement;
  i_counts!: HTMLElement;
  i_name?: HTMLElement;
  i_programme?: HTMLElement;
  i_slice?: HTMLElement;
  i_building?: HTMLElement;
  i_progress?: HTMLElement;
  i_coordinates?: HTMLElement;
  i_latitude?: HTMLElement;
  i_longitude?: HTMLElement;
  m_photo?: Photo;
  m_start?: Button;
  /** Undefined until they have been counted. */
  protected nbHouses: number | undefined;
  /** Tells how many are finished of all that there are. */
  protected readonly showsProgress: boolean = false;
  #subject: VisitEstate | undefined;
  #following: (Handle | undefined)[] = [];
  #photo: Fichier | null | undefined;

  /** The place that it shows. */
  protected get subject(): VisitEstate | undefined {
    return this.#subject;
  }

  protected get census(): Visit | null {
    return this.#subject ? censusOf(this.#subject) : null;
  }

  /** Only a census in progress takes new coordinates. */
  protected get takesCoordinates(): boolean {
    return this.census?.get('status') === VISIT_STATUS.INGOING;
  }

  /** A card that tells of the census leaves out the houses that it does not survey. */
  protected get withHouses(): boolean {
    return !this.i_progress || this.census?.get('visitIE.visitIEType.code') === EVERYTHING;
  }

  setFinished(finished: boolean): void {
    this.domNode.classList.toggle('ov-green-border', finished);
    if (this.i_progress) setContent(this.i_progress, finished ? 'terminé' : 'en cours');
  }

  setSelected(selected: boolean): void {
    this.domNode.classList.toggle('selected', selected);
    this.i_name?.setAttribute('aria-pressed', String(selected));
  }

  override uninitialize(): void {
    this.#unfollow();
    super.uninitialize();
  }

  /** Shows a place and follows it, in the stead of the one before. */
  protected show(place: VisitEstate): void {
    this.#unfollow();
    this.#subject = place;
    this.#following = [place, this.census].map((each) => each?.on('update', () => this.#showRecorded()));
    const address = place.getVisiteEstateAddress();
    setContent(this.i_street, streetOf(address));
    setContent(this.i_town, townOf(address));
    this.#name(this.i_programme, ESTATE_TYPE.PROGRAM);
    this.#name(this.i_slice, ESTATE_TYPE.SLICE);
    this.#name(this.i_building, ESTATE_TYPE.BUILDING);
    this.#showRecorded();
    this.#count(place);
  }

  /** Announces something of the place. */
  protected announce(event: keyof E, ...more: unknown[]): void {
    if (this.#subject) this.emit(event, ...([this.#subject, ...more] as never));
  }

  /** Where there is nothing to survey, all is done. */
  protected isFinished(counts: Counts): boolean {
    const housesFinished = counts.nbHousesFinished === counts.nbHouses;
    return counts.nbCommonAreasFinished === counts.nbCommonAreas && (housesFinished || !this.withHouses);
  }

  #unfollow(): void {
    for (const each of this.#following) each?.remove();
  }

  #name(node: HTMLElement | undefined, level: 'P' | 'T' | 'B'): void {
    const estate = this.#subject && nodeOfLevel(this.#subject, level)?.get('estate');
    if (node) setContent(node, coded(estate?.get('code'), estate?.get('libelle')));
  }

  /** What can change while the place is on the page. */
  #showRecorded(): void {
    const place = this.#subject;
    void this.#showPhoto(place?.get('photo'));
    if (this.m_start) this.m_start.label = START_LABELS[this.census?.isClosed ? 'closed' : 'open'];
    if (this.i_latitude) setContent(this.i_latitude, place?.get('latitude'));
    if (this.i_longitude) setContent(this.i_longitude, place?.get('longitude'));
    this.i_coordinates?.setAttribute('aria-disabled', String(!this.takesCoordinates));
  }

  /** A census lists its photos without their content. */
  async #showPhoto(photo: Fichier | null | undefined): Promise<void> {
    if (photo !== this.#photo) this.m_photo?.clear();
    this.#photo = photo;
    if (!this.m_photo || !photo) return;
    try {
      await photo.fetch('donnees');
    } catch (error) {
      console.error('The photo could not be read', error);
    }
    if (photo === this.#photo && !this.destroyed) this.m_photo.image = photo;
  }

  #count(place: VisitEstate): void {
    this.nbHouses = undefined;
    this.#showCounts();
    void this.helper(['countHouses', 'visit/estate/countCommonArea'], (countHouses, countCommonAreas) => {
      if (place !== this.#subject) return;
      const counts = { ...countHouses(place), ...countCommonAreas(place) };
      this.nbHouses = counts.nbHouses;
      this.#showCounts(counts);
      this.setFinished(this.isFinished(counts));
    });
  }

  #showCounts(counts?: Counts): void {
    const figure = (kind: Kind) => {
      if (!counts) return '...';
      const all = counts[`nb${kind}`];
      return this.showsProgress ? markup`${counts[`nb${kind}Finished`]}<small> / ${all}</small>` : all;
    };
    const { nbCommonAreas = 2, nbHouses = 2 } = counts ?? {};
    const areas = markup`<li>${counted(figure('CommonAreas'), commonAreas(nbCommonAreas))}</li>`;
    const houses = markup`<li>${counted(figure('Houses'), plural(nbHouses, 'logement'))}</li>`;
    setContent(this.i_counts, markup`${areas}${this.withHouses ? houses : ''}`);
  }
}

/** Announces the events of a part again, as the whole's own. */
export function relay<E extends Events>(
  part: Connected<E>,
  whole: Evented<E>,
  events: readonly (keyof E)[],
): void {
  for (const event of events) part.own(part.on(event, (...values) => whole.emit(event, ...values)));
}
