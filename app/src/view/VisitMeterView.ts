import type ObservableList from 'observer/ObservableList';
import SelectInput from 'core/widget/form/input/SelectInput';
import HeadBar from 'core/widget/HeadBar';
import ConfirmationPopup from 'core/widget/popup/ConfirmationPopup';
import FormPopup from 'core/widget/popup/FormPopup';
import SequencePopup from 'core/widget/popup/SequencePopup';
import type Step from 'core/widget/popup/Step';
import type MeterType from 'invOfFix/model/entity/MeterType';
import VisitMeterDetailList, {
  type UnsavedIndex,
  type VisitMeterEvents,
} from 'invOfFix/widget/list/VisitMeterDetailList';
import type VisitMeter from 'visit/invOfFix/entity/VisitMeter';
import type { default as VisitMeterForm, VisitMeterValues } from 'visit/invOfFix/form/VisitMeterForm';
import SectionBar from 'visit/screen/SectionBar';
import VisitHeadBar from 'visit/screen/VisitHeadBar';
import AbstractMeterView, { type MeterViewEvents } from './section/AbstractMeterView';
import template from './template/VisitMeterView.html?raw';

interface VisitMeterViewEvents extends MeterViewEvents, VisitMeterEvents {
  'add-visit-meter': [];
}

/** The meters of the home: read, added, changed and deleted. */
export default class VisitMeterView extends AbstractMeterView<VisitMeterViewEvents> {
  override templateString = template;
  override widgets = {
    ConfirmationPopup,
    FormPopup,
    SectionBar,
    SequencePopup,
    VisitHeadBar,
    VisitMeterDetailList,
  };
  m_list!: VisitMeterDetailList;
  m_meterTypes!: SequencePopup<MeterType>;
  m_meterForm!: FormPopup<VisitMeterValues>;

  override init(): void {
    super.init();
    this.setCompactTitle('COMPTEURS', HeadBar.ICON.METER);
    this.offerAddition('Ajouter un compteur', () => this.emit('add-visit-meter'));
    this.m_meterTypes.addSearchBoxFilter('keywords');
    this.connect(this.m_list, 'modify-visit-meter-index', (visitMeter, index) =>
      this.emit('modify-visit-meter-index', visitMeter, index),
    );
    this.connect(this.m_list, 'modify-visit-meter', (visitMeter) =>
      this.emit('modify-visit-meter', visitMeter),
    );
    this.connect(this.m_list, 'delete-visit-meter', (visitMeter) =>
      this.emit('delete-visit-meter', visitMeter),
    );
  }

  /** The cards and their count follow the list. */
  generate(visitMeters: ObservableList<VisitMeter>): void {
    this.m_list.visitMeterDetailList = visitMeters;
    this.setVisitMeterNumber(visitMeters);
    this.connect(visitMeters, ['insert', 'delete'], () => this.setVisitMeterNumber(visitMeters));
  }

  initForms(form: VisitMeterForm): void {
    this.m_meterForm.form = form;
  }

  listUnsaved(): UnsavedIndex[] {
    return this.m_list.listUnsaved();
  }

  showMeterTypeSequencePopup(title: string, steps: readonly Step[]): Promise<MeterType> {
    return this.m_meterTypes.show(title, steps);
  }

  /** A place that the office no longer lists can't be shown, and is kept. */
  async showVisitMeterFormPopup(visitMeter: VisitMeter): Promise<VisitMeterValues> {
    const { idMeterLocation, currentValue, number, dialDigits } = visitMeter.toArray();
    this.m_meterForm.title = visitMeter.get('meterType.label') || 'Compteur';
    const values = await this.m_meterForm.show({ idMeterLocation, currentValue, number, dialDigits });
    const places = this.m_meterForm.formWidget?.find('idMeterLocation', SelectInput).options;
    if (!places?.has(String(idMeterLocation))) values.idMeterLocation ??= idMeterLocation;
    return values;
  }

  protected override readOnly(state: unknown): void {
    super.readOnly(state);
    this.m_list.setReadOnly(state);
  }
}
