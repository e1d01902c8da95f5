import { stateOnDisk } from 'platform/database/deviceState';
import Queue from 'orvane/base/Queue';
import Time from 'orvane/benchmark/Time';
import { among } from 'orvane/db/condition';
import { required } from 'orvane/db/MissingRowError';
import type { Services } from 'orvane/manager/ServiceManager';
import { getDate } from 'core/tool/day';
import VISIT_STATUS from 'invOfFix/const/VISIT_STATUS';
import VisitType from 'invOfFix/const/VisitType';
import type Visit from 'visit/base/entity/Visit';
import { CUT_OFF, keepSum, keptSum } from 'visit/base/sums';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';
import type VisitIF from 'visit/invOfFix/entity/VisitIF';
import VISIT_WORK_TYPE from 'work/const/VISIT_WORK_TYPE';
import ElementTransfer from './transfer/ElementTransfer';
import HomeTransfer, { type HomeNeeds } from './transfer/HomeTransfer';
import takePricesOfDay from './transfer/pricesOfDay';
import { DEFAULTS, settingsFor, type Settings } from './transfer/rules';

type Needs = HomeNeeds &
  Pick<
    Services,
    | 'visit/discount-keeper'
    | 'visit/visit-info-service'
    | 'visit-info-service'
    | 'visit-store'
    | 'visitIF-store'
    | 'visit-file-service'
    | 'work-service'
  >;

const STEPS = ['keysFinished', 'metersFinished', 'worksFinished', 'transferFinished'] as const;

const ADDRESS_TICK = 'newTenantAddressFinished';

/** How to reach the tenant. What stands together is carried together: half an address would make a wrong one. */
const CONTACT = [
  [
    ADDRESS_TICK,
    'newTenantAddress1',
    'newTenantAddress2',
    'newTenantZipCode',
    'newTenantCity',
    'newTenantAddressNumber',
    'locality',
    'host',
  ],
  ['newTenantEmail'],
  ['newTenantPhone'],
  ['newTenantPhoneMobile'],
  ['newTenantPhoneWork'],
] as const;

/** What only the office knows: the tenant's name, and the insurance claims. */
const OF_OFFICE = [
  ['firstName', 'lastName'],
  ['estateSinisterQuantity'],
  ['tenantSinisterQuantity'],
] as const;

type Fields = (typeof CONTACT | typeof OF_OFFICE)[number];

/** Carries what one visit has found into the next visit of the same home. */
export default class VisitCopyService {
  readonly TYPE = VisitType;
  readonly WORK_TYPE = VISIT_WORK_TYPE;
  readonly #services: Needs;
  /** Two transfers that had both read an empty visit would fill it twice. */
  readonly #transfers = new Queue();

  constructor(services: Needs) {
    this.#services = services;
  }

  /**
   * Both visits are read whole before anything is written; then each row is a write of its own, and `transferFinished`
   * the last. A transfer that was cut off is mended by running it again. The given objects are left as they are: whoever
   * shows the destination reads it anew, after a failure too.
   */
  copyVisit(source: Visit, destination: Visit): Promise<void> {
    return this.#transfers.run(() => this.#transfer(source.get('id'), destination.get('id')));
  }

  /** Whether an inspector has recorded anything in the visit, which a transfer into it would replace. */
  async holdsWork(visit: Visit): Promise<boolean> {
    return (await this.#services['visit-store'].findWorkedOn([visit.get('id')])).size > 0;
  }

  /** Writes a room as a new one of the home, with all that it holds and with its states, not yet validated. */
  copyVisitRoom(room: VisitRoom, home: VisitEstate, selection?: number | null): Promise<VisitRoom> {
    return new ElementTransfer(this.#services, { ...DEFAULTS, selection: selection ?? 0 }).copy(room, home);
  }

  /** The destination ends with a copy of the source's photo, or with none. It keeps its own while that can't be read. */
  async copyVisitCommentPhoto(source: VisitComment, destination: VisitComment): Promise<void> {
    const [photo, replaced] = [source.get('photo'), destination.get('photo')];
    await photo?.fetch('donnees');
    if (replaced) {
      await this.#services['visit/visit-delete-service'].deleteVisitCommentPhoto(replaced);
      destination.set('photo', null);
    }
    if (photo) await this.#services['visit-file-service'].copyPhoto(photo, destination);
  }

  async #transfer(idSource: number | null, idDestination: number | null): Promise<void> {
    const time = new Time('visitCopyService', true);
    time.message('start copyVisit');
    const visit = await this.#carry(idSource, idDestination);
    await this.#services['work-service'].bringUpToDate(visit);
    await visit.get('visitIF')?.set('transferFinished', 1).save();
    await this.#services['visit-store'].keepUntouched(idDestination);
    time.message('end copyVisit');
  }

  async #carry(idSource: number | null, idDestination: number | null): Promise<Visit> {
    const [source, destination, visits] = await Promise.all([
      this.#readRecord(idSource),
      this.#readRecord(idDestination),
      this.#services['visit-store'].find([idSource, idDestination]),
    ]);
    const earlier = visits.get(idSource);
    const goesOn = earlier?.get('status') === VISIT_STATUS.TORESCHEDULE;
    const rule = settingsFor(source.get('type'), destination.get('type'));
    const from = await this.#load(idSource, rule.selection);
    const isSilent = rule.selection === DEFAULTS.selection && !from.home.get('visitRooms')?.length;
    // Put off before its own transfer, it has only what was found there: the visit before it speaks first.
    const isBare = isSilent || (goesOn && !source.get('transferFinished'));
    const before = isBare ? await this.#services['visit-store'].findPredecessor(idSource) : undefined;
    if (before) await this.#carry(before.get('id'), idDestination);

    const settings = { ...rule, goesOn, addsOnly: before !== undefined };
    const into = await this.#load(idDestination, settings.selection);
    const later = required(visits.get(idDestination), 'Visite').attach('visitIF', into.record);
    await takePricesOfDay(this.#services, from.home, later);
    const sum = keptSum(idDestination);
    try {
      keepSum(idDestination, CUT_OFF);
      await stateOnDisk();
      await copyRecord(from.record, into.record, settings);
    } catch (error) {
      // Refused at its very first write, it has replaced nothing.
      keepSum(idDestination, sum);
      throw error;
    }
    const day = getDate(earlier?.get('visitDate'));
    // The deletions within know no record: the discount is changed once, by the sums before and after all of it.
    await this.#services['visit/discount-keeper'].keep(into.record, () =>
      new HomeTransfer(this.#services, settings).copy(from.home, into.home, day, from.record),
    );
    return later;
  }

  async #readRecord(idVisit: number | null): Promise<VisitIF> {
    const record = await this.#services['visitIF-store'].get({ id: among([idVisit]) });
    return required(record, 'État des lieux');
  }

  async #load(id: number | null, selection: number): Promise<{ record: VisitIF; home: VisitEstate }> {
    const visit = this.#services['visit-store'].create().set('id', id);
    await this.#services['visit-info-service'].getVisitInfo(visit, selection);
    return {
      record: required(visit.get('visitIF'), 'État des lieux'),
      home: required(visit.get('visitEstate'), 'Logement'),
    };
  }
}

/**
 * The steps are to be done again, since their content changes. The rest tells of one tenant: it goes to nobody else, and
 * what is empty replaces nothing.
 */
async function copyRecord(source: VisitIF, destination: VisitIF, settings: Settings): Promise<void> {
  const { copyHeader, keepsContact } = settings;
  for (const step of STEPS) destination.set(step, 0);
  if (copyHeader && source.get('idContrat') === destination.get('idContrat')) {
    const missing = (fields: Fields) => !isKnown(destination, fields);
    const carried = [
      ...CONTACT.filter((fields) => !keepsContact || missing(fields)),
      ...OF_OFFICE.filter(missing),
    ].filter((fields) => isKnown(source, fields));
    const email = destination.get('newTenantEmail');
    for (const field of carried.flat()) destination.set(field, source.get(field));
    // The tick was for the other address.
    if (destination.get('newTenantEmail') !== email) destination.set('emailValidated', 0);
  }
  await destination.save();
}

/** No claim at all is known too. */
function isKnown(record: VisitIF, fields: Fields): boolean {
  return fields.some((field) => field !== ADDRESS_TICK && (record.get(field) ?? '') !== '');
}
