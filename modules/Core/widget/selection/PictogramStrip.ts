import { startSpinner } from 'platform/toolkit/spinner';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import PictogramList, { type PictogramRecord } from '../PictogramList';
import { ignoreDoubleTap } from '../pressed';
import ScrollableView, { type ScrollPosition } from '../ScrollableView';
import css from './design/PictogramStrip.css?inline';
import template from './template/PictogramStrip.html?raw';

interface PictogramStripEvents<D> {
  onClickPictogram: [pictogram: PictogramRecord<D>];
}

export const NO_RESULT = 'Aucun résultat';

/** Milliseconds for which the last tiles stay in sight while the next ones are on their way. */
const PATIENCE = 200;

/**
 * Tiles to choose from that may take their time to come, and are asked for anew whenever a filter changes. Only the
 * last request counts. Of a choice made step by step, each step finds its place again when the inspector comes back.
 */
export default class PictogramStrip<D = unknown> extends AbstractWidget<PictogramStripEvents<D>> {
  override templateString = template;
  override css = css;
  override widgets = { ScrollableView, PictogramList };
  m_scrollableView!: ScrollableView;
  m_pictograms!: PictogramList<D>;
  i_message!: HTMLElement;
  #records: readonly PictogramRecord<D>[] = [];
  #request = 0;
  #step = 0;
  /** Where the strip stood when a choice led on, by step. */
  #places: ScrollPosition[] = [];
  #waiting: ReturnType<typeof setTimeout> | undefined;

  protected override init(): void {
    this.connect(this.m_pictograms, 'onClickPictogram', (record) => this.emit('onClickPictogram', record));
  }

  /** The tiles in sight. */
  get records(): readonly PictogramRecord<D>[] {
    return this.#records;
  }

  set records(records: readonly PictogramRecord<D>[]) {
    this.#draw(records, NO_RESULT);
  }

  /** Adds a tile behind the last. */
  add(record: PictogramRecord<D>): void {
    this.#records = [...this.#records, record];
    this.m_pictograms.addPictogram(record);
    this.i_message.textContent = '';
  }

  /** Shows the tiles of a step as soon as they are known; resolves when they stand, or nobody waits for them. */
  async load(coming: Promise<readonly PictogramRecord<D>[]>, step = 0): Promise<void> {
    const request = ++this.#request;
    const followsChoice = step > this.#step;
    const place = this.#leaveFor(step);
    clearTimeout(this.#waiting);
    this.#waiting = setTimeout(() => this.#wait(), PATIENCE);
    // The tiles still in sight belong to another choice.
    this.domNode.inert = true;
    try {
      const records = await coming;
      if (request !== this.#request) return;
      this.records = records;
      this.m_scrollableView.scrollTo(place);
      if (followsChoice) ignoreDoubleTap(this.m_pictograms.domNode);
    } catch (error) {
      console.error('The choices could not be listed', error);
      if (request === this.#request) this.#draw([], 'Cette liste n’a pas pu être lue.');
    }
  }

  /** Marks the tiles of some data. */
  mark(isMarked: (data: D | undefined) => boolean): void {
    for (const [index, tile] of [...this.m_pictograms.domNode.children].entries()) {
      const marked = isMarked(this.#records[index]?.data);
      tile.classList.toggle('selected', marked);
      tile.setAttribute('aria-pressed', String(marked));
    }
  }

  /** Out of sight, nothing scrolls: a popup calls this once it has appeared. */
  scrollToStart(): void {
    this.m_scrollableView.scrollTo();
  }

  clear(): void {
    this.#draw([], '');
    this.#places = [];
    this.#step = 0;
  }

  override uninitialize(): void {
    clearTimeout(this.#waiting);
    super.uninitialize();
  }

  /** The place to begin at. Other filters make other lists, in which no place can be found again. */
  #leaveFor(step: number): ScrollPosition | undefined {
    const place = step < this.#step ? this.#places[step] : undefined;
    if (step > this.#step) this.#places[this.#step] = this.m_scrollableView.getPos();
    else if (step === this.#step) this.#places = [];
    this.#step = step;
    return place;
  }

  #draw(records: readonly PictogramRecord<D>[], messageWhenEmpty: string): void {
    this.#request++;
    clearTimeout(this.#waiting);
    this.domNode.inert = false;
    this.#records = records;
    this.m_pictograms.clear();
    for (const record of records) this.m_pictograms.addPictogram(record);
    this.i_message.textContent = records.length > 0 ? '' : messageWhenEmpty;
  }

  #wait(): void {
    this.m_pictograms.clear();
    startSpinner(this.m_pictograms.domNode);
  }
}
