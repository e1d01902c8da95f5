import Device, { type DeviceType } from 'orvane/const/Device';
import type { Events } from 'platform/toolkit/Evented';
import { markup } from 'platform/toolkit/markup';
import AbstractView from 'read-only/AbstractView';
import Button from 'core/widget/Button';
import HeadBar from 'core/widget/HeadBar';
import type Visit from 'visit/base/entity/Visit';
import type VisitIF from 'visit/invOfFix/entity/VisitIF';
import { isSectionLocked, type Section } from 'visit/screen/rules';
import type SectionBar from 'visit/screen/SectionBar';
import type VisitHeadBar from 'visit/screen/VisitHeadBar';
import css from './design/AbstractSectionView.css?inline';

/** What the screens of keys and meters share: cards under a top block, to be added to, finished and then locked. */
export default abstract class AbstractSectionView<E extends Events> extends AbstractView<E> {
  override css: string | readonly string[] = css;
  m_headBar!: VisitHeadBar;
  i_top!: HTMLElement;
  i_actions!: HTMLElement;
  m_sectionBar!: SectionBar;

  /** Whether the company locks what is finished. A screen that is never told is never locked. */
  readOnlyMode: boolean | undefined;
  protected abstract readonly section: Section;
  #visit: Visit | undefined;
  #addition: { button: Button; icon: HTMLElement } | undefined;

  set visit(visit: Visit) {
    this.#visit = visit;
    this.m_sectionBar.visit = visit;
    this.refreshValidation(visit.get('visitIF'));
  }

  refreshValidation(record: VisitIF | null): void {
    if (this.#visit && this.readOnlyMode !== undefined) {
      this.setReadOnly(isSectionLocked(this.section, this.#visit, record, this.readOnlyMode));
    }
    const finished = Boolean(record?.get(`${this.section}Finished`));
    this.m_sectionBar.finished = finished;
    this.i_top.classList.toggle('validated', finished);
  }

  override onPortrait(device: DeviceType): void {
    this.#arrange(device);
  }

  override onLandscape(device: DeviceType): void {
    this.#arrange(device);
  }

  protected setCompactTitle(title: string, icon: string): void {
    this.m_headBar.setTitle(markup`<h1>${title}</h1>`, icon);
  }

  protected offerAddition(label: string, add: () => void): void {
    const button = this.place(Button.create({ label, icon: Button.ICON.PLUS }), this.i_actions);
    this.connect(button, 'clickButton', () => add());
    this.#addition = { button, icon: this.m_headBar.addAction(HeadBar.ICON.PLUS, label, add) };
  }

  protected override readOnly(state: unknown): void {
    if (!this.#addition) return;
    this.#addition.button.visible = !state;
    this.m_headBar.offer(this.#addition.icon, !state);
  }

  /** On a phone, the head bar bears the title and the addition, in the place of the top block's head. */
  #arrange(device: DeviceType): void {
    const isPhone = device === Device.SMARTPHONE;
    this.m_headBar.compact = isPhone;
    this.domNode.classList.toggle('compact', isPhone);
  }
}
