/** The device changes and deletes only the lines that it has made itself. */
const STATEMENT_TYPE = { EXPENSE: 'D', PROVISION: 'P', MOBILE: 'M' } as const;

export default STATEMENT_TYPE;
