import ESTATE_TYPE, { type EstateType } from 'estate/const/ESTATE_TYPE';
import Visit from 'visit/base/entity/Visit';
import VisitEstate from 'visit/estate/entity/VisitEstate';

/** A census, a node of one, or several of these. */
export type Surveyed = Visit | VisitEstate | Iterable<Visit | VisitEstate>;

/** Every node of the estate from there down, each before what stands below it. */
export function nodesFrom(surveyed: Surveyed): VisitEstate[] {
  if (!(surveyed instanceof Visit || surveyed instanceof VisitEstate))
    return [...surveyed].flatMap(nodesFrom);
  const below = nodesFrom(surveyed.get('visitEstates') ?? []);
  return surveyed instanceof VisitEstate ? [surveyed, ...below] : below;
}

/** The nodes above one, the nearest first. */
export function nodesAbove(node: VisitEstate): VisitEstate[] {
  const above = node.get('visitEstateParent');
  return above ? [above, ...nodesAbove(above)] : [];
}

/** The node of a level on the way up from one, which may be that one itself. */
export function nodeOfLevel(node: VisitEstate, level: EstateType): VisitEstate | undefined {
  return [node, ...nodesAbove(node)].find((each) => each.get('estate.type') === level);
}

export function censusOf(node: VisitEstate): Visit | null {
  return nodeOfLevel(node, ESTATE_TYPE.PROGRAM)?.get('visitParent') ?? null;
}
