/** What went wrong, as a value to fill in and to hand on. What is thrown is a `CodedError`. */
export default class ErrorValue<C = unknown, V = unknown> {
  code: C | null;
  value: V | null;
  #message = '';

  constructor(code: C | null = null, message: unknown = '', value: V | null = null) {
    this.code = code;
    this.message = message;
    this.value = value;
  }

  get message(): string {
    return this.#message;
  }

  set message(message: unknown) {
    this.#message = message ? String(message as string) : '';
  }
}
