import AbstractWidget from 'orvane/mvc/AbstractWidget';
import { setContent, type Content } from 'platform/toolkit/markup';

/** One entry of a `ListInput`. */
export default class ListInputItem extends AbstractWidget {
  override templateString = '<p class="ListInputItem ov-row"></p>';
  value: unknown = null;

  get label(): Content {
    return this.domNode.textContent;
  }

  set label(label: Content) {
    setContent(this.domNode, label);
  }

  get selected(): boolean {
    return this.domNode.classList.contains('selected');
  }

  set selected(selected: boolean) {
    this.domNode.classList.toggle('selected', selected);
  }

  /** Lights up for a moment, so that choosing the same entry again is seen too. */
  animate(): void {
    this.domNode.animate({ backgroundColor: ['var(--ov-accent)', 'var(--ov-accent-soft)'] }, 300);
  }
}
