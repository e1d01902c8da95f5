/*
 * Keeps a yes/no selector and the folding of its block in step, whether the answer comes from the
 * user or from code.
 */
import Block from 'core/widget/Block';
import YesNoSelector from 'core/widget/YesNoSelector';
import type { Content } from 'platform/toolkit/markup';

/** A block behind a question in its title bar: "Oui" unfolds it, "Non" folds it. */
export default class QuestionBlock extends Block {
  m_yesNoSelector!: YesNoSelector;

  protected override _initDefault(): void {
    super._initDefault();
    this.m_yesNoSelector = YesNoSelector.create();
    this.setTitleRight(this.m_yesNoSelector);
    this.connect(this.m_yesNoSelector, 'yes-selected', () => this.show());
    this.connect(this.m_yesNoSelector, 'no-selected', () => this.hide());
    // Through the setter, so a new block starts folded; the selector must exist by then.
    this.answer = false;
  }

  set question(question: Content) {
    this.title = question;
    // Read back from the title just set, since the question may be more than plain text.
    this.m_yesNoSelector.domNode.ariaLabel = this.i_titleMain.textContent;
  }

  get answer(): boolean {
    return this.m_yesNoSelector.value === true;
  }

  set answer(answer: boolean) {
    this.m_yesNoSelector.value = answer;
    if (answer) this.show();
    else this.hide();
  }
}
