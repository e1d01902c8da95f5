import Block from './Block';
import type Input from './Input';

/** Inputs in two columns; on a narrow screen the second follows the first. */
export default function columns(name: string, first: readonly Input[], second: readonly Input[]): Block {
  return new Block(name, Block.DIRECTION.HORIZONTAL).add(
    new Block('firstColumn').add(first),
    new Block('secondColumn').add(second),
  );
}
