/*
 * Lists the meters of a home and passes the requests to change them on as events. The list's three
 * events go out again under the same names, an addition starts with add-visit-meter, and nothing
 * is saved here. The type popup and the form popup are opened by the caller, who awaits what they
 * resolve to. initForms has to give the form popup its form before showVisitMeterFormPopup is
 * called.
 */
import SelectInput from 'core/widget/form/input/SelectInput';
import HeadBar from 'core/widget/HeadBar';
import FormPopup from 'core/widget/popup/FormPopup';
import SequencePopup from 'core/widget/popup/SequencePopup';
import type Step from 'core/widget/popup/Step';
import type MeterType from 'invOfFix/model/entity/MeterType';
import type { VisitMeterEvents } from 'invOfFix/widget/list/VisitMeterDetailList';
import type VisitMeter from 'visit/invOfFix/entity/VisitMeter';
import type { default as VisitMeterForm, VisitMeterValues } from 'visit/invOfFix/form/VisitMeterForm';
import AbstractMeterView, { type MeterViewEvents } from './section/AbstractMeterView';

interface VisitMeterViewEvents extends MeterViewEvents, VisitMeterEvents {
  'add-visit-meter': [];
}

/** The meters of the home: read, added, changed and deleted. */
export default class VisitMeterView extends AbstractMeterView<VisitMeterViewEvents> {
  m_meterTypes!: SequencePopup<MeterType>;
  m_meterForm!: FormPopup<VisitMeterValues>;

  override init(): void {
    super.init();
    this.m_meterTypes = this.place(SequencePopup.create()) as SequencePopup<MeterType>;
    this.m_meterForm = this.place(FormPopup.create()) as FormPopup<VisitMeterValues>;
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

  initForms(form: VisitMeterForm): void {
    this.m_meterForm.form = form;
  }

  showMeterTypeSequencePopup(title: string, steps: readonly Step[]): Promise<MeterType> {
    return this.m_meterTypes.show(title, steps);
  }

  /** A place that the office no longer lists can't be shown, and is kept. */
  async showVisitMeterFormPopup(visitMeter: VisitMeter): Promise<VisitMeterValues> {
    const { idMeterLocation, currentValue, number, dialDigits } = visitMeter.toArray();
    // A missing or empty label falls back on the general word.
    this.m_meterForm.title = visitMeter.get('meterType.label') || 'Compteur';
    const values = await this.m_meterForm.show({ idMeterLocation, currentValue, number, dialDigits });
    const places = this.m_meterForm.formWidget?.find('idMeterLocation', SelectInput).options;
    // With 7 stored and only 1 and 2 offered, a form that comes back without a place gives 7, and
    // a choice of 2 stands. When 7 is offered, an emptied field stays empty. The options are
    // looked up by string, hence String().
    if (!places?.has(String(idMeterLocation))) values.idMeterLocation ??= idMeterLocation;
    return values;
  }

  protected override readOnly(state: unknown): void {
    // The list is locked in addition to what the section locks.
    super.readOnly(state);
    this.m_list.setReadOnly(state);
  }
}
