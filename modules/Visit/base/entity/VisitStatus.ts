import { entity, number, text } from 'orvane/db/entity';
import VISIT_STATUS from 'invOfFix/const/VISIT_STATUS';

/** The office's row for a status; its reference is the letter that visits carry. */
export default class VisitStatus extends entity({ id: number, reference: text }) {
  isValidated(): boolean {
    return this.get('reference') === VISIT_STATUS.VALIDATED;
  }

  isCancelled(): boolean {
    return this.get('reference') === VISIT_STATUS.CANCELLED;
  }

  isIngoing(): boolean {
    return this.get('reference') === VISIT_STATUS.INGOING;
  }
}
