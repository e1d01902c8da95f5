import { onTestFinished } from 'vitest';
import { page, type Locator } from 'vitest/browser';
import { dropDrafts, keepDraft, readDrafts } from 'platform/database/drafts';
import { subscribe } from 'platform/toolkit/hub';
import { clearCaches } from 'orvane/base/caches';
import { COMPANY, MOVE_OUT, SMALL_AGENCY, type Tables } from 'visit/testing/smallAgency';
import type { Screens } from './openScreen';

export function button(name: string | RegExp, within: Pick<Locator, 'getByRole'> = page): Locator {
  return within.getByRole('button', { name, exact: true });
}

/** Touches "Ok" in the popup of that title. */
export function answer(title: string): Promise<void> {
  return button('Ok', page.getByRole('dialog', { name: title })).click();
}

export function withParameters(parameters: Readonly<Record<string, string>>): Tables {
  return {
    QNM_APPLICATION_PARAMS: Object.entries(parameters).map(([KEY, VALUE]) => ({
      KEY,
      VALUE,
      ID_SOCIETE: COMPANY,
    })),
  };
}

/** Of the small agency's move-out. */
export function withStatus(STATUS: string): Tables {
  return { QN_VISITS: [{ ...SMALL_AGENCY['QN_VISITS']?.find(({ ID }) => ID === MOVE_OUT), STATUS }] };
}

export function ofType(TYPE: string): Tables {
  return { QN_VISITS_IF: [{ ID: MOVE_OUT, TYPE, ID_CONTRAT: 1 }] };
}

/** Leaves what is on disk as it is when the page dies: nothing on the screen has been told of its end. */
export async function die({ open }: Pick<Screens, 'open'>): Promise<void> {
  const kept = await readDrafts();
  await open('HistorizedWorks', { idVisit: MOVE_OUT });
  await dropDrafts();
  for (const [name, draft] of kept) keepDraft(name, draft);
  clearCaches();
}

/** Gives all that the inspector has been told since: on a busy machine, a message has left the screen before it is looked for. */
export function recordMessages(): () => string[] {
  const messages: string[] = [];
  const handle = subscribe('system/notification/push', (message) => {
    if (typeof message === 'string') messages.push(message);
  });
  onTestFinished(() => handle.remove());
  return () => messages;
}
