interface Terms {
  readonly quantity: number;
  /** In percent. */
  readonly share: number;
  /** By the inspector: neither prices nor wear touch it any more. */
  readonly isDecided: boolean;
}

export interface Repair extends Terms {
  readonly place: string;
  /** The line of the price schedule. */
  readonly line: number;
  readonly total: number;
  readonly due: number;
}

/** For tests: what a tenant owes for repairs, reckoned from the rules alone. */
export default class Reckoner {
  /** With tax, by line. */
  readonly prices = new Map<number, number>();
  /** Lines whose schedule is switched off or gone. */
  readonly idle = new Set<number>();
  repairs: readonly Repair[] = [];
  discount = 0;
  /** What wear leaves of a repair where things wear out, in percent. */
  worn = 100;
  isClosed = false;
  readonly #wearing: readonly string[];

  /** The places where things wear out. */
  constructor(wearing: readonly string[]) {
    this.#wearing = wearing;
  }

  get due(): number {
    return cents(this.repairs.reduce((sum, { due }) => sum + due, 0));
  }

  wornAt(place: string): number {
    return this.#wearing.includes(place) ? this.worn : 100;
  }

  /** At today's price. */
  price(place: string, line: number, { quantity, share, isDecided }: Terms): Repair {
    const total = cents((this.prices.get(line) ?? 0) * quantity);
    return { place, line, quantity, share, isDecided, total, due: cents((total * share) / 100) };
  }

  /** The discount keeps its percentage. */
  change(repairs: readonly Repair[]): void {
    const before = this.due;
    this.repairs = repairs;
    this.discount = before > 0 ? cents((this.discount * this.due) / before) : 0;
  }

  /** Of an open visit. */
  bringUpToDate(): void {
    if (!this.isClosed) this.takeOver(this.repairs);
  }

  /** At today's price and wear, which only ever lowers a share, unless a repair keeps its amounts. */
  takeOver(repairs: readonly Repair[]): void {
    this.change(
      repairs.map((repair) => {
        const { place, line, isDecided, share } = repair;
        if (isDecided || this.idle.has(line)) return repair;
        return this.price(place, line, { ...repair, share: Math.min(share, this.wornAt(place)) });
      }),
    );
  }
}

export function cents(amount: number): number {
  return Number(amount.toFixed(2));
}
