/** Column names that SQL keeps for itself are among them. */
export const VISIT_KEYS = {
  QN_VISIT_KEYS: {
    ID: 'INTEGER PRIMARY KEY AUTOINCREMENT',
    ID_KEY: 'INTEGER',
    LABEL: 'TEXT UNIQUE',
    INDEX: 'FLOAT(10,2)',
    ORDER: 'INTEGER',
    REFERENCE: 'TEXT',
  },
};
