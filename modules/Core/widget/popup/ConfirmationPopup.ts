import type { Content } from 'platform/toolkit/markup';
import type Button from '../Button';
import AbstractQuestion, { CONSENT } from './AbstractQuestion';

/**
 * Tells something and waits for the inspector's consent:
 *
 *     if (await unlessClosed(this.m_confirmation.show('Déconnexion', 'Souhaitez-vous continuer ?', 'Oui'))) …
 */
export default class ConfirmationPopup<S extends string = never> extends AbstractQuestion<
  true,
  S | 'popup-ok'
> {
  m_confirm!: Button;

  protected override init(): void {
    super.init();
    this.m_confirm = this.addActionButtonRight(this.COMMON_BUTTON.OK);
    this.on('popup-ok', (() => this.answer(true)) as never);
  }

  /** Resolves when the button is touched. The width is kept for later, the label is not. */
  show(title: Content, message: Content, label: Content = 'Ok', width?: string): Promise<true> {
    this.m_confirm.apply({ ...CONSENT.PLAIN, label: label || 'Ok' });
    if (width) this.width = width;
    return this.ask(title, message);
  }

  /** As `show`, for a consent by which something is lost. */
  showDeletion(title: Content, message: Content, label?: Content, width?: string): Promise<true> {
    const answer = this.show(title, message, label, width);
    this.m_confirm.apply(CONSENT.DELETION);
    return answer;
  }
}
