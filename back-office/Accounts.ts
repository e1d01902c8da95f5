/*
 * Makes account rows for the database and checks a name and password against them. A row keeps
 * salt and scrypt digest as "salt:digest" in hexadecimal. The first right password costs a full
 * scrypt; after that a quick SHA-256 kept in memory is enough.
 */
import { createHash, randomBytes, scrypt, scryptSync, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';
import type Database from './Database.ts';
import type { Row } from './Database.ts';

export interface Account {
  username: string;
  password: string;
  administrator: boolean;
  mobile: boolean;
  user: { ID: number; ID_UTILISATEUR: number; PRENOM: string; NOM: string; EMAIL: string | null };
}

const derive = promisify<string, Buffer, number, Buffer>(scrypt);
const DIGEST_BYTES = 32;

/** Who may sign in. Passwords are kept as slow digests; one that was right is remembered for this run alone. */
export default class Accounts {
  readonly #database: Database;
  readonly #accepted = new Map<string, Buffer>();
  /**
   * Drawn anew for each instance, so the quick digests mean nothing outside it.
   */
  readonly #secret = randomBytes(DIGEST_BYTES);

  constructor(database: Database) {
    this.#database = database;
  }

  static toRow(this: void, account: Account): Row {
    const salt = randomBytes(16);
    const digest = scryptSync(account.password, salt, DIGEST_BYTES);
    return {
      USERNAME: account.username,
      PASSWORD: `${salt.toString('hex')}:${digest.toString('hex')}`,
      ADMINISTRATOR: Number(account.administrator),
      MOBILE: Number(account.mobile),
      ...account.user,
    };
  }

  /** The account's row, or nothing when the name or the password is wrong. */
  async find(username: string, password: string): Promise<Row | undefined> {
    const account = this.#database.get('SELECT * FROM OFFICE_ACCOUNTS WHERE USERNAME = ?', username);
    // An unknown name gets a stored value of one byte, so it goes through the same derivation and
    // then fails on length.
    const stored = String(account?.['PASSWORD'] ?? '00:00');
    // The stored value is part of the digest, so a changed password in the row makes the
    // remembered one useless.
    const quick = createHash('sha256').update(this.#secret).update(stored).update(password).digest();
    const accepted = this.#accepted.get(username);
    if (accepted && timingSafeEqual(accepted, quick)) return account;
    const [salt = '', digest = ''] = stored.split(':').map((part) => Buffer.from(part, 'hex'));
    const given = await derive(password, Buffer.from(salt), DIGEST_BYTES);
    // Lengths are compared first because timingSafeEqual throws when they differ.
    if (digest.length !== given.length || !timingSafeEqual(Buffer.from(digest), given)) return undefined;
    this.#accepted.set(username, quick);
    return account;
  }
}
