const OS = { WEB: 'web', IOS: 'ios', ANDROID: 'android', WINDOWS: 'windows' } as const;

export type OSType = (typeof OS)[keyof typeof OS];
export default OS;
