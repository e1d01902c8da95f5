/*
 * Gives the grouped popup its wording for types of work and hands each search to the host as a
 * `search` event; the popup looks up nothing itself, so the host answers with new data.
 */
import AbstractGroupedPopup from 'core/widget/popup/AbstractGroupedPopup';

interface RoomWorkTypeEvents {
  search: [keywords: string];
}

/** The choice of a building trade, then of one of its types of work. */
export default class PopupSelectRoomWorkType<V = unknown> extends AbstractGroupedPopup<
  V,
  RoomWorkTypeEvents
> {
  protected override init(): void {
    super.init();
    this.m_popup.title = 'Choisir un type de travaux';
    this.m_search.directive = "Cherchez le nom ou le code d'un type de travaux :";
    this.i_caption.textContent = 'Sélectionnez un type de travaux dans la liste ci-dessous :';
  }

  /**
   * Empties the row of types; the trades stay.
   */
  clearArticlePictogramList(): void {
    this.m_items.clear();
  }

  protected override searched(keywords: string): void {
    this.emit('search', keywords);
  }
}
