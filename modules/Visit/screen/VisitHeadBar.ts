import HeadBar from 'core/widget/HeadBar';
import { markup, type Content } from 'platform/toolkit/markup';
import type { Identification } from './identification';
import identify from './identify';

const { ICON, DIRECTION } = HeadBar;

/**
 * The head bar of a visit's screens: the way back, and which visit this is. A screen that has no room for its own
 * title makes it `compact`: the bar then bears the title and the screen's actions in the place of the names.
 *
 *     this.connect(this.m_headBar, '_iconClick_return', 'view-back');
 *     this.m_headBar.setTitle('REMISE DES CLÉS', HeadBar.ICON.KEY);
 *     this.i_add = this.m_headBar.addAction(HeadBar.ICON.PLUS, 'Ajouter une clé', () => this.#add());
 *     this.m_headBar.identification = identifyVisit(visit);
 */
export default class VisitHeadBar extends HeadBar {
  #names: HTMLElement[] = [];
  readonly #compactNodes: HTMLElement[] = [];
  readonly #withdrawn = new Set<HTMLElement>();
  #compact = false;
  #tenantShown = true;

  protected override init(): void {
    this.addIcon(ICON.RETURN, DIRECTION.LEFT, true, 'return');
  }

  set identification(identification: Identification) {
    this.i_centerContainer.replaceChildren();
    this.#names = identify(this, identification);
    this.#arrange();
  }

  set compact(compact: boolean) {
    this.#compact = compact;
    this.#arrange();
  }

  /** An upright phone has room for two names. */
  set tenantShown(shown: boolean) {
    this.#tenantShown = shown;
    this.#arrange();
  }

  /** Of the compact bar; returns the node that holds the text. */
  setTitle(title: Content, icon?: string): HTMLElement {
    const text = markup`<b>${title}</b>`;
    return this.#addCompact(icon ? this.addIconedLabel(icon, text) : this.addLabel(text));
  }

  /** Of the compact bar, from left to right. */
  addAction(icon: string, name: string, act: () => unknown): HTMLElement {
    const action = this.addIcon(icon, DIRECTION.RIGHT, true, act);
    action.ariaLabel = name;
    return this.#addCompact(action);
  }

  /** An action that is not offered stays away however the device is turned. */
  offer(action: HTMLElement, isOffered: boolean): void {
    if (isOffered) this.#withdrawn.delete(action);
    else this.#withdrawn.add(action);
    this.#arrange();
  }

  #addCompact(node: HTMLElement): HTMLElement {
    this.#compactNodes.push(node);
    this.#arrange();
    return node;
  }

  #arrange(): void {
    const show = (node: HTMLElement, shown: boolean) =>
      shown ? this.showElement(node) : this.hideElement(node);
    // The tenant and the separator before the name come after three nodes.
    this.#names.forEach((node, rank) => show(node, !this.#compact && (rank < 3 || this.#tenantShown)));
    for (const node of this.#compactNodes) show(node, this.#compact && !this.#withdrawn.has(node));
  }
}
