/** Written in two parts: a pattern that counts to the end of a photo overflows the stack. */
const LONG_BASE64 = /[A-Za-z0-9+/=]{256}[A-Za-z0-9+/=]*/g;

/**
 * Carries the pictures round the XSLT engine, which would take ten times their size in memory: they are nine tenths
 * of a report. A ticket stands in the place of each, which no one can have typed.
 */
export default class Luggage {
  readonly #mark = crypto.getRandomValues(new Uint32Array(3)).join('x');
  readonly #pieces: string[] = [];

  checkIn(text: string): string {
    return text.replace(LONG_BASE64, (piece) => `${this.#mark}(${this.#pieces.push(piece) - 1})`);
  }

  claim(text: string): string {
    const tickets = new RegExp(`${this.#mark}\\((\\d+)\\)`, 'g');
    return text.replace(tickets, (ticket, number: string) => this.#pieces[Number(number)] ?? ticket);
  }
}
