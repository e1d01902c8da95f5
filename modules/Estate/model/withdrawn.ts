import type { Id } from 'orvane/db/Index';
import BuildingTrade from './entity/BuildingTrade';
import Component from './entity/Component';
import Room from './entity/Room';

/**
 * What stands for a kind of room that the office has withdrawn from its catalogue: visits go on naming it, and what was
 * found there is shown, printed and charged. It comes after all others.
 */
export function withdrawnRoom(id: Id): Room | undefined {
  const label = `Pièce n° ${id}`;
  return id ? new Room().fromArray({ id: Number(id), label, order: Number.MAX_SAFE_INTEGER }) : undefined;
}

/** The same for a building trade. */
export function withdrawnTrade(id: Id): BuildingTrade | undefined {
  return id ? new BuildingTrade().fromArray({ id: Number(id), label: `Corps d’état n° ${id}` }) : undefined;
}

/** The same for a component. Nothing says any more to which trade it belongs. */
export function withdrawnComponent(id: Id): Component | undefined {
  return id
    ? new Component().fromArray({ id: Number(id), code: '', label: `Composant n° ${id}` })
    : undefined;
}
