import { paintState, WEAR_DIRECTIONS, wearDirection, type MaybeState } from 'invOfFix/tools/generalState';

/** The nodes that show an element's wear, laid out by `design/WearButton.css`. */
export interface WearNodes {
  readonly wearButton: HTMLElement;
  /** The button that is filled with the present state's colour. */
  readonly generalStateColor: HTMLElement;
  readonly generalStateLabel: HTMLElement;
  /** The notch in its corner, which names the previous state beside its colour. */
  readonly prevGeneralStateColor: HTMLElement;
}

const SPOKEN = { upgrade: 'amélioré', downgrade: 'dégradé', equal: 'inchangé' } as const;

/** Until an element has a state, it bears the name of its previous one, without the colour. */
export function drawWear(nodes: WearNodes, present: MaybeState, previous: MaybeState): void {
  const { wearButton, generalStateColor: square, prevGeneralStateColor: notch } = nodes;
  const label = (present ?? previous)?.get('label') ?? 'Etat non défini';
  const before = present ? `Avant : ${previous?.get('label') ?? ''}` : 'Ancien état';
  const direction = wearDirection(previous, present);
  nodes.generalStateLabel.textContent = label;
  notch.textContent = previous ? before : '';
  notch.classList.toggle('ov-hidden', !previous);
  paintState(square, present);
  paintState(notch, previous);
  for (const each of WEAR_DIRECTIONS) wearButton.classList.toggle(each, each === direction);
  // What is seen comes in one piece, so that it can be said to a voice control.
  const spoken = [label, notch.textContent, direction && SPOKEN[direction]];
  square.ariaLabel = `État : ${spoken.filter(Boolean).join(', ')}`;
}
