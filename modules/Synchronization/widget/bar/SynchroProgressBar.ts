/*
 * Draws a run's percentage as text, arc and spoken label, and reports a touch on the ring without
 * starting anything itself. The notices of a run advance the figure, nearly all through one shared
 * function; login also lifts the mark of an earlier failure, and error sets it.
 */
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type { Percent, default as SynchroProgressionAware } from 'synchro/interface/SynchroProgressionAware';
import css from './design/SynchroProgressBar.css?inline';
import template from './template/SynchroProgressBar.html?raw';

interface SynchroProgressBarEvents {
  'synchro-start-stop': [];
}

/** The ring that starts a synchronisation and fills as it goes on. */
export default class SynchroProgressBar
  extends AbstractWidget<SynchroProgressBarEvents>
  implements SynchroProgressionAware
{
  override templateString = template;
  override css = css;
  i_ring!: HTMLButtonElement;
  i_arc!: SVGCircleElement;
  i_status!: HTMLElement;
  /**
   * Has to stand above the fields that share it: field initialisers run in order, and reading it
   * sooner would throw.
   */
  readonly #advance = (percent: Percent): void => void (this.percent = percent);

  protected override init(): void {
    this.connect(this.i_ring, 'click', 'synchro-start-stop');
  }

  /** Nothing leaves the ring as it is. */
  set percent(percent: Percent | undefined) {
    if (percent === null || percent === undefined) return;
    this.i_status.textContent = `${(Math.round(percent * 10) / 10).toFixed(1)}%`;
    this.i_ring.ariaLabel = `Synchroniser, ${this.i_status.textContent}`;
    // A dash as long as the percentage, then a gap of 100: 25 gives '25 100'.
    this.i_arc.style.strokeDasharray = `${percent} 100`;
    this.i_ring.classList.remove('idle');
    // Asks for exactly 100: 99.96 already reads 100.0% but does not count as full.
    this.i_ring.classList.toggle('full', percent === 100);
  }

  /** On a smartphone the ring stands in the middle, above what is said of it. */
  set vertical(vertical: boolean) {
    if (vertical) this.domNode.classList.add('ov-vertical');
  }

  login(percent: Percent): void {
    this.i_ring.classList.remove('error');
    this.percent = percent;
  }

  startExport = this.#advance;
  exportJournal = this.#advance;
  exportConnection = this.#advance;
  exportData = this.#advance;
  startImport = this.#advance;
  importList = this.#advance;
  importInit = this.#advance;
  importSignatures = this.#advance;
  importTable = this.#advance;
  importData = this.#advance;
  importDataLine = this.#advance;
  logout = this.#advance;

  /**
   * The percentage is left alone, so the ring keeps the point that the run had reached.
   */
  error(_percent: Percent, error?: Error): void {
    if (error) this.i_ring.classList.add('error');
  }
}
