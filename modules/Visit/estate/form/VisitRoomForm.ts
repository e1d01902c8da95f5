/*
 * Assembles the form of a room from shared blocks and its own area inputs. The options decide
 * whether height, state and comment are added, and `steps` decides whether the room picker can be
 * required. A typed floor area flows into the living area through a filter.
 */
import Block from 'core/form/Block';
import FilterSpecification from 'core/form/FilterSpecification';
import Form from 'core/form/Form';
import Input from 'core/form/Input';
import type ValidatorGenerator from 'core/validator/ValidatorGenerator';
import type { SequenceArguments } from 'core/widget/form/input/SequenceInput';
import {
  columns,
  commissioningDate,
  decommissioningDate,
  generalStateBlock,
  pickerBlock,
  type DateValues,
  type StateValues,
} from './inputs';

/**
 * Height and comment are optional here because the form has them only when the options ask for
 * them.
 */
export type VisitRoomValues = DateValues &
  StateValues & { floorArea: number; livingArea: number; height?: number; comment?: string };

/** The parts that the form may go without. */
export type RoomFormOptions = Partial<Record<'idGeneralState' | 'height' | 'comment', boolean>>;

/** The dates, measures and state of a visited room. */
export default class VisitRoomForm extends Form<VisitRoomValues> {
  /**
   * An options object replaces the default as a whole: `{ height: true }` gives a height and drops
   * the general state.
   */
  constructor(
    generator: ValidatorGenerator,
    options: RoomFormOptions = { idGeneralState: true },
    steps?: SequenceArguments,
  ) {
    super('VisitRoomForm');
    const standardFilter = { name: 'roomModel', label: 'Modèle de pièce' };
    // Without `steps` the picker isn't required, even when `modeInsertInput` says "insert".
    this.setValidatorGenerator(generator).add(
      pickerBlock('rooms', { steps, standardFilter }, steps !== undefined),
      columns(
        'mainBlock1',
        [
          commissioningDate(),
          measure('floorArea', 'Surface réelle : ', copyIntoLivingArea()),
          ...(options.height ? [measure('height', 'Hauteur : ')] : []),
        ],
        [decommissioningDate(), measure('livingArea', 'Surface habitable : ')],
      ),
    );
    if (options.idGeneralState) this.add(generalStateBlock());
    if (options.comment) this.add(commentBlock());
  }
}

/**
 * Both bounds belong to the range: 999.99 passes and 1000 is refused.
 */
function measure(name: string, label: string, ...filters: FilterSpecification[]): Input {
  return new Input(name, Input.TYPE.NUMBER_TEXT_BOX, label, filters, {
    size: 'small',
    constraints: { min: 0, max: 999.99 },
  });
}

/** In most rooms the two areas are the same. Where they are not, a finger that only passes by leaves them so. */
function copyIntoLivingArea(): FilterSpecification {
  return new FilterSpecification(
    (floorArea, [livingArea]) => {
      // Both conditions matter: a value set by code isn't an edit, and an empty or zero area isn't
      // copied. After 42.5 is typed the living area is 42.5; typing 0 next leaves it there.
      if (floorArea.wasEdited() && floorArea.getValue()) livingArea?.setValue(floorArea.getValue());
    },
    ['livingArea'],
  );
}

function commentBlock(): Block {
  return new Block('commentBlock', Block.DIRECTION.VERTICAL, { floatingLabel: false }).add(
    new Input('comment', Input.TYPE.TEXT_AREA, 'Commentaire : '),
  );
}
