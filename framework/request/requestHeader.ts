import { getDevice } from 'platform/phone/device';
import type { default as Config, ConfigRecord } from 'orvane/Config';
import { getRuntime } from 'orvane/runtime';
import type AuthSession from 'orvane/security/AuthSession';

interface Credentials {
  readonly user?: string | null;
  readonly pass?: string | null;
}

/** What every request says of the application, the device and the inspector: the stored one, unless others are given. */
export default function requestHeader(
  applicationVersion: Config,
  session: AuthSession,
  { user, pass }: Credentials = {},
): string {
  return JSON.stringify({
    ...anonymousHeader(applicationVersion),
    auth: { username: user || session.getUsername(), password: pass || session.getPassword() },
  });
}

/** The part of it that names nobody. */
export function anonymousHeader(applicationVersion: Config): ConfigRecord {
  return { ...applicationVersion.getConfig(), device: describeDevice() };
}

function describeDevice(): { os: string; uuid: string | undefined } {
  const env = getRuntime().environmentConfig.get<string>('env') ?? 'web';
  return env === 'web' ? { os: 'browser', uuid: 'browser' } : { os: env, uuid: getDevice().uuid };
}
