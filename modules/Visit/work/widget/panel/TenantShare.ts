import type { Connected } from 'platform/toolkit/Connected';
import { WHOLE_SHARE } from 'dilapidation/const/wear';
import { shareOf, toCents } from 'work/amounts';
import type { Fields } from './fields';

/** What the repair would come to at a share; nothing without a price. */
export type Amounts = Record<'totalAmount' | 'tenantAmount', number | null> | undefined;

/**
 * Keeps share and amount of a panel in step. What the inspector types in one box is written to the other, never back.
 * It is the share that is stored: whenever the amount is not being typed, it is the one that the share gives.
 */
export default class TenantShare {
  readonly #fields: Fields;
  readonly #amountsAt: (share: number) => Amounts;
  #proposed = WHOLE_SHARE;
  #wasChanged = 0;
  /** What the share was before "Dégradation ?" forced it. */
  #beforeDeterioration: number | undefined;
  /** What wear alone would leave of a share that was saved as forced. */
  #wearShare: number | undefined;

  constructor(owner: Connected, fields: Fields, amountsAt: (share: number) => Amounts) {
    this.#fields = fields;
    this.#amountsAt = amountsAt;
    owner.connect(fields.tenantShare.i_field, 'input', () => this.refresh());
    owner.connect(fields.tenantAmount.i_field, 'input', () => this.#followAmount());
    owner.connect(fields.tenantAmount, 'blur', () => this.refresh());
    owner.connect(fields.quantity, 'change', () => this.refresh());
    owner.connect(fields.deteriorationBlock, 'display-change', (isOn) => this.#answer(isOn));
    // Out of sight, a mistake could not be mended, and would hold up the works order.
    owner.connect(fields.tenantShareBlock, 'display-change', (isOn) => {
      if (!isOn) this.#write(fields.tenantShare.isValid() ? this.value : this.#proposed);
    });
  }

  /** In percent, as it will be stored. */
  get value(): number {
    return toCents(Number(this.#fields.tenantShare.value));
  }

  /** Begins with a repair's flags: nothing of the one before is left. */
  start(changed: number, deterioration: boolean, wearShare?: number): void {
    this.#wasChanged = changed;
    this.#beforeDeterioration = undefined;
    this.#wearShare = deterioration ? wearShare : undefined;
    this.#fields.deteriorationBlock.wrap = !deterioration;
    this.#lock(deterioration);
  }

  /** Any other share counts as the inspector's own decision, which wear no longer lowers. */
  propose(share: number | null | undefined): void {
    this.#proposed = Number(share ?? WHOLE_SHARE);
    this.#write(this.#proposed);
  }

  /** After the price, the quantity or the share has changed. */
  refresh(): void {
    if (Number.isNaN(this.value)) return;
    this.#fields.tenantAmount.setValue(this.#amountsAt(this.value)?.tenantAmount ?? 0).removeError();
    this.#markChange();
  }

  #followAmount(): void {
    const { tenantAmount, tenantShare } = this.#fields;
    const share = shareOf(Number(tenantAmount.value), this.#amountsAt(WHOLE_SHARE)?.totalAmount);
    if (share === undefined) return;
    tenantShare.setValue(share).isValid();
    this.#markChange();
  }

  /** Each touch is reported, also of the answer that stands. */
  #answer(isDeterioration: boolean): void {
    let before = this.#beforeDeterioration ?? this.value;
    if (!isDeterioration && this.#wearShare !== undefined) {
      // The whole was charged for the damage alone, and decided by nobody.
      before = this.#proposed = this.#wearShare;
      this.#wearShare = undefined;
      this.#wasChanged = 0;
    }
    this.#beforeDeterioration = isDeterioration ? before : undefined;
    this.#lock(isDeterioration);
    this.#write(isDeterioration ? WHOLE_SHARE : before);
  }

  /** What was typed may be no number. */
  #write(share: number): void {
    this.#fields.tenantShare.setValue(Number.isNaN(share) ? this.#proposed : share).removeError();
    this.refresh();
  }

  #lock(isLocked: boolean): void {
    this.#fields.tenantShare.setReadOnly(isLocked);
    this.#fields.tenantAmount.setReadOnly(isLocked);
  }

  #markChange(): void {
    const isDecided = this.#beforeDeterioration !== undefined || this.value !== toCents(this.#proposed);
    this.#fields.changed.setValue(isDecided ? 1 : this.#wasChanged);
  }
}
