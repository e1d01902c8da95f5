/*
 * Emits the clicks on its buttons under its own event names, and fills in the two texts that the
 * base class ignores: whether works are ordered, and the number of photos.
 */
import AbstractWorksRow from './AbstractWorksRow';

interface WorkItemLandscapeEvents {
  'workItemLandscape-modifyClick': [];
  'workItemLandscape-deleteClick': [];
}

/** A row of works as that of a table, which also tells of photos. */
export default class WorkItemLandscape extends AbstractWorksRow<WorkItemLandscapeEvents> {
  readonly #photos = document.createElement('span');

  protected override init(): void {
    this.connect(this.i_modify, 'click', 'workItemLandscape-modifyClick');
    this.connect(this.i_delete, 'click', 'workItemLandscape-deleteClick');
  }

  override set works(text: string | number | null | undefined) {
    this.i_ordered.textContent = String(text ?? '');
  }

  /**
   * Setting it again moves the same node and adds no second one. A count of 0 or null empties the
   * text.
   */
  override set photo(count: string | number | null | undefined) {
    this.#photos.className = 'photos';
    this.#photos.textContent = count ? `Photos : ${count}` : '';
    this.i_code.after(this.#photos);
  }
}
