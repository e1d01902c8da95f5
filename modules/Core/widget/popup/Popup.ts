import AbstractPopup, { type Answers } from './AbstractPopup';

/**
 * A popup that its owner fills and hides. Each button announces its signal; those on the right also answer the
 * promise of that name:
 *
 *     m_popup!: Popup<'all' | 'popup-ok'>;
 *     this.m_popup.addActionButtonRight(Popup.COMMON_BUTTON.OK);
 *     this.m_popup.addActionButtonLeft({ label: 'Tous', signal: 'all' });
 *     const answers = this.m_popup.show();
 *     if (await unlessClosed(answers['popup-ok'].then(() => true))) …
 */
export default class Popup<S extends string = never> extends AbstractPopup<S> {
  /** What `show` was last given: it tells the owner's handlers what the popup is about. */
  param: unknown;

  show(param?: unknown): Answers<S> {
    if (param) this.param = param;
    return this.display();
  }
}
