/** Draws at once the lines of a list that can be in sight when a screen opens, and the rest when those have been seen. */
export default class Drawing {
  #left: number;
  #waiting: (() => void)[] = [];

  constructor(inSight: number) {
    this.#left = inSight;
  }

  /** A line, when its turn comes. */
  draw(line: () => void): void {
    if (this.#left > 0) {
      this.#left--;
      line();
    } else this.#waiting.push(line);
  }

  /** All are asked for: what waits comes after the next frame. */
  pause(): void {
    if (this.#waiting.length > 0) requestAnimationFrame(() => setTimeout(() => this.finish()));
  }

  /** For whoever needs all lines now. */
  finish(): void {
    this.#left = Infinity;
    for (const line of this.#waiting.splice(0)) line();
  }

  /** The lines are no longer wanted. */
  cancel(): void {
    this.#waiting = [];
  }
}
