/** A fixed sequence of draws: the agency looks lived in, and is the same each time it is made. */
export default class Chance {
  #state: number;

  constructor(seed: number) {
    this.#state = seed;
  }

  /** True in about so many cases out of one. */
  happens(share: number): boolean {
    return this.#next() < share;
  }

  /** A whole number between two bounds, both included. */
  whole(lowest: number, highest: number): number {
    return lowest + Math.floor(this.#next() * (highest - lowest + 1));
  }

  pick<T>(choices: readonly T[]): T {
    const choice = choices[Math.floor(this.#next() * choices.length)];
    if (choice === undefined) throw new Error('There is nothing to choose from.');
    return choice;
  }

  /** Digits of a serial number, a door code or a phone number. */
  digits(count: number): string {
    return Array.from({ length: count }, () => this.whole(0, 9)).join('');
  }

  /** The mulberry32 generator: short, even enough, and the same on every machine. */
  #next(): number {
    this.#state = (this.#state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(this.#state ^ (this.#state >>> 15), 1 | this.#state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296;
  }
}
