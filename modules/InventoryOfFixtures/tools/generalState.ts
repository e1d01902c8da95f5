import type GeneralState from 'core/entity/GeneralState';
import type VisitRoom from 'visit/estate/entity/VisitRoom';

export type MaybeState = GeneralState | null | undefined;

/** From the best state to the worst: neuf, bon état, état d’usage, mauvais état, hors service. Each has a token `--ov-state-…`. */
const TONES = ['unused', 'good', 'normal', 'wear', 'bad'] as const;

/** The pseudo state that stands for each element's previous state. */
export const PREVIOUS = { id: -1, label: 'Ancien état', order: -1 } as const;

export type Tone = (typeof TONES)[number] | 'previous';

export const WEAR_DIRECTIONS = ['upgrade', 'downgrade', 'equal'] as const;

export type WearDirection = (typeof WEAR_DIRECTIONS)[number];

/** A state's colour depends on its order alone; beyond the last tone, all are bad. */
export function toneOf(order: number | null | undefined): Tone | undefined {
  return order === PREVIOUS.order ? 'previous' : TONES[Math.min(order ?? 0, TONES.length) - 1];
}

/** Gives a node the colour of a state, which `ov-state` paints. */
export function paintState(node: HTMLElement, state: MaybeState): void {
  const tone = toneOf(state?.get('order'));
  if (tone) node.dataset['state'] = tone;
  else delete node.dataset['state'];
}

/** A higher order is a worse state. */
export function wearDirection(previous: MaybeState, present: MaybeState): WearDirection | undefined {
  if (!previous || !present) return undefined;
  const wear = (present.get('order') ?? 0) - (previous.get('order') ?? 0);
  if (wear === 0) return 'equal';
  return wear > 0 ? 'downgrade' : 'upgrade';
}

/**
 * The id of the state that a home is in, which has none of its own: that of all its rooms or, where they differ and each
 * has the one that it had before, `PREVIOUS`.
 */
export function stateOfHome(rooms: readonly VisitRoom[]): number | undefined {
  const states = rooms.map((room) => [room.get('idGeneralState'), room.get('idPrevGeneralState')]);
  const first = states[0]?.[0];
  if (!first || !states.every(([now]) => now)) return undefined;
  if (states.every(([now]) => now === first)) return first;
  return states.every(([now, before]) => now === before) ? PREVIOUS.id : undefined;
}

/** A state of which nothing is said is offered. */
export function isActive(state: GeneralState): boolean {
  return Number(state.get('active') ?? 1) !== 0;
}
