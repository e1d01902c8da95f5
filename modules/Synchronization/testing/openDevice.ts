import { onTestFinished } from 'vitest';
import Database from 'platform/database/Database';
import { openTablet, type Tablet } from './openTablet';

/** For tests: a new device on which an inspector has synchronised with the demonstration or the large manager. */
export async function openDevice(office: string, username = 'claire'): Promise<Tablet> {
  localStorage.clear();
  const database = `test-${crypto.randomUUID()}`;
  const tablet = await openTablet(database);
  onTestFinished(async () => {
    localStorage.clear();
    await (await Database.open(database)).drop();
  });
  tablet.session.setHost(location.origin + office);
  await tablet.authentication.authenticate(username, 'visite');
  await tablet.sync.start();
  return tablet;
}
