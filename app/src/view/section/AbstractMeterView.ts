import Device, { type DeviceType } from 'orvane/const/Device';
import type { Events } from 'platform/toolkit/Evented';
import { unlessClosed } from 'core/widget/popup/closed';
import type ConfirmationPopup from 'core/widget/popup/ConfirmationPopup';
import type { UnsavedIndex } from 'invOfFix/widget/list/VisitMeterDetailList';
import type { VisitHeader } from 'visit/invOfFix/service/VisitInventoryOfFixturesService';
import { identifyHeader } from 'visit/screen/identification';
import css from '../design/MeterDetailView.css?inline';
import AbstractSectionView from './AbstractSectionView';
import sectionCss from './design/AbstractSectionView.css?inline';

export interface MeterViewEvents {
  'meterDetailView-processVisitMetersValidation': [finish: boolean];
  /** Nothing is unsaved, or the inspector has agreed to lose it. */
  onBack: [];
}

const LEAVING =
  'Vous êtes sur le point de quitter cette page sans avoir enregistré tous vos index, voulez-vous continuer ? ';

/** A screen of meters, whatever its cards: it counts them, and asks before an unsaved index is left behind. */
export default abstract class AbstractMeterView<
  E extends MeterViewEvents & Events = MeterViewEvents,
> extends AbstractSectionView<E> {
  override css = [sectionCss, css];
  i_count!: HTMLElement;
  i_portraitCount!: HTMLElement;
  m_confirmation!: ConfirmationPopup;
  protected readonly section = 'meters';

  override init(): void {
    const view = this as AbstractMeterView;
    this.connect(
      this.m_headBar,
      '_iconClick_return',
      async () => (await this.#mayLeave()) && view.emit('onBack'),
    );
    this.connect(this.m_sectionBar, 'validation', (finish) =>
      view.emit('meterDetailView-processVisitMetersValidation', finish),
    );
    // Before a reload, the browser asks in its own words.
    this.connect(window, 'beforeunload', (event) => this.listUnsaved().length > 0 && event.preventDefault());
  }

  abstract listUnsaved(): UnsavedIndex[];

  set visitHeader(header: VisitHeader) {
    this.m_headBar.identification = identifyHeader(header);
  }

  setVisitMeterNumber({ length }: ArrayLike<unknown>): void {
    this.i_count.textContent = String(length);
    this.i_portraitCount.textContent = `${length} COMPTEUR${length > 1 ? 'S' : ''}`;
  }

  override onPortrait(): void {
    this.compact = true;
  }

  override onLandscape(device: DeviceType): void {
    this.compact = device === Device.SMARTPHONE;
  }

  async #mayLeave(): Promise<boolean> {
    if (this.listUnsaved().length === 0) return true;
    return (await unlessClosed(this.m_confirmation.show('Attention', LEAVING))) ?? false;
  }
}
