/*
 * Lets the user read, add, change and delete the meters of a visit. Opening loads the data, the
 * read-only flag and the meter locations, then shows the view and hooks its events to handlers.
 * Adding goes through a popup for the type and then the same form as a change, so both share one
 * way of saving. The list in this.data.visitMeters is shared state and grows after a successful
 * save.
 */
import keywordTest from 'core/tool/keywordTest';
import Step from 'core/widget/popup/Step';
import type MeterType from 'invOfFix/model/entity/MeterType';
import { METER_NATURE } from 'invOfFix/model/entity/MeterTypeNature';
import { readIndex } from 'invOfFix/model/meterIndex';
import type VisitMeter from 'visit/invOfFix/entity/VisitMeter';
import VisitMeterForm from 'visit/invOfFix/form/VisitMeterForm';
import { FAILURE } from 'visit/screen/AbstractVisitController';
import type VisitMeterView from 'app/view/VisitMeterView';
import AbstractMeterController from './section/AbstractMeterController';

/** The meters of a visit: read, added, changed and deleted. */
export default class VisitMeterController extends AbstractMeterController {
  #view!: VisitMeterView;

  override async init(): Promise<void> {
    const { header } = await this.load();
    const [parameters, generator] = await this.get(['visit/if/parameter-manager', 'validator-generator']);
    const [isConsultationMode, locations] = await Promise.all([
      parameters.isConsultationMode(header.visit),
      this.meters.cacheMeterLocations(),
    ]);
    // The flag and the forms are set on the view that this import delivers, so the locations and
    // the consultation mode have to be read before it.
    const view = (this.#view = await this.display(() => import('app/view/VisitMeterView')));
    view.readOnlyMode = isConsultationMode;
    this.attend(view);
    view.initForms(new VisitMeterForm(generator, locations));
    this.connect(view, 'add-visit-meter', () => this.attempt(() => this.#add(), { failure: FAILURE.READ }));
    this.connect(view, 'modify-visit-meter', (visitMeter) => this.attempt(() => this.#edit(visitMeter)));
    this.connect(view, 'modify-visit-meter-index', (visitMeter, index) => this.saveIndex(visitMeter, index));
    this.connect(view, 'delete-visit-meter', (visitMeter) => this.#delete(visitMeter));
    this.connect(view, 'meterDetailView-processVisitMetersValidation', (finish) =>
      this.validate(view, finish),
    );
  }

  async #add(): Promise<void> {
    const [store, types] = await Promise.all([this.get('visitMeter-store'), this.meters.cacheMeterTypes()]);
    const meterType = await this.#view.showMeterTypeSequencePopup('Ajouter un compteur', [
      choiceAmong(types),
    ]);
    // The new meter starts from a previous index of 0 and is tied to the visited home before the
    // form opens on it.
    const visitMeter = store
      .create()
      .fromArray({ prevValue: 0, meterType, idVisitEstate: this.data.idVisitEstate });
    // A failed save returns false, so the list does not gain a meter that has not been stored.
    if (await this.#edit(visitMeter)) this.data.visitMeters.push(visitMeter);
  }

  /** Whether the form's values have been saved. */
  async #edit(visitMeter: VisitMeter): Promise<boolean> {
    // Location and index are taken out because they need converting: a location of "7" becomes 7,
    // while 0 or text that is no number becomes null. The other values are passed on as they come.
    const { idMeterLocation, currentValue, ...facts } = await this.#view.showVisitMeterFormPopup(visitMeter);
    return this.save(
      visitMeter.fromArray({
        ...facts,
        idMeterLocation: Number(idMeterLocation) || null,
        currentValue: readIndex(currentValue),
      }),
    );
  }

  #delete(visitMeter: VisitMeter): Promise<boolean> {
    return this.write(
      () => this.get('visit/visit-delete-service', (service) => service.deleteVisitMeter(visitMeter)),
      {
        failure: FAILURE.DELETE,
        covered: true,
      },
    );
  }
}

/**
 * The nature is filtered once, the keywords anew whenever the step asks. A type stays when its
 * label or its code passes the keyword test.
 */
function choiceAmong(types: readonly MeterType[]): Step<MeterType> {
  const offered = types.filter((type) => type.get('meterTypeNature.code') === METER_NATURE.PRIVATE);
  return new Step<MeterType>(
    ({ keywords }) =>
      offered.filter((type) =>
        [type.get('label'), type.get('code')].some((text) => keywordTest(String(keywords || ''), text)),
      ),
    (type) => new Step.PictogramDefinition(`[${type.get('code') ?? ''}] ${type.get('label') ?? ''}`),
  );
}
