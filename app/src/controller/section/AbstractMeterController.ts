import { listen } from 'platform/toolkit/Connected';
import { required } from 'orvane/db/MissingRowError';
import type ObservableList from 'observer/ObservableList';
import { readIndex } from 'invOfFix/model/meterIndex';
import type { UnsavedIndex } from 'invOfFix/widget/list/VisitMeterDetailList';
import type VisitGraph from 'visit/base/service/VisitInfoService';
import type WriteQueue from 'visit/base/service/WriteQueue';
import Drafts from 'visit/comment/Drafts';
import type VisitMeter from 'visit/invOfFix/entity/VisitMeter';
import type VisitIFSpecificService from 'visit/invOfFix/service/VisitIFSpecificService';
import type { VisitHeader } from 'visit/invOfFix/service/VisitInventoryOfFixturesService';
import AbstractVisitController, { FAILURE, type Attempt } from 'visit/screen/AbstractVisitController';
import type AbstractMeterView from 'app/view/section/AbstractMeterView';

/** The screen's own copies, which the graph knows nothing of. */
export interface MeterData {
  readonly header: VisitHeader;
  readonly idVisitEstate: number;
  readonly visitMeters: ObservableList<VisitMeter>;
}

/**
 * The base of the screens of meters. They work on copies, so the graph is cleared however they are left, and their
 * writes take their turn in the visit's queue, which the graph waits for before it reads again.
 */
export default abstract class AbstractMeterController extends AbstractVisitController<
  'visit-meter' | 'MeterDetail'
> {
  protected data!: MeterData;
  protected meters!: VisitIFSpecificService;
  #graph: VisitGraph | undefined;
  #writes!: WriteQueue;
  #drafts!: Drafts;
  #view: AbstractMeterView | undefined;
  /** None once the inspector has left by the arrow or the way back, which ask about them. */
  #listUnsaved: () => readonly UnsavedIndex[] = () => [];
  #isLeft = false;
  /** Indexes on their way to the database. */
  readonly #saving = new Set<Promise<boolean>>();

  /** An address that is typed can't be held up: what it leaves behind is told, with its figures. */
  override uninitialize(): void {
    this.#isLeft = true;
    this.#graph?.clearCache();
    const unsaved = this.#listUnsaved();
    // The view is about to go, and a save may still end.
    this.#listUnsaved = () => unsaved;
    if (this.#view?.getReadOnly()) return;
    for (const { visitMeter, index } of unsaved) {
      this.pushNotification(
        `${nameOf(visitMeter)} : l’index saisi (${index || 'vide'}) n’a pas été enregistré.`,
        'WARNING',
      );
    }
  }

  /** In its turn: a copy read before the last screen's save has ended would later write over it. */
  protected async load(): Promise<MeterData> {
    const idVisit = this.param('idVisit');
    const [homes, headers] = await this.get(['visitEstate-store', 'visitInventoryOfFixtures-service']);
    [this.#graph, this.#writes, this.meters] = await this.get([
      'visit/visit-info-service',
      'visit/write-queue',
      'VisitIFSpecific-service',
    ]);
    this.#drafts = await this.get('auth-session', (session) => Drafts.of(session));
    const [header, [home]] = await this.#writes.run(() =>
      Promise.all([headers.getVisitHeaderById(idVisit), homes.list({ idVisit })]),
    );
    const idVisitEstate = required(home?.get('id'), 'Logement');
    this.data = {
      header,
      idVisitEstate,
      visitMeters: await this.meters.listVisitMeterByIdVisitEstate(idVisitEstate),
    };
    return this.data;
  }

  /** Gives the view its visit, its meters with what was typed there before the page died, and its way back. */
  protected attend(view: AbstractMeterView): void {
    const { header, visitMeters } = this.data;
    this.#view = view;
    view.visit = header.visit;
    view.visitHeader = header;
    view.generate(visitMeters);
    view.m_list.retype(this.#drafts.getIndexes(header.visit, visitMeters));
    this.#listUnsaved = () => view.m_list.listUnsaved();
    this.#remember();
    for (const touch of ['input', 'click'] as const)
      this.own(listen(view.m_list.domNode, touch, () => this.#remember()));
    this.connect(view, 'onBack', () => {
      if (!view.getReadOnly()) this.#listUnsaved = () => [];
      this.#remember();
      this.redirect('MeetingDetail', { idVisit: this.param('idVisit') });
    });
  }

  /** With a question, only after a "yes": else the card goes back to what is stored. */
  protected saveIndex(
    visitMeter: VisitMeter,
    index: string,
    mayBegin?: () => Promise<boolean>,
  ): Promise<boolean> {
    const failure = `${nameOf(visitMeter)} : l’index saisi (${index || 'vide'}) n’a pas pu être enregistré.`;
    const save = async () => {
      if (mayBegin && !(await mayBegin())) {
        visitMeter.refresh();
        return false;
      }
      return this.save(visitMeter.set('currentValue', readIndex(index)), failure);
    };
    const saving = save().finally(() => {
      this.#saving.delete(saving);
      this.#remember();
    });
    this.#saving.add(saving);
    return saving;
  }

  /** After a failure the meter, and so its card, goes back to what is stored. */
  protected async save(visitMeter: VisitMeter, failure: string = FAILURE.SAVE): Promise<boolean> {
    const isSaved = await this.write(() => this.#writes.run(() => this.meters.saveVisitMeter(visitMeter)), {
      failure,
    });
    if (!isSaved && visitMeter.hasIdentity()) {
      await this.attempt(() => this.#writes.run(() => this.meters.restoreVisitMeter(visitMeter)), {
        failure: FAILURE.READ,
      });
    }
    return isSaved;
  }

  /**
   * What is typed is saved first: an index that can't be leaves the section open.
   *
   * By the visit's id, since the screen's copies would write back every column as it was when they were read. Taking the
   * section up may fail halfway: the view shows how far it has come.
   */
  protected async validate(view: AbstractMeterView, finish: boolean): Promise<void> {
    if (finish && !(await this.#saveTyped(view))) return;
    const { visit } = this.data.header;
    const [record, step] = [visit.get('visitIF'), finish ? 'finish' : 'unfinish'] as const;
    const save = async () => {
      const process = await this.get('visit/if/visit-process-service');
      if (!finish) await this.takeUp(visit, visit.get('id'));
      await process[`${step}MeterProcess`](visit.get('id'));
    };
    await this.write(save, { corrects: !finish });
    await this.attempt(() => Promise.all([visit.reload(), record?.reload()]), { failure: FAILURE.READ });
    view.refreshValidation(record);
  }

  /** What is typed is on disk a moment later. It stays there until its row is. */
  #remember(): void {
    if (this.#saving.size === 0) this.#drafts.keepIndexes(this.data.header.visit, this.#listUnsaved());
  }

  async #saveTyped(view: AbstractMeterView): Promise<boolean> {
    view.saveTyped();
    return (await Promise.all(this.#saving)).every(Boolean);
  }

  /** An attempt that may end after the screen, when the graph has been read again. */
  protected async write(work: () => unknown, options?: Attempt): Promise<boolean> {
    const isDone = await this.attempt(work, options);
    if (this.#isLeft) this.#graph?.clearCache();
    return isDone;
  }
}

function nameOf(visitMeter: VisitMeter): string {
  return visitMeter.get('meterType.label') || 'Compteur';
}
