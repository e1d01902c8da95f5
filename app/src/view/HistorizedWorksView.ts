/*
 * Shows the historized works of a visit in a list, under a head bar that identifies the visit.
 * Data flows one way: the works and the visit's header are handed straight to the widgets, and
 * what comes back is `view-back`, sent by the return icon. The two orientation hooks decide which
 * title is seen, the page's own or the head bar's.
 */
import Device, { type DeviceType } from 'orvane/const/Device';
import AbstractView from 'orvane/mvc/AbstractView';
import HeadBar from 'core/widget/HeadBar';
import type { VisitHeader } from 'visit/invOfFix/service/VisitInventoryOfFixturesService';
import { identifyHeader } from 'visit/screen/identification';
import VisitHeadBar from 'visit/screen/VisitHeadBar';
import type VisitHistorizedWork from 'visit/work/entity/VisitHistorizedWork';
import VisitHistorizedWorkList from 'visit/work/widget/list/VisitHistorizedWorkList';
import css from './design/HistorizedWorksView.css?inline';
import template from './template/HistorizedWorksView.html?raw';

interface HistorizedWorksViewEvents {
  'view-back': [];
}

export default class HistorizedWorksView extends AbstractView<HistorizedWorksViewEvents> {
  override templateString = template;
  override css = css;
  override widgets = { VisitHeadBar, VisitHistorizedWorkList };
  m_headBar!: VisitHeadBar;
  m_list!: VisitHistorizedWorkList;
  i_top!: HTMLElement;

  override async init(): Promise<void> {
    this.m_headBar.setTitle('Historique des travaux', HeadBar.ICON.HISTORY);
    this.connect(this.m_headBar, '_iconClick_return', 'view-back');
    // Loaded now, it answers at once: no date comes after its work.
    await this.helper('date', () => {});
  }

  set visitHistorizedWorks(works: readonly VisitHistorizedWork[]) {
    this.m_list.visitHistorizedWorks = works;
  }

  initHeadBar(header: VisitHeader): void {
    this.m_headBar.identification = identifyHeader(header);
  }

  override onPortrait(device: DeviceType): void {
    // The tenant is left out on an upright phone and shown again by `onLandscape`, so both hooks
    // have to set this.
    this.m_headBar.tenantShown = device !== Device.SMARTPHONE;
    this.#arrange(false);
  }

  override onLandscape(device: DeviceType): void {
    this.m_headBar.tenantShown = true;
    // A phone on its side is the one compact case; a tablet keeps the page's own title both ways.
    this.#arrange(device === Device.SMARTPHONE);
  }

  /** Compact, the head bar bears the title. */
  #arrange(compact: boolean): void {
    this.m_headBar.compact = compact;
    // The second argument sets or removes the class outright, so the same orientation told twice
    // changes nothing.
    this.i_top.classList.toggle('ov-visually-hidden', compact);
  }
}
