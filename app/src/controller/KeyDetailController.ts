/*
 * Shows and edits the keys of one visit. On start it loads the visit with its keys and two
 * parameters, keeps graph, visit and view in fields, and only then connects the view's events to
 * the handlers that use them. A new key goes from the selection popup through a detail popup to
 * the graph. Updates, deletions and the finished flag run inside attempt, whose result or restore
 * option decides what is shown after a failure.
 */
import Time from 'orvane/benchmark/Time';
import { required } from 'orvane/db/MissingRowError';
import type Key from 'invOfFix/model/entity/Key';
import type Visit from 'visit/base/entity/Visit';
import type VisitGraph from 'visit/base/service/VisitInfoService';
import VisitType from 'invOfFix/const/VisitType';
import type VisitKey from 'visit/invOfFix/entity/VisitKey';
import VisitKeyForm from 'visit/invOfFix/form/VisitKeyForm';
import AbstractVisitController, { FAILURE } from 'visit/screen/AbstractVisitController';
import type KeyDetailView from 'app/view/KeyDetailView';

/** The keys of a visit, on the graph's own entities: each change is saved at once. */
export default class KeyDetailController extends AbstractVisitController<'KeyDetail'> {
  #graph!: VisitGraph;
  #visit!: Visit;
  #view!: KeyDetailView;

  override async init(): Promise<void> {
    const time = new Time('KeyDetailController', true);
    const idVisit = this.param('idVisit');
    const [graph, parameters, generator] = await this.get([
      'visit/visit-info-service',
      'visit/if/parameter-manager',
      'validator-generator',
    ]);
    const visit = await graph.getVisitKeys(await this.requireVisit(idVisit));
    const [arePricedAsWorks, isConsultationMode] = await Promise.all([
      parameters.isKeyTenantWorkManagement(visit),
      parameters.isConsultationMode(visit),
    ]);
    const view = await this.display(() => import('app/view/KeyDetailView'));
    time.message('view loaded');
    // The handlers connected below read these three fields, which have no value before this line.
    [this.#graph, this.#visit, this.#view] = [graph, visit, view];
    view.forms = { visitKeyForm: new VisitKeyForm(generator) };
    view.displayPrices = !arePricedAsWorks;
    view.readOnlyMode = isConsultationMode;
    view.visit = visit;
    this.connect(view, 'view-back', () => this.redirect('MeetingDetail', { idVisit }));
    this.connect(view, 'key-selection', (keywords) => this.#offerKeys(keywords));
    this.connect(view, 'key-selected', (key) => this.attempt(() => this.#add(key)));
    this.connect(view, 'visit-key-update', (visitKey) => this.#update(visitKey));
    this.connect(view, 'visit-key-delete', (visitKey) => this.#delete(visitKey));
    this.connect(view, 'visit-keys-validation', (finish) => this.#validate(finish));
    time.message('started');
  }

  /** A visit has each kind of key once. */
  #offerKeys(keywords: string): Promise<boolean> {
    // Without a key list the optional chain gives undefined, and the set is empty: no key is then
    // held back.
    const held = new Set(
      this.#visit
        .get('visitEstate.visitKeys')
        ?.valueOf()
        .map((each) => each.get('idKey')),
    );
    return this.attempt(
      async () =>
        this.#view.displayKeySelectionPopup(
          await this.#graph.listKeys(keywords, (key) => held.has(key.get('id'))),
        ),
      { failure: FAILURE.READ },
    );
  }

  /** Keys that turn up at a move-out have come back. */
  async #add(key: Key): Promise<void> {
    const visitKey = (await this.get('visitKey-store')).create().fromArray({
      idVisitEstate: this.#visit.get('visitEstate.id'),
      givenQuantity: 1,
      idKey: key.get('id'),
    });
    // The popup is awaited before the quantities are read, so returnedQuantity follows what was
    // given there. With givenQuantity 3, a move-out stores 3 as returned and another type of visit
    // stores 0.
    await this.#view.displayVisitKeyDetailPopup(visitKey, key);
    const type = this.#visit.get('visitIF.type');
    const isOutgoing = type === VisitType.OUTGOING || type === VisitType.PRE_OUTGOING;
    await this.#graph.saveVisitKey(
      visitKey.set('returnedQuantity', isOutgoing ? visitKey.get('givenQuantity') : 0),
    );
  }

  /**
   * Prices first so that the screen answers at once, then saves. If the save fails, restore has
   * put the old values back into visitKey, and the second pricing brings block and totals in line
   * with them.
   */
  async #update(visitKey: VisitKey): Promise<void> {
    this.#price(visitKey);
    if (!(await this.attempt(() => this.#graph.saveVisitKey(visitKey), { restore: visitKey })))
      this.#price(visitKey);
  }

  /** The key's block and the totals answer at the touch, before the disk does. */
  #price(visitKey: VisitKey): void {
    visitKey._calculateTotalPrice();
    visitKey.refresh();
    this.#visit.get('visitEstate.visitKeys')?.refresh();
  }

  /**
   * Resolves to false when the deletion failed, which attempt has then reported with the text for
   * deletions.
   */
  #delete(visitKey: VisitKey): Promise<boolean> {
    return this.attempt(
      () => this.get('visit/visit-delete-service', (service) => service.deleteVisitKey(visitKey)),
      {
        failure: FAILURE.DELETE,
      },
    );
  }

  /**
   * Stores finish as 1 or 0 in keysFinished. Reopening (finish false) first takes the visit up,
   * and a failure there keeps the flag from being saved.
   */
  async #validate(finish: boolean): Promise<void> {
    const record = this.#visit.get('visitIF');
    const save = async () => {
      if (!finish) await this.takeUp(this.#visit);
      await this.#graph.saveVisitIF(required(record, 'État des lieux').set('keysFinished', Number(finish)));
    };
    await this.attempt(save, { restore: record, corrects: !finish });
    // Runs after success and failure alike, so the view shows the record as it now stands,
    // restored or saved.
    this.#view.refreshValidation(record);
  }
}
