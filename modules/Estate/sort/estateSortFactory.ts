/*
 * Chooses how estate nodes are compared, from a level or from the parent whose children are to be
 * sorted. Addresses are compared key by key, floors by the number that begins their code, and
 * other nodes by code. Missing nodes or addresses count as equal in the two comparators written
 * here.
 */
import type { Comparator } from 'observer/ObservableList';
import sortFactory from 'cache/factory/sortFactory';
import ESTATE_TYPE from 'estate/const/ESTATE_TYPE';
import type Address from 'estate/model/entity/Address';
import type Estate from 'estate/model/entity/Estate';
import { leadingNumber } from 'estate/tools/floor';

type Node = Estate | null | undefined;

const LEVEL_BELOW: Readonly<Record<string, string>> = {
  [ESTATE_TYPE.BUILDING]: ESTATE_TYPE.ADDRESS,
  [ESTATE_TYPE.ADDRESS]: ESTATE_TYPE.FLOOR,
};

/** The order of the nodes of a level, or of the children of a node: addresses as on a map, floors from the cellar up. */
export default function estateSortFactory(of: string | Estate): Comparator<Node> {
  // A string is the level itself, while an estate stands for the level below it: an address node
  // sorts floors.
  const level = typeof of === 'string' ? of : LEVEL_BELOW[of.get('type') ?? ''];
  if (level === ESTATE_TYPE.ADDRESS) return byAddress;
  return level === ESTATE_TYPE.FLOOR ? byFloor : sortFactory<Estate>('code');
}

/**
 * A code without a leading number counts as 0, so RDC falls between -1 and 2.
 */
function byFloor(a: Node, b: Node): number {
  return a && b ? compare(leadingNumber(a.get('code')) || 0, leadingNumber(b.get('code')) || 0) : 0;
}

function byAddress(a: Node, b: Node): number {
  const [first, second] = [a?.get('address'), b?.get('address')];
  if (!first || !second) return 0;
  const others = keysOf(second);
  // The first key that differs decides; a town outweighs any street.
  return (
    keysOf(first)
      .map((key, rank) => compare(key, others[rank] ?? key))
      .find(Boolean) ?? 0
  );
}

/** From the country down to the number in the street. */
function keysOf(address: Address): (string | number)[] {
  const lower = (name: 'pays' | 'ville' | 'codePostal' | `rue${1 | 2 | 3}`) =>
    String(address.get(name) ?? '').toLowerCase();
  const street = lower('rue1') + lower('rue2') + lower('rue3');
  const number = leadingNumber(street);
  // The number is cut off so that streets group by name first: "12 rue basse" gives " rue basse"
  // and 12.
  const name = Number.isNaN(number) ? street : street.slice(String(number).length);
  return [lower('pays'), lower('ville'), lower('codePostal'), name, number];
}

/**
 * NaN yields 0, so two streets without a number tie on that key.
 */
function compare(a: string | number, b: string | number): number {
  return Number(a > b) - Number(a < b);
}
