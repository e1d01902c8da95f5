/**
 * Names the platforms as literal strings, for use instead of loose text.
 */
const OS = { WEB: 'web', IOS: 'ios', ANDROID: 'android', WINDOWS: 'windows' } as const;

export default OS;
