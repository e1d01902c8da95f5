import mayReopen from 'visit/screen/mayReopen';
import AbstractMeterController from './section/AbstractMeterController';

/** The older screen of meters, which only its address opens. Where validation is mandatory, a saved index takes the section up again. */
export default class MeterDetailController extends AbstractMeterController {
  override async init(): Promise<void> {
    const { header, visitMeters } = await this.load();
    const parameters = await this.get('visit/if/parameter-manager');
    const isMandatory = await parameters.isValidationMandatory(header.visit);
    const view = await this.display(() => import('app/view/MeterDetailView'));
    if (isMandatory) view.requireIndexes(visitMeters);
    this.attend(view);
    // Asked once for all the indexes that "Valider" saves together.
    let question: Promise<boolean> | undefined;
    const askToReopen = () =>
      (question ??= mayReopen(view.m_confirmation, header.visit).finally(() => (question = undefined)));
    this.connect(
      view,
      'meterDetailView-processMeterIndexModifying',
      async ({ visitMeter, newIndex, callBack }) => {
        if (!(await this.saveIndex(visitMeter, newIndex, isMandatory ? askToReopen : undefined))) return;
        callBack();
        if (isMandatory) await this.validate(view, false);
      },
    );
    this.connect(view, 'meterDetailView-processVisitMetersValidation', (finish) =>
      this.validate(view, finish),
    );
  }
}
