import Form from 'core/form/Form';
import type ValidatorGenerator from 'core/validator/ValidatorGenerator';
import { commentsBlock, priceSchedule, workBlocks } from './parts';

/** The works of one article, where the choice of a schedule concerns the works order alone. */
export default class VisitWorkCreationForm extends Form {
  constructor(generator: ValidatorGenerator) {
    super('VisitWorkCreationForm');
    this.setValidatorGenerator(generator).add(commentsBlock(), workBlocks(priceSchedule()));
  }
}
