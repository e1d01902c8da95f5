import INFO from 'visit/base/const/INFO';
import VisitType from 'invOfFix/const/VisitType';
import VISIT_WORK_TYPE from 'work/const/VISIT_WORK_TYPE';

/** What one transfer carries, and what becomes of it on the way. */
export interface Settings {
  /** Flags of `INFO`. Rooms, building trades and components are always carried. */
  readonly selection: number;
  /** The keys that were handed back are those that are handed over. */
  readonly replaceKeyValues: boolean;
  /** The state that was found becomes the previous one, and the present one is left to fill in. */
  readonly replaceGeneralStateValues: boolean;
  /** A meter starts from the last reading. */
  readonly replaceMeterValues: boolean;
  readonly deletePrevGeneralState: boolean;
  readonly keepValidation: boolean;
  /** Works of another type are not written. */
  readonly workTypeToCopy: string | null;
  /** The tenant's name, new address and insurance claims. */
  readonly copyHeader: boolean;
  /** The office may have heard from the tenant since: only what is empty of the addresses is filled. */
  readonly keepsContact: boolean;
  /** The source was put off, and this visit goes on with it: its observations are no old ones. */
  readonly goesOn: boolean;
  /** Only what the source has found comes, on top of what the visit before it has brought. */
  readonly addsOnly: boolean;
}

interface Rule extends Partial<Settings> {
  readonly from: string;
  readonly into: readonly string[];
}

const { INGOING, OUTGOING, PRE_INGOING, PRE_OUTGOING, VISIT } = VisitType;

const ELEMENTS = INFO.VISIT_ESTATE | INFO.ROOM_COMPONENT;
const ALL_BUT_WORKS = ELEMENTS | INFO.COMMENT | INFO.VISIT_KEY | INFO.VISIT_METER | INFO.METER;
const ALL = ALL_BUT_WORKS | INFO.WORK;

/** The kinds of visit of which a later one goes on with an earlier. */
export const REPEATED = [VISIT, PRE_INGOING, PRE_OUTGOING] as const;

export const DEFAULTS: Settings = {
  selection: ELEMENTS,
  replaceKeyValues: false,
  replaceGeneralStateValues: false,
  replaceMeterValues: false,
  deletePrevGeneralState: false,
  keepValidation: false,
  workTypeToCopy: null,
  copyHeader: true,
  keepsContact: false,
  goesOn: false,
  addsOnly: false,
};

/** By the types of the two reports. Any other pair has the defaults. */
const RULES: readonly Rule[] = [
  { from: PRE_OUTGOING, into: [OUTGOING], selection: ALL, workTypeToCopy: VISIT_WORK_TYPE.TENANT },
  { from: PRE_INGOING, into: [INGOING], selection: ALL, workTypeToCopy: VISIT_WORK_TYPE.WORK },
  {
    from: OUTGOING,
    into: [INGOING],
    selection: ALL_BUT_WORKS,
    replaceKeyValues: true,
    deletePrevGeneralState: true,
    replaceMeterValues: true,
  },
  {
    from: INGOING,
    into: [PRE_OUTGOING, OUTGOING, VISIT],
    selection: ALL_BUT_WORKS,
    replaceGeneralStateValues: true,
    replaceMeterValues: true,
  },
  ...REPEATED.map((type) => ({ from: type, into: [type], selection: ALL, keepValidation: true })),
];

export function settingsFor(source: string | null, destination: string | null): Settings {
  const rule = RULES.find(({ from, into }) => from === source && into.includes(destination ?? ''));
  const isNewTenant = source !== PRE_INGOING && (destination === PRE_INGOING || destination === INGOING);
  return { ...DEFAULTS, ...rule, copyHeader: !isNewTenant, keepsContact: source === INGOING };
}
