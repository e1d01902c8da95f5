import { valueIn } from 'core/widget/tables';
import QuestionBlock from './QuestionBlock';

const TYPE = { TEXT: 'input', SELECT: 'select' } as const;

/** Asks whether the tenant pays. What stands behind the answer is up to whoever shows the block. */
export default class WorkDetailSetting extends QuestionBlock {
  static readonly TYPE = TYPE;

  readonly i_directive = document.createElement('p');
  readonly i_input = document.createElement('div');
  #input: string | undefined;

  protected override _initDefault(): void {
    super._initDefault();
    this.question = 'à la charge du locataire ?';
    this.containerNode.append(this.i_directive, this.i_input);
  }

  set directive(directive: string) {
    this.i_directive.textContent = directive;
  }

  get input(): string | undefined {
    return this.#input;
  }

  /** One of `TYPE`; anything else is none. */
  set input(type: string | undefined) {
    this.#input = this.getConfig(TYPE, type);
  }

  /** The value when the table has it, else the default. */
  getConfig<T extends string>(
    table: Readonly<Record<string, T>> | null | undefined,
    value: string | null | undefined,
    byDefault?: T,
  ): T | undefined {
    if (!table || !value) return undefined;
    return valueIn(table, value) ?? byDefault;
  }
}
