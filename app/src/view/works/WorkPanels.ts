import type Form from 'core/form/Form';
import type AbstractInput from 'core/widget/form/input/AbstractInput';
import ScrollableView from 'core/widget/ScrollableView';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import TENANT_WORK_MODE from 'visit/work/const/TENANT_WORK_MODE';
import VISIT_WORK_TYPE from 'work/const/VISIT_WORK_TYPE';
import type AbstractVisitWorkCreation from 'visit/work/widget/panel/AbstractVisitWorkCreation';
import type { PanelData, WorkEntry } from 'visit/work/widget/panel/AbstractVisitWorkCreation';
import VisitWorkCreation from 'visit/work/widget/panel/VisitWorkCreation';
import VisitWorkCreationSupplierPriceMode from 'visit/work/widget/panel/VisitWorkCreationSupplierPriceMode';
import type PriceScheduleLine from 'work/model/entity/PriceScheduleLine';
import template from './template/WorkPanels.html?raw';

export interface PanelRequest extends Omit<PanelData, 'quantity' | 'changed'> {
  /** The article's line in the schedule for condition reports, be it out of date. */
  priceScheduleLineIF: PriceScheduleLine | undefined;
  /** Whether a new repair comes with a works order unless the inspector says otherwise. */
  isOrderWorkPresetted?: boolean;
}

interface WorkPanelsEvents {
  'display-change': [isOpen: boolean];
  'article-click': [];
  onSubmit: [entries: WorkEntry[]];
}

/** Milliseconds that the device's keyboard takes to come. */
const KEYBOARD_TIME = 500;

/** Where the creation panel of the company's works mode opens, with the answers that the screen can foresee. */
export default class WorkPanels extends AbstractWidget<WorkPanelsEvents> {
  override templateString = template;
  override widgets = { ScrollableView, VisitWorkCreation, VisitWorkCreationSupplierPriceMode };
  m_visitWorkCreationScrollable!: ScrollableView;
  m_visitWorkCreation!: VisitWorkCreation;
  m_visitWorkCreation_supplierPriceMode!: VisitWorkCreationSupplierPriceMode;

  /** In a mode that is unknown, no panel opens. */
  tenantWorkMode = '';
  #scrolling: ReturnType<typeof setTimeout> | undefined;

  protected override init(): void {
    for (const panel of this.#panels) {
      this.connect(panel, 'onOpen', () => this.#show(true));
      this.connect(panel, 'onClose', () => this.#show(false));
      this.connect(panel, 'article-click', 'article-click');
      this.connect(panel, 'onSubmit', (entries) => this.emit('onSubmit', entries));
      this.connect(panel, 'focus-input', (input) => this.#scrollToInput(input));
    }
  }

  setForms(normal: Form, supplierPrice: Form): void {
    this.m_visitWorkCreation.form = normal;
    this.m_visitWorkCreation_supplierPriceMode.form = supplierPrice;
  }

  setWidth(width: string): void {
    for (const panel of this.#panels) panel.setWidth(width);
  }

  /** A new pair begins with the type of work that the list shows. */
  open(request: PanelRequest, typeShown: string): void {
    const { visitWorkTenant: repair, visitWorkWork: order } = request;
    const panel = this.#panelOfMode;
    if (!panel) return;
    const isNormal = panel === this.m_visitWorkCreation;
    const isChange = repair.isSaved || order.isSaved;
    if (isNormal && !repair.isSaved) repair.set('priceScheduleLine', request.priceScheduleLineIF ?? null);
    panel.data = {
      ...request,
      quantity: Number(repair.get('quantity')) || Number(order.get('quantity')) || 1,
      changed: Number(repair.get('changed')),
    };
    const { tenantShareBlock, priceScheduleBlock } = panel.fields;
    if (!isChange) {
      tenantShareBlock.wrap = typeShown !== VISIT_WORK_TYPE.TENANT;
      priceScheduleBlock.wrap = typeShown !== VISIT_WORK_TYPE.WORK && !request.isOrderWorkPresetted;
    }
    if (isNormal) panel.enableTenantShare = canBeCharged(request);
    if (repair.isSaved) tenantShareBlock.wrap = false;
    if (isChange) {
      const priced = !isNormal && repair.isSaved ? repair : order;
      panel.selectPriceScheduleLine(priced.get('priceScheduleLine'));
    }
    panel.open(isChange);
  }

  holdsBack(way: string): boolean {
    return this.#panels.some((panel) => panel.holdsBack(way));
  }

  close(): void {
    for (const panel of this.#panels) if (panel.visible) panel.close();
  }

  override uninitialize(): void {
    clearTimeout(this.#scrolling);
    super.uninitialize();
  }

  get #panels(): AbstractVisitWorkCreation[] {
    return [this.m_visitWorkCreation, this.m_visitWorkCreation_supplierPriceMode];
  }

  get #panelOfMode(): AbstractVisitWorkCreation | undefined {
    if (this.tenantWorkMode === TENANT_WORK_MODE.NORMAL) return this.m_visitWorkCreation;
    const isSupplierPrice = this.tenantWorkMode === TENANT_WORK_MODE.SUPPLIER_PRICE;
    return isSupplierPrice ? this.m_visitWorkCreation_supplierPriceMode : undefined;
  }

  #show(isOpen: boolean): void {
    this.visible = isOpen;
    this.m_visitWorkCreationScrollable.scrollTo();
    this.emit('display-change', isOpen);
  }

  /** With its label and its message, once the keyboard has taken its room. */
  #scrollToInput({ i_field: field }: AbstractInput): void {
    clearTimeout(this.#scrolling);
    this.#scrolling = setTimeout(() => {
      if (document.activeElement === field)
        field.closest('.frmElement')?.scrollIntoView({ block: 'nearest' });
    }, KEYBOARD_TIME);
  }
}

/** A repair on a schedule that has been switched off can still be changed, or dropped. */
function canBeCharged({ priceScheduleLineIF, visitWorkTenant: repair }: PanelRequest): boolean {
  return Boolean(priceScheduleLineIF ?? repair.get('priceScheduleLine.priceSchedule')?.isInactive);
}
