/*
 * Turns the calls that report a synchronisation's progress into messages on the hub, which also
 * gets the types of the two topics here. Most methods go through `tell`, which publishes the
 * percentage before the step, and `phaseOf` derives the end of a step's name from its result.
 * Nothing is kept between calls.
 */
import { publish } from 'platform/toolkit/hub';
import type { Percent, default as SynchroProgressionAware } from 'synchro/interface/SynchroProgressionAware';
import type { StepInfo } from 'synchro/manager/topics';

declare module 'platform/toolkit/hub' {
  interface Topics {
    'sync-progression/state': [percent: number];
    'sync-progression/step': [step: string];
  }
}

/** Tells a synchronisation in two topics: how far it is, and which step begins or ends. */
export default class SyncProgression implements SynchroProgressionAware {
  initialization(): void {
    publish('sync-progression/step', 'init');
  }

  login(percent: Percent, info?: StepInfo): void {
    tell(percent, `login-${phaseOf(info)}`);
  }

  /**
   * Without `info` only the percentage is published, no step.
   */
  startExport(percent: Percent, info?: StepInfo): void {
    tell(percent, info && `export-${phaseOf(info)}`);
  }

  exportConnection(percent: Percent, info?: StepInfo): void {
    // A failed connection publishes nothing, not even the percentage. Otherwise no `info` gives
    // `export-connection`, and any other gives `export-start`.
    if (info?.result !== false) tell(percent, info ? 'export-start' : 'export-connection');
  }

  startImport(percent: Percent, info?: StepInfo): void {
    tell(percent, `import-${phaseOf(info)}`);
  }

  importData(percent: Percent): void {
    tell(percent);
  }

  importDataLine(percent: Percent): void {
    tell(percent);
  }

  logout(percent: Percent): void {
    tell(percent, 'logout');
  }

  finished(): void {
    publish('sync-progression/step', 'end');
  }
}

function tell(percent: Percent, step?: string): void {
  // Compared with null, so that 0 is published too.
  if (percent !== null) publish('sync-progression/state', percent);
  if (step) publish('sync-progression/step', step);
}

function phaseOf(info: StepInfo | undefined): 'start' | 'end' | 'error' {
  // An `info` without a result still means a start: only `false` gives `error`.
  if (info?.result === undefined) return 'start';
  return info.result ? 'end' : 'error';
}
