/*
 * Gives the grouped popup its texts for choosing a component and passes typed keywords on as an
 * event. It does no search itself: the listener has to supply the results.
 */
import AbstractGroupedPopup from 'core/widget/popup/AbstractGroupedPopup';

interface PopupComponentAddingEvents {
  'popupComponentAdding-search': [keywords: string];
}

/** The components that a room can be given, by their building trades. */
export default class PopupComponentAdding<V = unknown> extends AbstractGroupedPopup<
  V,
  PopupComponentAddingEvents
> {
  protected override init(): void {
    super.init();
    this.m_popup.title = 'Ajouter un composant';
    this.m_search.directive = "Cherchez le nom ou le code d'un composant :";
    this.i_caption.textContent = 'Sélectionnez un composant dans la liste ci-dessous :';
  }

  /**
   * Reaches the items only; the title, the directive and the caption set in init are not written
   * again.
   */
  clearComponentPictogramList(): void {
    this.m_items.clear();
  }

  protected override searched(keywords: string): void {
    this.emit('popupComponentAdding-search', keywords);
  }
}
