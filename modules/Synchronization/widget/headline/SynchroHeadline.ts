import { formatDate } from 'platform/toolkit/date';
import { handle, type Handle } from 'platform/toolkit/Handle';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type { Percent, default as SynchroProgressionAware } from 'synchro/interface/SynchroProgressionAware';
import type { DeltaInfo, JournalInfo, ListInfo, StepInfo } from 'synchro/manager/topics';
import css from './design/SynchroHeadline.css?inline';
import explain from './explain';
import template from './template/SynchroHeadline.html?raw';

const MOMENT = "EEEE d MMMM 'à' HH:mm";

/** Says at a glance where the synchronisation stands: what it is doing and since when, or how it ended. */
export default class SynchroHeadline extends AbstractWidget implements SynchroProgressionAware {
  override templateString = template;
  override css = css;
  i_title!: HTMLElement;
  i_detail!: HTMLElement;
  /** Changes all the time: screen readers keep silent about it. */
  i_pace!: HTMLElement;
  i_amount!: HTMLElement;
  i_elapsed!: HTMLElement;
  #clock: Handle | undefined;
  #tables = 0;
  #tablesDone = 0;

  /** Before a run: when the last one ended, unless it left half an import behind. */
  showLast(date: Date | null, isUnfinished = false): void {
    if (isUnfinished) this.#say('Synchronisation à reprendre', 'La dernière s’est arrêtée avant la fin.');
    else if (date) this.#say('Prêt à synchroniser', `Dernière synchronisation : ${formatDate(date, MOMENT)}`);
    else this.#say('Prêt à synchroniser', 'Cet appareil n’a encore jamais été synchronisé.');
  }

  /** No run can begin. */
  refuse(reason: Error): void {
    this.#end('error', 'Synchronisation impossible', explain(reason));
  }

  /** A run is under way, for that many seconds; what it does may have been told already. */
  resume(seconds: number): void {
    if (!this.i_title.textContent) this.#say('Synchronisation en cours');
    this.#startClock(seconds);
  }

  login(_percent: Percent, info?: StepInfo): void {
    if (info) return;
    this.#say('Connexion au serveur');
    this.#startClock();
  }

  startExport(_percent: Percent, info?: StepInfo): void {
    if (!info) this.#say('Envoi de vos saisies');
  }

  exportJournal(_percent: Percent, info?: JournalInfo): void {
    const length = info?.journal?.data.items.length;
    if (length) this.i_amount.textContent = length === 1 ? '1 action' : `${length} actions`;
  }

  startImport(_percent: Percent, info?: StepInfo): void {
    if (!info) this.#say('Réception des données');
  }

  importList(_percent: Percent, { length = 0 }: ListInfo = {}): void {
    this.#tables = length;
    this.#tablesDone = 0;
  }

  importData(_percent: Percent, info?: DeltaInfo): void {
    // Who comes back in the middle of a run has not heard how many there are.
    if (!info?.result || !this.#tables) return;
    this.#tablesDone++;
    this.i_amount.textContent = `Lot ${this.#tablesDone} sur ${this.#tables}`;
  }

  logout(_percent: Percent, info?: StepInfo): void {
    if (!info) this.#say('Fin de la synchronisation');
  }

  finished(): void {
    this.#end('success', 'Synchronisation réussie', 'Les données de l’appareil sont à jour.');
  }

  error(_percent: Percent, error: Error): void {
    this.#end('error', 'Échec de la synchronisation', explain(error));
  }

  #say(title: string, detail = ''): void {
    this.domNode.classList.remove('success', 'error');
    this.i_title.textContent = title;
    this.i_detail.textContent = detail;
    this.i_amount.textContent = '';
  }

  #end(outcome: 'success' | 'error', title: string, detail: string): void {
    this.#say(title, detail);
    this.domNode.classList.add(outcome);
    this.#stopClock();
  }

  #startClock(seconds = 0): void {
    this.#stopClock();
    const start = performance.now() - seconds * 1000;
    const show = () => (this.i_elapsed.textContent = duration(performance.now() - start));
    const timer = setInterval(show, 1000);
    this.#clock = this.own(handle(() => clearInterval(timer)));
    this.i_pace.classList.remove('ov-hidden');
    show();
  }

  #stopClock(): void {
    this.#clock?.remove();
    this.i_pace.classList.add('ov-hidden');
  }
}

function duration(milliseconds: number): string {
  const seconds = Math.round(milliseconds / 1000);
  const minutes = Math.floor(seconds / 60);
  return minutes ? `${minutes} min ${seconds % 60} s` : `${seconds} s`;
}
