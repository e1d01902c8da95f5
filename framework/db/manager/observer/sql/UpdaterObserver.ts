/*
 * Runs numbered updates in ascending order and records each one that succeeds, so that a later
 * start runs only those above the highest recorded version. `init` creates the table of records
 * and must come before `postInit`, which reads it through `install`.
 */
import type { Transaction } from 'platform/database/statement';
import { formatDate } from 'platform/toolkit/date';
import AbstractObserver from '../AbstractObserver';
import type AbstractUpdate from './update/AbstractUpdate';

const CREATE = `CREATE TABLE IF NOT EXISTS \`QNM_SYNCHRO_MANAGER_UPDATES\` (
  \`ID\` INTEGER PRIMARY KEY AUTOINCREMENT,
  \`DATE\` DATE NOT NULL,
  \`NAME\` VARCHAR(255) NOT NULL,
  \`DESCRIPTION\` VARCHAR(255) NOT NULL,
  \`VERSION\` INT(11) NOT NULL
)`;

const LAST_VERSION = 'SELECT MAX(`VERSION`) AS MAX_VERSION_INSTALLED FROM `QNM_SYNCHRO_MANAGER_UPDATES`';

const INSERT =
  'INSERT INTO `QNM_SYNCHRO_MANAGER_UPDATES` (`DATE`, `NAME`, `DESCRIPTION`, `VERSION`) VALUES (?, ?, ?, ?)';

/** Brings the application's own tables up to date at the start of the database. */
export default class UpdaterObserver extends AbstractObserver {
  #updates: readonly AbstractUpdate[] = [];

  addUpdate(update: AbstractUpdate): this {
    // Only the highest version is compared later, so the order matters: if 4 were recorded before
    // 3 had run, 3 would be skipped for good.
    this.#updates = [...this.#updates, update].sort((a, b) => a.getVersion() - b.getVersion());
    return this;
  }

  async getLastVersionInstalled(transaction: Transaction): Promise<number> {
    const { rows } = await transaction.run(LAST_VERSION);
    // MAX over an empty table gives null, which becomes 0. An update therefore needs a version of
    // at least 1 to run.
    return Number(rows[0]?.['MAX_VERSION_INSTALLED'] ?? 0);
  }

  override async init(transaction: Transaction): Promise<void> {
    await transaction.run(CREATE);
  }

  /** The start goes on without an update that fails, and without the later ones: the next start tries again. */
  override async postInit(transaction: Transaction): Promise<void> {
    // `install` itself rejects; the error ends here, so that versions recorded before the failure
    // are not given up with it.
    await this.install(transaction).catch((error: unknown) => console.error(error));
  }

  async install(transaction: Transaction): Promise<void> {
    const installed = await this.getLastVersionInstalled(transaction);
    for (const update of this.#updates.filter((one) => one.getVersion() > installed)) {
      try {
        await update.execute(transaction);
        // Comes after `execute` has succeeded, so a failed update leaves no record and stays due.
        await record(transaction, update);
      } catch (cause) {
        throw new Error(`Could not install update ${update.getName()}`, { cause });
      }
    }
  }
}

async function record(transaction: Transaction, update: AbstractUpdate): Promise<void> {
  const today = formatDate(new Date(), 'yyyy-MM-dd');
  await transaction.run(INSERT, [today, update.getName(), update.getDescription(), update.getVersion()]);
}
