/*
 * Adds a PID column to the journal and gives the lines already there the pid of the upload noted
 * in the page's stored "synchronization" record. The presence of the column is the sign that this
 * has been done.
 */
import type { Transaction } from 'platform/database/statement';
import { isRecord } from 'orvane/Config';
import { storedRecord } from 'orvane/base/storedRecord';
import AbstractUpdate from './AbstractUpdate';

/** The journal's lines learn which upload has carried them. */
export default class JournalsyncPIDUpdate extends AbstractUpdate {
  protected override readonly _name = '20160822-journalsync-pid';
  protected override readonly _description =
    'Add PID column to journalsync for fixing works done after a failed synchro';

  override async execute(transaction: Transaction): Promise<void> {
    const { rows } = await transaction.run(
      "SELECT 1 FROM pragma_table_info('JOURNALSYNC') WHERE name = 'PID'",
    );
    // Lines written since the column was added belong to no earlier upload.
    if (rows.length) return;
    await transaction.run('ALTER TABLE JOURNALSYNC ADD PID INT(11) NULL');
    const pid = uploadInProgress();
    // Without a pid the existing lines keep null.
    if (pid) await transaction.run('UPDATE JOURNALSYNC SET PID = ?', [pid]);
  }
}

function uploadInProgress(): number {
  const process = storedRecord('synchronization')?.['process'];
  // A pid of "42" gives 42; one that does not parse gives NaN, turned into 0 for no upload.
  return Number.parseInt(String(isRecord(process) ? process['pid'] : ''), 10) || 0;
}
