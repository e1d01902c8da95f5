/*
 * Puts two buttons under a question and turns the signal of each into a boolean, which goes to
 * `answer`; the caller holds the promise that `ask` returned.
 */
import type { Content } from 'platform/toolkit/markup';
import Button from '../Button';
import AbstractQuestion, { CONSENT } from './AbstractQuestion';

const BUTTON = {
  YES: { label: 'Oui', color: Button.COLOR.BLACK, signal: 'popup-yes' },
  NO: { label: 'Non', color: Button.COLOR.WHITE, signal: 'popup-no' },
} as const;

/** Asks a question that is answered "Oui" (true) or "Non" (false). */
export default class YesNoPopup extends AbstractQuestion<boolean, 'popup-yes' | 'popup-no'> {
  m_yes!: Button;

  protected override init(): void {
    super.init();
    this.addActionButtonRight(BUTTON.NO);
    this.m_yes = this.addActionButtonRight(BUTTON.YES);
    this.on('popup-yes', () => this.answer(true));
    this.on('popup-no', () => this.answer(false));
  }

  show(title: Content, message: Content): Promise<boolean> {
    // Set at each showing, since an earlier `showDeletion` leaves its look on the button.
    this.m_yes.apply(CONSENT.PLAIN);
    return this.ask(title, message);
  }

  /** As `show`, where "Oui" deletes something that "Non" keeps. */
  showDeletion(title: Content, message: Content): Promise<boolean> {
    const answer = this.show(title, message);
    // Has to follow `show`, which would otherwise put the plain look back.
    this.m_yes.apply(CONSENT.DELETION);
    return answer;
  }
}
