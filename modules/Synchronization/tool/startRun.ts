import type SyncManager from 'synchro/manager/SyncManager';

/** Starts a synchronisation unless one is under way. The displays tell how it ends. */
export default function startRun(manager: SyncManager): void {
  if (manager.isStarted()) return;
  manager.start().catch(() => {
    // They have been told of the failure too.
  });
}
