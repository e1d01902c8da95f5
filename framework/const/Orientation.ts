/**
 * Names the screen orientations, with a type derived from the values.
 */
const Orientation = { PORTRAIT: 'portrait', LANDSCAPE: 'landscape', AUTO: 'auto' } as const;

export type OrientationType = (typeof Orientation)[keyof typeof Orientation];
export default Orientation;
