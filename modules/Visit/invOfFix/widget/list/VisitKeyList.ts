/*
 * Keeps one block on the page for each key of a list and passes the blocks' requests on as its own
 * events, with the key added. Setting `visitKeys` empties the list, listens for insertions and
 * then builds a block for each key present. Mode and total display are remembered here, so that a
 * block made later starts with them.
 */
import type { Handle } from 'platform/toolkit/Handle';
import type List from 'observer/List';
import AbstractWidget from 'read-only/AbstractWidget';
import type VisitKey from 'visit/invOfFix/entity/VisitKey';
import css from './design/VisitKeyList.css?inline';
import VisitKeyBlock, { type KeyMode, type VisitKeyEvents } from './VisitKeyBlock';

const REQUESTS = ['onModifyVisitKey', 'onFullModifyVisitKey', 'onDeleteVisitKey'] as const;

/** One block for each kind of key of a visit. Pricing and saving are the screen's matter. */
export default class VisitKeyList extends AbstractWidget<VisitKeyEvents> {
  override templateString = '<div class="visitKeyList ov-column"></div>';
  override css = css;
  readonly #blocks = new Map<VisitKey, VisitKeyBlock>();
  #insertions: Handle | undefined;
  #mode: KeyMode | undefined;
  #displayTotal = true;

  set visitKeys(keys: List<VisitKey>) {
    // The former list must be let go first, or its insertions would still add blocks here.
    this.clear();
    // Only a key that is inserted later is scrolled to; those of the first filling are not.
    this.#insertions = this.connect(keys, 'insert', (visitKey) =>
      this.addVisitKey(visitKey).domNode.scrollIntoView({ block: 'nearest' }),
    );
    for (const visitKey of keys) this.addVisitKey(visitKey);
  }

  /** For the blocks that are made from now on. */
  set displayTotal(shown: boolean) {
    // Anything but a boolean, such as undefined, keeps the last value, which is true at first.
    if (typeof shown === 'boolean') this.#displayTotal = shown;
  }

  addVisitKey(visitKey: VisitKey): VisitKeyBlock {
    const block = this.place(
      VisitKeyBlock.create({
        visitKey,
        displayTotal: this.#displayTotal,
        mode: this.#mode,
        locked: Boolean(this.getReadOnly()),
      }),
    );
    this.#blocks.set(visitKey, block);
    for (const request of REQUESTS) block.on(request, () => this.emit(request, visitKey));
    // The block goes with its key, whoever deletes it.
    block.connect(visitKey, 'delete', () => this.#remove(visitKey));
    return block;
  }

  /** For one key or for all, and for those to come. */
  switchIngoingMode(visitKey?: VisitKey): void {
    this.#switch('ingoing', visitKey);
  }

  switchStandardMode(visitKey?: VisitKey): void {
    this.#switch('standard', visitKey);
  }

  setReturnedDisplay(visitKey: VisitKey, displayReturned: boolean): void {
    // A key without a block is passed over.
    this.#blocks.get(visitKey)?.apply({ displayReturned });
  }

  setPriceDisplay(visitKey: VisitKey, displayTotal: boolean): void {
    this.#blocks.get(visitKey)?.apply({ displayTotal });
  }

  clear(): void {
    this.#insertions?.remove();
    // A Map allows an entry to be deleted while its keys are being walked.
    for (const visitKey of this.#blocks.keys()) this.#remove(visitKey);
  }

  protected override readOnly(state: unknown): void {
    // Blocks made later read the state in `addVisitKey`.
    for (const block of this.#blocks.values()) block.locked = Boolean(state);
  }

  #switch(mode: KeyMode, only: VisitKey | undefined): void {
    // Kept even when one key is named, so later blocks start in this mode too.
    this.#mode = mode;
    for (const [visitKey, block] of this.#blocks) if (!only || only === visitKey) block.mode = mode;
  }

  #remove(visitKey: VisitKey): void {
    this.#blocks.get(visitKey)?.destroy();
    this.#blocks.delete(visitKey);
  }
}
