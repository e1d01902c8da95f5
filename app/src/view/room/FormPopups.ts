/*
 * Opens the form of an element in a popup, filled with the element's values, and writes what is
 * submitted back into that same element. Rooms, trades and components go through the shared popup
 * manager, while the general state's popup is shown directly. `popupManager` and `forms` have to
 * be assigned before the first display method is called.
 */
import lazy from 'platform/toolkit/lazy';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type Form from 'core/form/Form';
import NumberTextBoxInput from 'core/widget/form/input/NumberTextBoxInput';
import PopupForm from 'core/widget/popup/PopupForm';
import type PopupManager from 'core/widget/popup/PopupManager';
import type { Inspected } from 'visit/estate/elements';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import fill from 'visit/estate/form/fill';
import type VisitBuildingTradeForm from 'visit/estate/form/VisitBuildingTradeForm';
import type VisitComponentForm from 'visit/estate/form/VisitComponentForm';
import type VisitRoomForm from 'visit/estate/form/VisitRoomForm';
import type GeneralStateForm from 'visit/invOfFix/form/GeneralStateForm';

/**
 * The keys are also what `#popupOf` takes, so a new kind of form needs a key here and a popup
 * field in the class.
 */
export interface Forms {
  readonly visitRoomForm: VisitRoomForm;
  readonly visitComponentForm: VisitComponentForm;
  readonly visitBuildingTradeForm: VisitBuildingTradeForm;
  readonly generalStateForm: GeneralStateForm;
}

/**
 * The forms of rooms, building trades and components. Each answers with its element, which has taken the values and is
 * not saved; one that is closed leaves the element as it is, and never answers.
 */
export default class FormPopups extends AbstractWidget {
  override templateString = '<div></div>';
  /**
   * These fields are initialised before `forms` can be assigned. That works because `#popupOf`
   * only returns a function here, and the form is looked up when that function is called.
   */
  readonly m_popupFormGeneralState = this.#popupOf('generalStateForm');
  readonly m_popupFormVisitRoom = this.#popupOf('visitRoomForm');
  readonly m_popupFormVisitRoomBuildingTrade = this.#popupOf('visitBuildingTradeForm');
  readonly m_popupFormVisitRoomComponent = this.#popupOf('visitComponentForm');

  popupManager!: PopupManager;
  /** Given once, with their choices. */
  forms!: Forms;

  displayVisitRoomDetailPopup(room: VisitRoom): Promise<VisitRoom> {
    return this.#edit(this.m_popupFormVisitRoom(), room, room.get('room.label'));
  }

  displayVisitRoomBuildingTradeDetailPopup(trade: VisitRoomBuildingTrade): Promise<VisitRoomBuildingTrade> {
    return this.#edit(this.m_popupFormVisitRoomBuildingTrade(), trade, trade.get('buildingTrade.label'));
  }

  displayVisitRoomComponentDetailPopup(component: VisitRoomComponent): Promise<VisitRoomComponent> {
    const popup = this.m_popupFormVisitRoomComponent();
    // One popup serves all components, so the unit beside the quantity is replaced before each
    // opening; otherwise the last component's unit would still stand there.
    const quantity = popup.formWidget?.find('quantity', NumberTextBoxInput);
    if (quantity) quantity.addon = component.get('component.measurementUnit.code');
    return this.#edit(popup, component, component.get('component.label'));
  }

  /** No choice comes before it, so it needs no veil but its own. */
  async displayGeneralStateSelectionPopup<E extends Inspected>(element: E, title: string | null): Promise<E> {
    const popup = this.m_popupFormGeneralState();
    popup.apply({ title, vanishes: true });
    // The popup gets the values as an array of their own kind, and `fill` touches the element only
    // after the answer.
    return fill(element, await popup.show(element.toArray()));
  }

  /**
   * Private methods exist before the fields are initialised, so the fields above may call this
   * one.
   */
  #popupOf(name: keyof Forms): () => PopupForm {
    return lazy(() => {
      const popup = this.place(PopupForm.create()) as PopupForm;
      popup.form = this.forms[name] as Form;
      return popup;
    });
  }

  async #edit<E extends Inspected>(popup: PopupForm, element: E, title: string | null): Promise<E> {
    popup.title = title;
    const values = await this.popupManager.show(popup, element.toArray());
    // Reached only once the form has answered. It also takes away the veil that the choice of a
    // building trade leaves standing for this form.
    this.popupManager.hide();
    return fill(element, values);
  }
}
