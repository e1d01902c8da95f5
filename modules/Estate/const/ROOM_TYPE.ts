/**
 * Codes for the `type` of a room: inside a housing, or a common area.
 */
const ROOM_TYPE = { HOUSE: 'H', COMMON_AREA: 'C' } as const;

export default ROOM_TYPE;
