import type AbstractEntity from 'orvane/db/AbstractEntity';
import { isMadeOnDevice } from 'orvane/db/AbstractSqlStore';
import type { text } from 'orvane/db/entity';
import type { Services } from 'orvane/manager/ServiceManager';
import { METER_NATURE } from 'invOfFix/model/entity/MeterTypeNature';
import INFO from 'visit/base/const/INFO';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import type VisitIF from 'visit/invOfFix/entity/VisitIF';
import type VisitKey from 'visit/invOfFix/entity/VisitKey';
import type VisitMeter from 'visit/invOfFix/entity/VisitMeter';
import { changeEntity, removeUnmatched, writeEach, type Match } from './counterparts';
import Details from './Details';
import ElementTransfer, { type ElementNeeds } from './ElementTransfer';
import Renewal from './Renewal';
import type { Settings } from './rules';

export type HomeNeeds = ElementNeeds & Pick<Services, 'visitKey-store' | 'visitMeter-store'>;

const sameKey: Match<VisitKey> = (source, destination) => source.get('idKey') === destination.get('idKey');

const sameMeter: Match<VisitMeter> = (source, destination) =>
  Boolean(source.get('idMeter')) && source.get('idMeter') === destination.get('idMeter');

/**
 * Makes the content of one visited home that of another. Of each kind, what the source lacks goes before the rest comes. A
 * kind of which it has nothing at all, the source has not looked at: that stays as the office has prepared it. Where its
 * section is finished, there are none any more: then what a device has added goes.
 */
export default class HomeTransfer {
  readonly #services: HomeNeeds;
  readonly #settings: Settings;

  constructor(services: HomeNeeds, settings: Settings) {
    this.#services = services;
    this.#settings = settings;
  }

  /** `day` and `record` are those of the source. */
  async copy(
    source: VisitEstate,
    destination: VisitEstate,
    day: string | null,
    record: VisitIF,
  ): Promise<void> {
    const details = new Details(this.#services, this.#settings);
    const renewal = new Renewal(source, destination, day);
    const elements = new ElementTransfer(this.#services, this.#settings, renewal);
    if (this.#settings.selection & INFO.VISIT_KEY) await this.#copyKeys(source, destination, record);
    if (this.#settings.selection & INFO.VISIT_METER) await this.#copyMeters(source, destination, record);
    if (!this.#settings.addsOnly) await details.removeComments(source, destination);
    await details.copyComments(source, destination);
    if (!this.#settings.addsOnly) await elements.removeUnder(source, destination);
    await elements.copyUnder(source, destination);
  }

  async #copyKeys(source: VisitEstate, destination: VisitEstate, record: VisitIF): Promise<void> {
    const [from, into] = [source.get('visitKeys'), destination.get('visitKeys')];
    await this.#removeUnmatched(from, into, record.get('keysFinished'), sameKey, (key) =>
      this.#services['visit/visit-delete-service'].deleteVisitKey(key),
    );
    const { addsOnly, replaceKeyValues } = this.#settings;
    await writeEach(from, into, sameKey, async (key, counterpart) => {
      if (counterpart && addsOnly) return addCount(key, counterpart);
      const copy = changeEntity(key, counterpart ?? this.#services['visitKey-store'].create());
      if (replaceKeyValues)
        copy.fromArray({ givenQuantity: key.get('returnedQuantity'), returnedQuantity: 0 });
      await copy.set('idVisitEstate', destination.get('id')).save();
    });
  }

  /** The office puts its own meters into each visit: only private ones come and go here. */
  async #copyMeters(source: VisitEstate, destination: VisitEstate, record: VisitIF): Promise<void> {
    const [from, into] = [source.get('visitMeters'), destination.get('visitMeters')];
    const { addsOnly, replaceMeterValues } = this.#settings;
    const own = [...(into ?? [])].filter(isPrivate);
    await this.#removeUnmatched(from, own, record.get('metersFinished'), sameMeter, (reading) =>
      this.#services['visit/visit-delete-service'].deleteVisitMeter(reading),
    );
    await writeEach(from, into, sameMeter, async (reading, counterpart) => {
      if (!counterpart && !isPrivate(reading)) return;
      if (counterpart && addsOnly) return addIndex(reading, counterpart);
      const copy = counterpart ?? this.#services['visitMeter-store'].create();
      const [last, start] = [reading.get('currentValue'), reading.get('prevValue')];
      const [known, wasBrought] = [copy.get('prevValue'), isBrought(copy)];
      if (!counterpart || !replaceMeterValues) changeEntity(reading, copy).set('prevValue', start ?? known);
      // One that was not read goes on from the last index that is known.
      const unread = wasBrought ? (start ?? known) : (known ?? start);
      if (replaceMeterValues) copy.fromArray({ prevValue: last ?? unread, currentValue: last });
      await copy.set('idVisitEstate', destination.get('id')).save();
    });
  }

  async #removeUnmatched<E extends AbstractEntity<{ reference: typeof text }>>(
    sources: Iterable<E> | null,
    destinations: Iterable<E> | null,
    isFinished: number | null,
    matches: Match<E>,
    remove: (destination: E) => Promise<unknown>,
  ): Promise<void> {
    const hasNone = ![...(sources ?? [])].length;
    if (this.#settings.addsOnly || (hasNone && !isFinished)) return;
    const known = [...(destinations ?? [])];
    const removable = hasNone ? known.filter((row) => isMadeOnDevice(row.get('reference'))) : known;
    await removeUnmatched(sources, removable, matches, remove);
  }
}

// On top of what is there, only what was counted and read.

async function addCount(key: VisitKey, counterpart: VisitKey): Promise<void> {
  const [returnedQuantity, comments] = [key.get('returnedQuantity'), key.get('comments')];
  if (returnedQuantity || comments) await counterpart.fromArray({ returnedQuantity, comments }).save();
}

async function addIndex(reading: VisitMeter, counterpart: VisitMeter): Promise<void> {
  const index = reading.get('currentValue');
  if (index !== null && index !== reading.get('prevValue'))
    await counterpart.set('currentValue', index).save();
}

/** The same index twice is what an earlier transfer leaves. It may have been a mistake, and taken back since. */
function isBrought(reading: VisitMeter): boolean {
  const index = reading.get('currentValue');
  return index !== null && index === reading.get('prevValue');
}

function isPrivate(reading: VisitMeter): boolean {
  return reading.get('meterType.meterTypeNature.code') === METER_NATURE.PRIVATE;
}
