/*
 * Builds the blocks from which the two creation forms are put together. They differ in where the
 * schedule select goes: handed to `workBlocks`, it sits under the works order question; in a block
 * of its own, it comes first and is required.
 */
import Block from 'core/form/Block';
import Input from 'core/form/Input';
import ValidatorSpecification from 'core/form/ValidatorSpecification';

// What the forms of the two works modes are made of. Each call makes new elements, since they hold values.

export const REQUIRED = 'Cette valeur est requise.';

const { HIDDEN, NUMBER_TEXT_BOX, SELECT, TEXT_AREA } = Input.TYPE;

export function required(): ValidatorSpecification {
  return new ValidatorSpecification('RequiredValidator', REQUIRED);
}

/**
 * Without rules the select may stay empty, which suits a form where only a works order needs a
 * schedule.
 */
export function priceSchedule(...rules: ValidatorSpecification[]): Input {
  return new Input('priceSchedule', SELECT, 'Bordereau : ', rules, { size: 'large' });
}

export function commentsBlock(): Block {
  const tooLong = 'Attention, votre commentaire est trop long.';
  const length = new ValidatorSpecification('TextLengthValidator', tooLong, [200]);
  return new Block('commentsBlock').add(
    new Input('comments', TEXT_AREA, 'Commentaires : ', [length], { size: 'fullWidth', rows: 3 }),
  );
}

/** From "Dégradation ?" down to the quantity; the inputs are those of the works order. */
export function workBlocks(...ofOrder: Input[]): Block[] {
  // Quantity is the one input here with a required rule, and its block has no question in front.
  // Its minimum of 0.01 rules out zero, while the share may go down to -1.
  return [
    question('deteriorationBlock', 'Dégradation ?', new Input('changed', HIDDEN)),
    question(
      'tenantShareBlock',
      'À la charge du locataire ?',
      new Input('tenantShare', NUMBER_TEXT_BOX, 'Part du locataire (%) : ', [], {
        size: 'small',
        constraints: { min: -1, max: 100 },
      }),
      new Input('tenantAmount', NUMBER_TEXT_BOX, 'Montant Facturable (€) : ', [], { size: 'small' }),
    ),
    question('priceScheduleBlock', 'Commande de travaux ?', ...ofOrder),
    question('withdrawalOrderBlock', 'Bon de retrait ?'),
    question(
      'visitRoomMeterBlock',
      "À partir d'un métré ?",
      new Input('visitRoomMeter', SELECT, 'Métré : ', [], {
        size: 'large',
        defaultLabel: "Selection d'un métré",
      }),
    ),
    new Block('quantityBlock').add(
      new Input('quantity', NUMBER_TEXT_BOX, 'Quantité : ', [required()], {
        size: 'small',
        constraints: { min: 0.01, max: 9999.99 },
      }),
    ),
  ];
}

/**
 * The label goes on a bar, and the block starts undisplayed. Without `inputs`, as for the
 * withdrawal order, the question is all there is.
 */
function question(name: string, label: string, ...inputs: Input[]): Block {
  return new Block(name, 'vertical', { displayBar: { label, initDisplay: false } }).add(inputs);
}
