import Block from 'core/form/Block';
import Input from 'core/form/Input';
import type FilterSpecification from 'core/form/FilterSpecification';
import ValidatorSpecification from 'core/form/ValidatorSpecification';

interface TextOptions {
  readonly size?: 'medium' | 'large';
  /** Checked once the length is right. */
  readonly rules?: readonly (ValidatorSpecification | FilterSpecification)[];
  readonly field?: Partial<HTMLInputElement>;
}

/** A text about the tenant: the browser is not to fill in the inspector's own, nor to offer it at the next tenant's. */
export function text(
  name: string,
  label: string,
  maximum: number,
  { size = 'large', rules = [], field }: TextOptions = {},
): Input {
  const message = `Doit être compris entre 0 et ${maximum} caractères.`;
  const length = new ValidatorSpecification('TextLengthValidator', message, [maximum]);
  return new Input(name, Input.TYPE.TEXT_BOX, label, [length, ...rules], {
    size,
    field: { autocomplete: 'off', ...field },
  });
}

export function column(name: string, ...inputs: Input[]): Block {
  return new Block(name, Block.DIRECTION.VERTICAL).add(inputs);
}
