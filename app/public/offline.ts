/**
 * Keeps the application on the device, for starts without network, and fetches new versions in the
 * background. The service worker hands a new version to the next page that opens, never to this one.
 */
export async function registerOffline(): Promise<void> {
  if (import.meta.env.DEV || !('serviceWorker' in navigator)) return;
  try {
    const registration = await navigator.serviceWorker.register('/service-worker.js', {
      updateViaCache: 'none',
    });
    addEventListener('online', () => lookForNewVersion(registration));
    const { active } = await navigator.serviceWorker.ready;
    active?.postMessage(document.querySelector<HTMLScriptElement>('script[type=module]')?.src);
  } catch (error) {
    console.warn('The application could not be kept on this device: it needs the network to start.', error);
  }
}

function lookForNewVersion(registration: ServiceWorkerRegistration): void {
  registration.update().catch((error: unknown) => console.info('No new version could be looked for.', error));
}
