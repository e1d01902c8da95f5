import BottomButtonBar from 'core/widget/BottomButtonBar';
import Button from 'core/widget/Button';
import { unlessClosed } from 'core/widget/popup/closed';
import ConfirmationPopup from 'core/widget/popup/ConfirmationPopup';
import { ignoreDoubleTap } from 'core/widget/pressed';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type Visit from 'visit/base/entity/Visit';
import mayReopen from './mayReopen';
import template from './template/SectionBar.html?raw';

interface SectionBarEvents {
  /** True once the inspector has confirmed; false at once, unless that takes up a closed visit. */
  validation: [finish: boolean];
}

/** The bottom bar of a section: "Valider", which asks first, and "Reprendre" once the section is finished. */
export default class SectionBar extends AbstractWidget<SectionBarEvents> {
  override templateString = template;
  override widgets = { BottomButtonBar, ConfirmationPopup };
  m_bar!: BottomButtonBar;
  m_confirmation!: ConfirmationPopup;
  m_button!: Button;

  /** As the question names it: "clés" gives "Validation des clés". */
  subject = '';
  visit: Visit | undefined;
  /** Asked at each touch, before the question: false leaves the section as it is. */
  isAllowed = (): boolean => true;

  protected override _initDefault(): void {
    this.m_button = this.m_bar.addButton({ color: Button.COLOR.GREEN }, BottomButtonBar.POSITION.RIGHT);
    this.m_button.domNode.classList.add('ov-large-button');
    this.finished = false;
  }

  protected override init(): void {
    this.connect(this.m_button, 'clickButton', () => this.#touched());
  }

  get finished(): boolean {
    return this.m_button.highlight;
  }

  set finished(finished: boolean) {
    const look = finished
      ? { label: 'Reprendre', icon: Button.ICON.RESUME }
      : { label: 'Valider', icon: Button.ICON.CHECK };
    this.m_button.apply({ ...look, highlight: finished });
  }

  async #touched(): Promise<void> {
    ignoreDoubleTap(this.m_button.domNode);
    if (!this.isAllowed()) return;
    if (this.finished) {
      if (await mayReopen(this.m_confirmation, this.visit)) this.emit('validation', false);
      return;
    }
    const question = `Voulez-vous valider les ${this.subject} de la visite ?`;
    if (await unlessClosed(this.m_confirmation.show(`Validation des ${this.subject}`, question))) {
      this.emit('validation', true);
    }
  }
}
