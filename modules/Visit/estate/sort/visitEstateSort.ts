import ESTATE_TYPE from 'estate/const/ESTATE_TYPE';
import type Estate from 'estate/model/entity/Estate';
import estateSortFactory from 'estate/sort/estateSortFactory';
import type VisitEstate from 'visit/estate/entity/VisitEstate';

const { PROGRAM, SLICE, BUILDING, ADDRESS, FLOOR, MODULE } = ESTATE_TYPE;

/** From the level that decides first. */
const LEVELS = [PROGRAM, SLICE, BUILDING, ADDRESS, FLOOR, MODULE].map((level) => ({
  level,
  compare: estateSortFactory(level),
}));

/** Compares two nodes of a census by their places in the estate: a node comes before what stands below it. */
export default function visitEstateSort(a: VisitEstate, b: VisitEstate): number {
  const [first, second] = [ancestry(a), ancestry(b)];
  for (const { level, compare } of LEVELS) {
    const [one, other] = [first.get(level), second.get(level)];
    const order = one || other ? compare(one, other) : 0;
    if (order !== 0) return order;
  }
  return 0;
}

function ancestry(visitEstate: VisitEstate): Map<string | null, Estate> {
  const nodes = new Map<string | null, Estate>();
  for (let node = visitEstate.get('estate'); node; node = node.get('parentEstate'))
    nodes.set(node.get('type'), node);
  return nodes;
}
