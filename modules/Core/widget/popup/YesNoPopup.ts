import type { Content } from 'platform/toolkit/markup';
import Button from '../Button';
import AbstractQuestion from './AbstractQuestion';

const BUTTON = {
  YES: { label: 'Oui', color: Button.COLOR.BLACK, signal: 'popup-yes' },
  NO: { label: 'Non', color: Button.COLOR.BLACK, signal: 'popup-no' },
} as const;

/** Asks a question that is answered "Oui" (true) or "Non" (false). */
export default class YesNoPopup extends AbstractQuestion<boolean, 'popup-yes' | 'popup-no'> {
  protected override init(): void {
    super.init();
    this.addActionButtonRight(BUTTON.NO);
    this.addActionButtonRight(BUTTON.YES);
    this.on('popup-yes', () => this.answer(true));
    this.on('popup-no', () => this.answer(false));
  }

  show(title: Content, message: Content): Promise<boolean> {
    return this.ask(title, message);
  }
}
