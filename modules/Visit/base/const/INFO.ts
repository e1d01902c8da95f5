/**
 * The parts of a visit that a load, a copy or a print takes along, combined with `|`. No flag at all asks for an
 * operation's default; `NONE` asks for nothing.
 */
const INFO = {
  ESTATE: 1 << 0,
  ROOM: 1 << 1,
  ROOM_BUILDING_TRADE: 1 << 2,
  ROOM_COMPONENT: 1 << 3,
  ROOM_METER: 1 << 4,
  WORK: 1 << 5,
  COMMENT: 1 << 6,
  KEY: 1 << 7,
  METER: 1 << 8,
  TENANT: 1 << 9,
  COMPANY: 1 << 10,
  PICTOGRAM: 1 << 11,
  METER_TYPE: 1 << 12,
  VISIT_ESTATE: 1 << 13,
  VISIT_ROOM: 1 << 14,
  VISIT_ROOM_BUILDING_TRADE: 1 << 15,
  VISIT_ROOM_COMPONENT: 1 << 16,
  VISIT_ROOM_METER: 1 << 17,
  VISIT_KEY: 1 << 18,
  VISIT_METER: 1 << 19,
  VISIT_COMMENT: 1 << 20,
  VISIT_WORK: 1 << 21,
  LEASE: 1 << 22,
  ARTICLE: 1 << 23,
  NO_BASE: 1 << 30,
  NONE: 1 << 31,
} as const;

export default INFO;
