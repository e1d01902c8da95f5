import schema from './schema.json' with { type: 'json' };

/** One table as the devices learn it: names as comma-separated texts, and the script that creates it. */
export interface Description {
  NOM: string;
  KEYFIELD: string;
  FIELDS: string;
  HASHKEYFIELD: string;
  HASHFIELD: string;
  SCRIPT: string;
}

export interface Table {
  name: string;
  key: string[];
  /** Column names with their declared types, in the order of the creation script. */
  columns: Map<string, string>;
  writtenOnDevices: boolean;
}

/** The tables that the back office shares with the devices, in the order in which devices import them. */
export function readCatalogue(): Map<string, Table> {
  const tables = Object.entries(schema).map(([name, facts]): [string, Table] => [
    name,
    {
      name,
      key: facts.key.split(', '),
      columns: new Map(Object.entries(facts.columns)),
      writtenOnDevices: facts.writtenOnDevices,
    },
  ]);
  return new Map(tables);
}

export function describe(table: Table): Description {
  return {
    NOM: table.name,
    KEYFIELD: table.key.join(','),
    FIELDS: [...table.columns.keys()].join(','),
    HASHKEYFIELD: table.key.join(','),
    HASHFIELD: signedColumns(table).join(','),
    SCRIPT: creationScript(table),
  };
}

export function creationScript(table: Table): string {
  const columns = Object.entries(declarations(table)).map(([column, type]) => `\`${column}\` ${type}`);
  return `CREATE TABLE \`${table.name}\` (${columns.join(', ')})`;
}

/** The type of each column, with its constraint. */
export function declarations(table: Table): Record<string, string> {
  const [onlyKey, ...otherKeys] = table.key;
  const columns = [...table.columns].map(([column, type]) => {
    const isRowNumber = column === onlyKey && otherKeys.length === 0;
    const constraint = isRowNumber ? ` PRIMARY KEY${table.writtenOnDevices ? ' AUTOINCREMENT' : ''}` : '';
    return [column, type + constraint] as const;
  });
  return Object.fromEntries(columns);
}

/**
 * A signature digests the columns' texts without a separator, so a value that moves from one column to its
 * neighbour (a key counted as returned in place of given) would leave it unchanged. The row's number between
 * the columns that inspectors write keeps them apart; so does the last column of a pair of keys, said twice.
 */
export function signedColumns(table: Table): string[] {
  const columns = [...table.columns.keys()];
  if (table.writtenOnDevices)
    return columns.flatMap((column) => (column === 'ID' ? [column] : [column, 'ID']));
  return table.key.length > 1 ? [...columns, ...table.key.slice(-1)] : columns;
}

/** Devices send a table's signatures under this name. */
export function signatureName(table: string): string {
  return `${table.replace(/^QN[A-Z]?_/, 'QNM_')}_HASH`;
}
