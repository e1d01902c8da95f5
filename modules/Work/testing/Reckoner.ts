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
  /** What wear leaves of a repair where things wear out, in percent: of what is old, and of what is newer. */
  worn = { old: 100, newer: 100 };
  /** The places where things wear out, each with its age. */
  readonly ages: Map<string, keyof Reckoner['worn']>;
  isClosed = false;

  constructor(wearing: readonly string[]) {
    this.ages = new Map(wearing.map((place) => [place, 'old']));
  }

  get due(): number {
    return cents(this.repairs.reduce((sum, { due }) => sum + due, 0));
  }

  wornAt(place: string): number {
    const age = this.ages.get(place);
    return age ? this.worn[age] : 100;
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

  /** A share that wear had given is what it would have been by the right date; any other is at most that. */
  correctAge(place: string, age: keyof Reckoner['worn']): void {
    const before = this.wornAt(place);
    this.ages.set(place, age);
    const isFree = ({ isDecided, line }: Repair) => !isDecided && !this.idle.has(line);
    this.takeOver(
      this.repairs.map((each) =>
        each.place === place && each.share === before && isFree(each) ? { ...each, share: 100 } : each,
      ),
    );
  }

  /** Of an open visit. */
  bringUpToDate(): void {
    if (!this.isClosed) this.takeOver(this.repairs);
  }

  /** At today's price and wear, which only ever lowers a share, unless a repair keeps its price. */
  takeOver(repairs: readonly Repair[]): void {
    this.change(
      repairs.map((repair) => {
        const { place, line, share, total, isDecided } = repair;
        if (this.idle.has(line)) return repair;
        if (isDecided) return { ...repair, due: cents((total * share) / 100) };
        return this.price(place, line, { ...repair, share: Math.min(share, this.wornAt(place)) });
      }),
    );
  }
}

export function cents(amount: number): number {
  return Number(amount.toFixed(2));
}
