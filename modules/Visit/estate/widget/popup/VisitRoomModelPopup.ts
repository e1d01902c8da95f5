/*
 * Lets the user pick a room model from tiles, lists the model's components and offers a form for
 * the room beside them. The form has to be given first, because showing a room and selecting a
 * tile both reach into it. Picking a tile proposes the model's areas as hints, the apply button
 * copies the model into the form, and confirming copies the form into the room. Hiding drops the
 * selection, the list, the form's values and the room, so that the popup can be shown again.
 */
import type { Content } from 'platform/toolkit/markup';
import type FormModel from 'core/form/Form';
import formatMeasure from 'core/tool/formatMeasure';
import FormFillingHelper from 'core/view/helper/FormFillingHelper';
import FormHelper from 'core/view/helper/FormHelper';
import Button from 'core/widget/Button';
import type Form from 'core/widget/form/Form';
import DatePickerInput from 'core/widget/form/input/DatePickerInput';
import LabelDecorator from 'core/widget/form/input/LabelDecorator';
import NumberTextBoxInput from 'core/widget/form/input/NumberTextBoxInput';
import type Pictogram from 'core/widget/Pictogram';
import panelCss from 'core/widget/popup/design/FullScreenPictogramPopup.css?inline';
import FullScreenPictogramPopup from 'core/widget/popup/FullScreenPictogramPopup';
import type RoomModel from 'estate/model/entity/RoomModel';
import RoomModelComponentContentList from 'estate/widget/list/RoomModelComponentContentList';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import fill from 'visit/estate/form/fill';
import type VisitRoomForm from 'visit/estate/form/VisitRoomForm';
import css from './design/VisitRoomModelPopup.css?inline';

/**
 * The literal types let these names serve as keys of SHORT_LABELS and of the areas given to #hint.
 */
const AREAS = ['floorArea', 'livingArea'] as const;
const DATES = ['commissioningDate', 'decommissioningDate'] as const;
const SHORT_LABELS = { floorArea: 'S. réelle : ', livingArea: 'S. habitable : ' };

/** The inspector picks a model for a room, sees what it brings, and fills in the room's form. Nothing is saved here. */
export default class VisitRoomModelPopup extends FullScreenPictogramPopup<RoomModel> {
  /**
   * This field replaces the inherited value, so the panel's own stylesheet has to be listed here
   * too.
   */
  override css = [panelCss, css];
  m_components!: RoomModelComponentContentList;
  m_applyModel!: Button;
  #form: Form | undefined;
  /**
   * Held from show until clear; while it is undefined, a confirmation resolves with the model and
   * writes to no room.
   */
  #visitRoom: VisitRoom | undefined;

  protected override init(): void {
    super.init();
    this.domNode.classList.add('VisitRoomModelPopup');
    this.m_components = RoomModelComponentContentList.create();
    this.addContent(this.m_components);
    this.m_applyModel = Button.create({ label: 'Appliquer modèle', color: Button.COLOR.GREY });
    this.place(this.m_applyModel, this.i_actionBar, this.i_actionBar.firstChild);
    this.connect(this.m_applyModel, 'clickButton', () => this.#takeMeasures());
    this.on('onSubmit', () => this.#fillRoom());
    // Comes last, as it switches m_applyModel, which must exist by then.
    this.#choose(undefined);
  }

  /** Comes before everything else. */
  set visitRoomForm(model: VisitRoomForm) {
    this.#form?.destroy();
    this.#form = new FormHelper().process(model as FormModel) ?? undefined;
    this.addContent(this.formWidget, 'first');
    // Both values are read at the time of the check, so a form that replaces this one is the one
    // validated.
    this.validationFunction = () => this.selected !== undefined && this.formWidget.isValid();
  }

  get formWidget(): Form {
    if (!this.#form) throw new TypeError('The room model popup has no form');
    return this.#form;
  }

  /** The room into which a valid confirmation writes the form's values. */
  set visitRoom(visitRoom: VisitRoom) {
    this.#visitRoom = visitRoom;
    this.#hint('Pièce', visitRoom.toArray());
    const date = visitRoom.get('commissioningDate');
    // The date goes into the input itself, unlike the areas, which are shown as hints. A room
    // without a date leaves the input as it is.
    if (date) this.formWidget.setValue('commissioningDate', date);
  }

  /** Held upright, the form has shorter labels and wider fields. */
  set upright(upright: boolean) {
    const form = this.formWidget;
    for (const name of DATES) form.find(name, DatePickerInput).size = upright ? 'large' : 'medium';
    for (const name of AREAS) {
      // The form may hold the input inside a decorator that carries the label, so the label is set
      // on this and the size on the input found within. Turning back takes the label from the
      // form's model again.
      const labelled = form.get(name);
      form.find(name, NumberTextBoxInput).size = upright ? 'medium' : 'small';
      if (labelled instanceof LabelDecorator)
        labelled.label = upright ? SHORT_LABELS[name] : labelled.getModel()?.getLabel();
    }
  }

  override show(
    title: Content,
    directive: Content,
    label: Content,
    visitRoom?: VisitRoom,
  ): Promise<RoomModel> {
    if (visitRoom) this.visitRoom = visitRoom;
    // Without a model, nothing is confirmed.
    return super.show(title, directive, label) as Promise<RoomModel>;
  }

  override hide(): void {
    // This forgets the room, so #fillRoom has to have run before the popup hides.
    this.clear();
    super.hide();
  }

  /** The tiles stay, and so do the form and the list, empty. */
  override clear(): void {
    this.clearVisitRoomForm();
    this.clearRoomModelComponentList();
    this.#visitRoom = undefined;
    this.#choose(undefined);
  }

  clearVisitRoomForm(): void {
    // Goes round formWidget, which throws without a form, so that clearing is harmless before one
    // is given.
    this.#form?.clear();
    // Its value outlasts its check, and would go unseen into the next room.
    this.#form?.setValue('idGeneralState', null);
  }

  clearRoomModelComponentList(): void {
    this.m_components.clear();
  }

  protected override selectTile(tile: Pictogram<RoomModel>): void {
    this.toggleMenu();
    this.#choose(tile);
    const lines = tile.data?.get('roomModelComponents') ?? [];
    // A line without a component has nothing to name and is left out.
    this.m_components.roomModelComponents = lines.filter((line) => line.get('component'));
    // Replaces both hints of the room: with a room of 8 m² and a model of 0, the living area ends
    // with no hint.
    this.#hint('Modèle', tile.data?.toArray());
  }

  /** Both buttons need a model, and show it. */
  #choose(tile: Pictogram<RoomModel> | undefined): void {
    this.selected = tile;
    this.m_submit.enabled = this.m_applyModel.enabled = tile !== undefined;
  }

  #fillRoom(): void {
    if (this.#visitRoom) fill(this.#visitRoom, this.formWidget.getModel()?.getValues() ?? {});
  }

  #takeMeasures(): void {
    const model = this.selected?.data;
    if (!model) return;
    new FormFillingHelper().process(this.formWidget, model);
    // The inputs now hold the model's values, so the proposals beside them go.
    this.#hint('Modèle', undefined);
  }

  /** Proposes areas beside their inputs, and says whose they are. */
  #hint(source: string, areas: Readonly<Record<(typeof AREAS)[number], number | null>> | undefined): void {
    for (const name of AREAS) {
      const area = areas?.[name];
      // Null, undefined and 0 all remove the hint, while 15 from a model gives "Modèle : 15 m²".
      const hint = area ? `${source} : ${formatMeasure(area, 'm²')}` : null;
      this.formWidget.find(name, NumberTextBoxInput).addon = hint;
    }
  }
}
