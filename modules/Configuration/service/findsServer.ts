import post from 'platform/http/post';
import readJson from 'platform/http/readJson';
import type Config from 'orvane/Config';
import actionAddress, { addressAsStored } from 'orvane/request/actionAddress';
import { anonymousHeader } from 'orvane/request/requestHeader';
import type AuthSession from 'orvane/security/AuthSession';

/** The credentials of nobody. */
const NOBODY = { user: 'connection-test', pass: 'connection-test' };

/** Whoever waits stands before the settings: milliseconds without news from the server. */
const PATIENCE = 15_000;

/**
 * Whether a back office answers at the stored address: a refusal proves it too. It is asked as a sign-in asks it, in the
 * clear only when its own address says so.
 */
export default async function findsServer(
  session: AuthSession,
  applicationVersion: Config,
): Promise<boolean> {
  const host = session.getHost() ?? '';
  const fields = {
    ...NOBODY,
    mobileid: session.getMobileId(),
    idapplication: session.getAppInfo().getIdApplication(),
    header: JSON.stringify(anonymousHeader(applicationVersion)),
  };
  for (const address of new Set([actionAddress(host, 'login'), addressAsStored(host, 'login')])) {
    try {
      await readJson(await post(address, fields, { patience: PATIENCE }));
      return true;
    } catch (error) {
      console.warn(`No back office answers at ${address}`, error);
    }
  }
  return false;
}
