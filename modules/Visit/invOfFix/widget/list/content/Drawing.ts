/** So many lines can be in sight when a room opens: those of an upright tablet. */
const IN_SIGHT = 12;

/** Draws at once the lines of a room that can be in sight, and the rest when those have been seen. */
export default class Drawing {
  #left = IN_SIGHT;
  #waiting: (() => void)[] = [];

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

  /** The room has been left. */
  cancel(): void {
    this.#waiting = [];
  }
}
