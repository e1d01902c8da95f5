import { areDraftsOnDisk } from 'platform/database/drafts';
import { openLayer } from 'orvane/manager/layers';
import type { Events } from 'platform/toolkit/Evented';
import type ObservableList from 'observer/ObservableList';
import { unlessClosed } from 'core/widget/popup/closed';
import ConfirmationPopup from 'core/widget/popup/ConfirmationPopup';
import VisitMeterDetailList, { type UnsavedIndex } from 'invOfFix/widget/list/VisitMeterDetailList';
import type VisitMeter from 'visit/invOfFix/entity/VisitMeter';
import type { VisitHeader } from 'visit/invOfFix/service/VisitInventoryOfFixturesService';
import { identifyHeader } from 'visit/screen/identification';
import SectionBar from 'visit/screen/SectionBar';
import VisitHeadBar from 'visit/screen/VisitHeadBar';
import css from '../design/MeterDetailView.css?inline';
import AbstractSectionView from './AbstractSectionView';
import sectionCss from './design/AbstractSectionView.css?inline';
import template from './template/AbstractMeterView.html?raw';

export interface MeterViewEvents {
  'meterDetailView-processVisitMetersValidation': [finish: boolean];
  /** Nothing is unsaved, or the inspector has agreed to lose it. */
  onBack: [];
}

const LEAVING =
  'Vous êtes sur le point de quitter cette page sans avoir enregistré tous vos index, voulez-vous continuer ? ';

/** A screen of meters: one card for each, their number, and a question before an unsaved index is left behind. */
export default abstract class AbstractMeterView<
  E extends MeterViewEvents & Events = MeterViewEvents,
> extends AbstractSectionView<E> {
  override templateString = template;
  override css = [sectionCss, css];
  override widgets = { ConfirmationPopup, SectionBar, VisitHeadBar, VisitMeterDetailList };
  i_count!: HTMLElement;
  i_portraitCount!: HTMLElement;
  m_list!: VisitMeterDetailList;
  m_confirmation!: ConfirmationPopup;
  protected readonly section = 'meters';

  override init(): void {
    const view = this as AbstractMeterView;
    const leave = async () => (await this.#mayLeave()) && view.emit('onBack');
    this.connect(this.m_headBar, '_iconClick_return', leave);
    this.own(openLayer(leave, () => this.listUnsaved().length > 0));
    this.connect(this.m_sectionBar, 'validation', (finish) =>
      view.emit('meterDetailView-processVisitMetersValidation', finish),
    );
    this.m_sectionBar.isAllowed = () => this.m_sectionBar.finished || this.m_list.checkTyped();
    // What is typed outlasts a reload, unless the device's storage is full, or slow.
    const wouldBeLost = () => this.listUnsaved().length > 0 && !areDraftsOnDisk();
    this.connect(window, 'beforeunload', (event) => wouldBeLost() && event.preventDefault());
  }

  /** The cards and their count follow the list. */
  generate(visitMeters: ObservableList<VisitMeter>): void {
    this.m_list.visitMeterDetailList = visitMeters;
    this.setVisitMeterNumber(visitMeters);
    this.connect(visitMeters, ['insert', 'delete'], () => this.setVisitMeterNumber(visitMeters));
  }

  /** What nobody may leave behind unasked. An index that is locked is not lost: it waits until it is unlocked. */
  listUnsaved(): UnsavedIndex[] {
    return this.getReadOnly() ? [] : this.m_list.listUnsaved();
  }

  /** Each index comes as if its own button had been touched. */
  saveTyped(): void {
    this.m_list.saveTyped();
  }

  set visitHeader(header: VisitHeader) {
    this.m_headBar.identification = identifyHeader(header);
  }

  setVisitMeterNumber({ length }: ArrayLike<unknown>): void {
    this.i_count.textContent = String(length);
    this.i_portraitCount.textContent = `${length} COMPTEUR${length > 1 ? 'S' : ''}`;
  }

  async #mayLeave(): Promise<boolean> {
    if (this.listUnsaved().length === 0) return true;
    return (await unlessClosed(this.m_confirmation.showDeletion('Attention', LEAVING))) ?? false;
  }
}
