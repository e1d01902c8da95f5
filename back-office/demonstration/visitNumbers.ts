/**
 * The visits that are there on purpose, by the number on their card (`LABEL` in `QN_VISITS`), which is the same on
 * whatever day the agency is made. All are Claire's but the census.
 */
export const visitNumbers = {
  /** Validated a year ago, with photos. */
  moveIn: '5001',
  /** Today's first visit, not yet opened: it takes over the move-in, and leads to a final statement. */
  moveOut: '5002',
  /** Today's second departure, half done. */
  begun: '5003',
  /** Done but not validated: works at every level, a discount, a lost key, sub-trades, a representative. */
  repairs: '5004',
  /** Done but not validated: nothing to repair, a balance in the tenant's favour, and the former tenant's name. */
  refund: '5005',
  /** Done, but one repair is priced on a line that has run out. */
  obsolete: '5006',
  /** No visit before it: the rooms are those that the office has prepared. */
  first: '5007',
  /** The second company's departure of today, not yet opened. */
  supplierMoveOut: '5008',
  /** The second company's departure that is done but not validated, its repairs at the suppliers' prices. */
  supplierRepairs: '5009',
  /** Solène's. */
  census: '5010',
  /** A departure from a home that Karim let to this tenant; Claire had only seen the one before move in. */
  shared: '5013',
  /** A garage that comes with a flat, and has no lease of its own. */
  garage: '5014',
  /** Put off, before the departure that follows. */
  putOff: '5018',
  /** Takes over from the move-in, past a visit that was put off; the office has heard from the tenant since. */
  afterPutOff: '5019',
} as const;

/** Two visits of one home, by their kinds: the first is validated, the second waits for its transfer. */
export const transferPairs = {
  'I-O': [visitNumbers.moveIn, visitNumbers.moveOut],
  'PO-O': ['5011', '5012'],
  'PI-I': ['5021', '5022'],
  'O-I': ['5031', '5032'],
  'I-PO': ['5041', '5042'],
  'I-V': ['5051', '5052'],
  'V-V': ['5061', '5062'],
  'PI-PI': ['5071', '5072'],
  'PO-PO': ['5081', '5082'],
  'B-HR': ['5091', '5092'],
} as const;
