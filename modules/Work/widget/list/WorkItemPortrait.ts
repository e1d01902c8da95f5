/*
 * Emits its buttons' clicks under its own event names, and otherwise draws as the base class does.
 */
import AbstractWorksRow from './AbstractWorksRow';

interface WorkItemPortraitEvents {
  'workItemPortrait-modifyClick': [];
  'workItemPortrait-deleteClick': [];
}

/** A row of works as a card. */
export default class WorkItemPortrait extends AbstractWorksRow<WorkItemPortraitEvents> {
  protected override init(): void {
    // The inherited `works` setter writes nothing, so this place would stay empty.
    this.i_ordered.parentElement?.remove();
    this.connect(this.i_modify, 'click', 'workItemPortrait-modifyClick');
    this.connect(this.i_delete, 'click', 'workItemPortrait-deleteClick');
  }
}
