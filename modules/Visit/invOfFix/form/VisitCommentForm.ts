import Block from 'core/form/Block';
import FilterSpecification, { type FilterFunction } from 'core/form/FilterSpecification';
import Form from 'core/form/Form';
import Input from 'core/form/Input';
import ValidatorSpecification from 'core/form/ValidatorSpecification';
import type ValidatorGenerator from 'core/validator/ValidatorGenerator';

export type CommentValues = {
  /** The text of the model that was picked last. */
  commentModel: string | null;
  comment: string | null;
};

/** Characters that the office keeps of an observation. */
const MAX_LENGTH = 1000;

/** An observation, typed or put together from ready-made texts. The popup that shows it fills their list. */
export default class VisitCommentForm extends Form<CommentValues> {
  constructor(generator: ValidatorGenerator) {
    super('VisitCommentForm', Block.DIRECTION.HORIZONTAL);
    const append = new FilterSpecification(appendModel, ['comment']);
    const short = new ValidatorSpecification(
      'TextLengthValidator',
      'Attention, votre observation est trop longue.',
      [MAX_LENGTH],
    );
    this.setValidatorGenerator(generator).add(
      new Block('column', Block.DIRECTION.VERTICAL, { floatingLabel: false }).add(
        new Input('commentModel', Input.TYPE.LIST, null, [append], { size: 'fullWidth' }),
        new Input('comment', Input.TYPE.TEXT_AREA, null, [short], { size: 'fullWidth', rows: 3 }),
      ),
    );
  }
}

const appendModel: FilterFunction = (list, [comment]) => {
  const [text, model] = [comment?.getValue(), list.getValue()];
  if (typeof text !== 'string' || typeof model !== 'string') return;
  comment?.setValue(text + separatorAfter(text) + model).isValid();
};

function separatorAfter(text: string): string {
  if (text === '' || text.endsWith(' ')) return '';
  return text.endsWith(',') ? ' ' : ', ';
}
