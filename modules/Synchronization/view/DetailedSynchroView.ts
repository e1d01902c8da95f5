/*
 * Lays out the detailed synchronisation screen and passes on what is touched there as the events
 * declared here; it runs no synchronisation itself. The head bar, the ring and the version buttons
 * each lead to an event, while opening the details is handled on the spot. A touch on a version
 * button changes nothing on screen until selectVersion is called with the choice.
 */
import HeadBar from 'core/widget/HeadBar';
import Device, { type DeviceType } from 'orvane/const/Device';
import AbstractView from 'orvane/mvc/AbstractView';
import { markup } from 'platform/toolkit/markup';
import SynchroProgressBar from 'synchro/widget/bar/SynchroProgressBar';
import SynchroHeadline from 'synchro/widget/headline/SynchroHeadline';
import SynchroDetailPanel from 'synchro/widget/panel/SynchroDetailPanel';
import css from './design/SynchronizationView.css?inline';
import template from './template/DetailedSynchroView.html?raw';

interface DetailedSynchroViewEvents {
  'view-back': [];
  'synchro-start-stop': [];
  'change-version-2': [];
  'change-version-3': [];
}

/** Starts a synchronisation and shows how it goes. */
export default class DetailedSynchroView extends AbstractView<DetailedSynchroViewEvents> {
  override templateString = template;
  override css = css;
  override widgets = { HeadBar, SynchroProgressBar, SynchroHeadline, SynchroDetailPanel };
  m_headbar!: HeadBar;
  synchroProgressBar!: SynchroProgressBar;
  synchroHeadline!: SynchroHeadline;
  toggleDetailledView_bar!: HTMLButtonElement;
  toggleDetailledView_button!: HTMLElement;
  i_synchroDetailPanel_container!: HTMLElement;
  synchroDetailPanel!: SynchroDetailPanel;
  i_customizationPanel!: HTMLElement;
  i_version2!: HTMLButtonElement;
  i_version3!: HTMLButtonElement;

  override init(): void {
    const { ICON, DIRECTION } = HeadBar;
    // The last argument names the icon, and the event '_iconClick_return' below carries the same
    // name, so the two must change together.
    this.m_headbar.addIcon(ICON.RETURN, DIRECTION.LEFT, true, 'return');
    this.m_headbar.addLabel(markup`<h1>Synchronisation</h1>`, DIRECTION.CENTER);
    this.connect(this.m_headbar, '_iconClick_return', 'view-back');
    this.connect(this.synchroProgressBar, 'synchro-start-stop', 'synchro-start-stop');
    this.connect(this.toggleDetailledView_bar, 'click', () => this.#toggleDetails());
    this.connect(this.i_version2, 'click', 'change-version-2');
    this.connect(this.i_version3, 'click', 'change-version-3');
  }

  override onPortrait(device: DeviceType): void {
    if (device === Device.SMARTPHONE) this.synchroProgressBar.vertical = true;
  }

  override onLandscape(device: DeviceType): void {
    // A smartphone gets the upright ring whichever way it is held, since both orientations take
    // the same path.
    this.onPortrait(device);
  }

  /** Shows or hides the choice of the exchange's version. */
  setCustomizable(customizable: boolean): void {
    this.i_customizationPanel.classList.toggle('ov-hidden', !customizable);
  }

  /**
   * Reads numbers and text alike: 3, '3' and '3.1' all choose 3. Undefined or unreadable text
   * becomes NaN, which equals neither 2 nor 3, so both buttons end up unselected.
   */
  selectVersion(version: string | number | undefined): this {
    const chosen = Number.parseInt(String(version), 10);
    for (const [button, number] of [[this.i_version2, 2] as const, [this.i_version3, 3] as const]) {
      button.classList.toggle('selected', number === chosen);
      button.ariaPressed = String(number === chosen);
    }
    return this;
  }

  #toggleDetails(): void {
    // toggle returns true when it has just added the class, so one call both flips the panel and
    // gives the state that the bar and the arrow below must follow.
    const hidden = this.i_synchroDetailPanel_container.classList.toggle('ov-hidden');
    this.toggleDetailledView_bar.ariaExpanded = String(!hidden);
    this.toggleDetailledView_button.classList.toggle('down', hidden);
    this.toggleDetailledView_button.classList.toggle('up', !hidden);
  }
}
