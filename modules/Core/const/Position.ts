/** The side of the screen at which a panel docks. */
const Position = { NONE: 0, TOP: 1, RIGHT: 2, BOTTOM: 3, LEFT: 4 } as const;

export type PositionType = (typeof Position)[keyof typeof Position];
export default Position;
