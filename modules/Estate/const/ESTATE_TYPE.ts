/** The levels of the estate tree, from the top. Every node's parent is exactly one level up. */
const ESTATE_TYPE = {
  COMPANY: 'S',
  MANAGEMENT_UNIT: 'U',
  PROGRAM: 'P',
  SLICE: 'T',
  BUILDING: 'B',
  ADDRESS: 'A',
  FLOOR: 'E',
  MODULE: 'L',
} as const;

export type EstateType = (typeof ESTATE_TYPE)[keyof typeof ESTATE_TYPE];

export default ESTATE_TYPE;
