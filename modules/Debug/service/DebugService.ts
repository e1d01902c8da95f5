import { getRuntime } from 'orvane/runtime';

export default class DebugService {
  /** Builds the services and the current screen afresh; the page and its code stay. */
  reloadApplication(): void {
    const { serviceManager, controlManager } = getRuntime();
    serviceManager.reload();
    void controlManager.reload();
  }
}
