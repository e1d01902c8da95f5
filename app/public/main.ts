import 'assets/style/application.css';
import { openState } from 'platform/database/deviceState';
import Application from 'orvane/Application';
import { getRuntime } from 'orvane/runtime';
import configuration from '../config/application.cfg';
import { registerOffline } from './offline';

async function start(page: HTMLElement): Promise<void> {
  try {
    await openState();
    await new Application(page).run(configuration);
    // On a slow network, whoever signs in at once waits for the screens: what is kept for later comes after them.
    await getRuntime().serviceManager.prepared;
  } catch (error) {
    console.error('The application could not start', error);
    page.querySelector('.ov-start-failure')?.classList.add('ov-certain');
  }
  await registerOffline();
}

// Not awaited: modules that load later share code with this one, and would wait for it as it waits for them.
void start(document.querySelector<HTMLElement>('[data-ov-type="orvane/Application"]') ?? document.body);
