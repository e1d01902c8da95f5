import Block from 'core/form/Block';
import Form from 'core/form/Form';
import type ValidatorGenerator from 'core/validator/ValidatorGenerator';
import { commentsBlock, priceSchedule, required, workBlocks } from './parts';

/** The works of one article, where one schedule, chosen before all else, prices both. */
export default class VisitWorkCreationSupplierPriceModeForm extends Form {
  constructor(generator: ValidatorGenerator) {
    super('VisitWorkCreationForm');
    this.setValidatorGenerator(generator).add(
      new Block('priceScheduleSelectionBlock').add(priceSchedule(required())),
      workBlocks(),
      commentsBlock(),
    );
  }
}
