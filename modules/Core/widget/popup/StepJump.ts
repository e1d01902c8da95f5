/** A step's result that leads further than the next step: to the one of that number, the first being number 1. */
export default class StepJump {
  readonly #result: unknown;
  readonly #stepNumber: number;

  constructor(result: unknown, stepNumber: number) {
    this.#result = result;
    this.#stepNumber = stepNumber;
  }

  /** What the steps passed over and the one led to receive as the previous result. */
  getResult(): unknown {
    return this.#result;
  }

  getStepNumber(): number {
    return this.#stepNumber;
  }
}
