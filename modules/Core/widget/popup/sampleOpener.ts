import Button from 'core/widget/Button';
import type { Stage } from 'orvane/sample';

/** On the page of samples, a button that opens a popup. */
export default function opener(stage: Stage, open: () => unknown): void {
  const button = Button.create({ label: 'Ouvrir', color: Button.COLOR.WHITE });
  stage.add(button).on('clickButton', () => void open());
}
