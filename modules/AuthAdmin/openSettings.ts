import type { PlainRoute } from 'orvane/manager/routes';
import type AbstractController from 'orvane/mvc/AbstractController';
import { setAdministratorAccess } from 'orvane/security/access';

/** Lets the person at the device into the settings. The gate does not stand in their way back. */
export default async function openSettings(controller: AbstractController): Promise<void> {
  const config = await controller.get('auth-config');
  // By now, someone else may hold the device.
  controller.signal.throwIfAborted();
  setAdministratorAccess(true);
  controller.redirect(
    { route: config.get<PlainRoute>('config') ?? 'auth', replace: true },
    null,
    'get',
    true,
  );
}
