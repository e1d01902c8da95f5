/*
 * Starts the back office from the command line. The settings are read as soon as the module loads;
 * then either the help is printed, or start turns them into options, waits for the server and
 * greets with its address and accounts. An error in start ends up in explain, which sets the exit
 * code. HELP has to stand above these first steps, because they run before the rest of the module
 * is reached.
 */
import { readFileSync } from 'node:fs';
import { networkInterfaces } from 'node:os';
import { parseArgs } from 'node:util';
import { accounts, demonstration } from './demonstration/index.ts';
import { largeManager } from './large/index.ts';
import { type BackOffice, type Options, startBackOffice } from './server.ts';

const HELP = `The back office, with its demonstration agency.

  --port NUMBER          BACK_OFFICE_PORT         8080 when nothing is said
  --protocol 1|2|3       BACK_OFFICE_PROTOCOL     version of the exchange; 3 when nothing is said
  --strict               BACK_OFFICE_STRICT       does for devices only what the exchange promises
  --certificate FILE     BACK_OFFICE_CERTIFICATE  with --key: HTTPS, for tablets on the local network
  --key FILE             BACK_OFFICE_KEY
  --data FOLDER          BACK_OFFICE_DATA         where everything is kept; .local/back-office when nothing is said
  --fresh                BACK_OFFICE_FRESH        forgets what was kept and starts again from the demonstration
  --estates NUMBER       BACK_OFFICE_ESTATES      a large manager with that many estates (14000, say), for measures;
                                                  kept in a folder of its own when nothing is said
  --rows NUMBER          BACK_OFFICE_ROWS         adds that many rows to a new database, for measures
  --files NUMBER         BACK_OFFICE_FILES        and that many photos
`;

const settings = readSettings();
if (settings.help) console.log(HELP);
else await start().catch(explain);

async function start(): Promise<void> {
  // An empty text is not replaced by 3: it becomes 0 and is refused, as is anything that is not a
  // number.
  const version = Number(settings.protocol ?? 3);
  if (version !== 1 && version !== 2 && version !== 3) throw new Error('The protocol is 1, 2 or 3');
  const { certificate, key } = settings;
  // Takes both files: with only one of them this stays undefined, and the options get neither the
  // certificate nor the host that opens the office to the network.
  const secure =
    certificate && key
      ? { cert: readFileSync(certificate, 'utf8'), key: readFileSync(key, 'utf8') }
      : undefined;
  const estates = settings.estates === undefined ? undefined : Number(settings.estates);
  // Written as a negation so that NaN, for which any comparison is false, is refused too.
  if (estates !== undefined && !(estates > 0)) throw new Error('The estates are a number, such as 14000');
  // The agency is a function, so its rows are built only if the server calls it. A large manager's
  // folder carries its number of estates, so that 14000 and 500 do not share a database.
  const options: Options = {
    agency: () => (estates ? largeManager({ estates }) : { accounts, tables: demonstration(new Date()) }),
    folder: settings.data ?? (estates ? `.local/back-office-${estates}` : '.local/back-office'),
    port: Number(settings.port ?? 8080),
    version,
    strict: settings.strict,
    fresh: settings.fresh,
    load: { rows: Number(settings.rows ?? 0), files: Number(settings.files ?? 0) },
    ...(secure && { secure, host: '0.0.0.0' }),
  };
  const office = await startBackOffice(options);
  greet(office, secure !== undefined);
  // Once per signal: the first closes the office before leaving, and a second of the same kind
  // meets Node's own handling, which ends the process at once.
  for (const signal of ['SIGINT', 'SIGTERM'] as const) {
    process.once(signal, () => void office.close().then(() => process.exit(0)));
  }
}

function explain(error: NodeJS.ErrnoException): void {
  const isTaken = error.code === 'EADDRINUSE';
  console.error(
    isTaken ? 'The port is taken by another program. Name a free one with --port.' : error.message,
  );
  // Unlike process.exit, this lets pending output be written before the process ends.
  process.exitCode = 1;
}

function readSettings() {
  const text = { type: 'string' } as const;
  const flag = { type: 'boolean' } as const;
  const names = {
    port: text,
    protocol: text,
    certificate: text,
    key: text,
    data: text,
    estates: text,
    rows: text,
    files: text,
  };
  const { values } = parseArgs({ options: { ...names, strict: flag, fresh: flag, help: flag } });
  const fromEnvironment = Object.fromEntries(
    Object.keys(names).map((name) => [name, process.env[`BACK_OFFICE_${name.toUpperCase()}`]]),
  );
  // Any text but an empty one switches the flag on, even 0.
  const isSet = (name: string) => Boolean(process.env[`BACK_OFFICE_${name}`]);
  // Later entries win, so the command line goes before the environment. parseArgs names only the
  // options that were given, and an absent one leaves the environment's value alone.
  return { ...fromEnvironment, strict: isSet('STRICT'), fresh: isSet('FRESH'), ...values };
}

function greet({ url, port }: BackOffice, isOnNetwork: boolean): void {
  // A page that follows its source is served elsewhere, and asks here.
  console.log(`The back office is ready: ${process.env['PAGE_ADDRESS'] ?? url}`);
  for (const address of isOnNetwork ? networkAddresses() : [])
    console.log(`On the local network: https://${address}:${port}`);
  console.log('Sign in with one of these accounts:');
  for (const { username, password, administrator, mobile, user } of accounts) {
    const role =
      [mobile && 'inspector', administrator && 'administrator'].filter(Boolean).join(' and ') || 'no tablet';
    console.log(`  ${username} / ${password}  (${user.PRENOM} ${user.NOM}, ${role})`);
  }
  console.log(
    'The first time, touch the wheel (« Réglages »): the address of this back office is filled in.',
  );
  console.log('Come back by the arrow, type an account, and touch « Synchroniser », then « Démarrer ».');
}

function networkAddresses(): string[] {
  const all = Object.values(networkInterfaces()).flatMap((addresses) => addresses ?? []);
  // Leaves out the loopback, which other devices cannot reach.
  return all.filter(({ family, internal }) => family === 'IPv4' && !internal).map(({ address }) => address);
}
