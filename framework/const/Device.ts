/**
 * Names the kinds of device, with a type derived from the values.
 */
const Device = { SMARTPHONE: 'smartphone', TABLET: 'tablet', MINI_TABLET: 'mini-tablet' } as const;

export type DeviceType = (typeof Device)[keyof typeof Device];
export default Device;
