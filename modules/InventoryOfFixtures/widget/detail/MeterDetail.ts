import AbstractWidget from 'read-only/AbstractWidget';
import Button from 'core/widget/Button';
import { selectAtTouch, usePoint } from 'core/widget/form/input/number';
import type MeterLocation from 'invOfFix/model/entity/MeterLocation';
import { METER_NATURE } from 'invOfFix/model/entity/MeterTypeNature';
import { readIndex } from 'invOfFix/model/meterIndex';
import css from './design/MeterDetail.css?inline';
import template from './template/MeterDetail.html?raw';

interface MeterDetailEvents {
  /** The inspector asks to save this text, which is a reading or empty. */
  'meterDetail-currentIndexChanged': [index: string];
  'modify-visit-meter': [];
  'delete-visit-meter': [];
}

type Shown = string | number | null | undefined;

/** In characters, as typed. */
const LONGEST_INDEX = 12;
/** Milliseconds before the flash of a save begins to fade. */
const FLASH_TIME = 50;

let cards = 0;

/** The card of one meter, in which its index is typed. Saving it is the screen's matter. */
export default class MeterDetail extends AbstractWidget<MeterDetailEvents> {
  override templateString = template;
  override css = css;
  override widgets = { Button };
  i_color!: HTMLElement;
  i_title!: HTMLElement;
  i_reference!: HTMLElement;
  i_code!: HTMLElement;
  i_location!: HTMLElement;
  m_modifyVisitMeter!: Button;
  m_deleteVisitMeter!: Button;
  i_wrapper!: HTMLElement;
  i_currentIndex!: HTMLInputElement;
  i_previousIndex!: HTMLInputElement;
  i_message!: HTMLElement;
  i_status!: HTMLElement;
  i_buttonArea!: HTMLElement;
  m_cancelIndexButton!: Button;
  m_saveIndexButton!: Button;
  #savedIndex = '';
  #saved = true;
  #nature: string | null = null;

  protected override init(): void {
    const field = this.i_currentIndex;
    this.i_message.id = `MeterDetail_${++cards}_message`;
    field.setAttribute('aria-describedby', this.i_message.id);
    this.connect(this.m_modifyVisitMeter, 'clickButton', 'modify-visit-meter');
    this.connect(this.m_deleteVisitMeter, 'clickButton', 'delete-visit-meter');
    this.connect(this.m_saveIndexButton, 'clickButton', () => this.save());
    this.connect(this.m_cancelIndexButton, 'clickButton', () => this.#cancel());
    selectAtTouch(this, field);
    this.connect(field, 'input', () => this.#typed());
    this.connect(field, 'keydown', ({ key }) => key === 'Enter' && !field.readOnly && this.save());
    this.connect(field, 'blur', () => this.clearError());
    this.#draw();
  }

  set title(title: string | null) {
    this.i_title.textContent = this.domNode.ariaLabel = title;
  }

  set reference(reference: Shown) {
    this.i_reference.textContent = String(reference ?? '');
  }

  set code(code: Shown) {
    this.i_code.textContent = String(code ?? '');
  }

  set meterLocation(location: MeterLocation | null) {
    this.i_location.textContent = location?.get('label') ?? '';
  }

  /** What the field says now, saved or not. */
  get currentIndex(): string {
    return this.i_currentIndex.value;
  }

  /** The index that the field is compared with, and goes back to. */
  set currentIndex(index: Shown) {
    this.i_currentIndex.value = this.#savedIndex = String(index ?? '');
    this.#showError('');
    this.#draw();
  }

  set previousIndex(index: Shown) {
    this.i_previousIndex.value = String(index ?? '');
    this.#draw();
  }

  set meterNatureType(nature: string | null) {
    this.#nature = nature;
    this.#draw();
  }

  /** False from the first stroke until the screen says that the index is stored, or the field is as it was. */
  get saved(): boolean {
    return this.#saved;
  }

  set saved(saved: boolean) {
    this.#saved = saved;
    this.#draw();
  }

  /** Shows what is stored. What is being typed stays, unless another index has been stored meanwhile. */
  follow(stored: Shown): void {
    if (this.#isChanged() && Object.is(readIndex(stored), readIndex(this.#savedIndex))) return;
    this.currentIndex = stored;
    this.saved = true;
  }

  /** What was typed before the page was reloaded is still not saved. */
  retype(index: string): void {
    this.i_currentIndex.value = index;
    this.#typed();
  }

  /** Whether what was typed can be saved; otherwise it says why. */
  check(): boolean {
    const mistake = this.#isChanged() ? findMistake(this.currentIndex) : '';
    if (mistake) this.#showError(mistake);
    return !mistake;
  }

  /** Asks the screen to save what was typed. */
  save(): void {
    this.i_currentIndex.blur();
    if (!this.#isChanged() || !this.check()) return;
    this.currentIndex = Number(this.currentIndex) < 0 ? 0 : this.currentIndex.trim();
    this.emit('meterDetail-currentIndexChanged', this.currentIndex);
  }

  /** Confirms a save by a flash. */
  animate(): void {
    this.i_wrapper.classList.add('flash');
    setTimeout(() => this.i_wrapper.classList.remove('flash'), FLASH_TIME);
  }

  /** The message goes; the field stays marked until its text is right. */
  clearError(): void {
    this.i_message.textContent = '';
  }

  protected override readOnly(): void {
    this.#draw();
  }

  #isChanged(): boolean {
    return this.currentIndex !== this.#savedIndex;
  }

  #typed(): void {
    usePoint(this.i_currentIndex);
    if (!findMistake(this.currentIndex)) this.#showError('');
    this.saved = !this.#isChanged();
  }

  #cancel(): void {
    this.i_currentIndex.blur();
    this.currentIndex = this.#savedIndex;
    this.saved = true;
  }

  #showError(message: string): void {
    this.i_message.textContent = message;
    this.i_currentIndex.classList.toggle('ov-error', message !== '');
    this.i_currentIndex.ariaInvalid = String(message !== '');
  }

  #draw(): void {
    const [locked, changed] = [Boolean(this.getReadOnly()), this.#isChanged()];
    this.i_color.classList.toggle('removable', this.#nature === METER_NATURE.PRIVATE);
    this.i_currentIndex.readOnly = locked;
    this.m_modifyVisitMeter.visible = !locked;
    this.m_deleteVisitMeter.visible = !locked && this.#nature !== METER_NATURE.OFFICE;
    this.i_buttonArea.classList.toggle('ov-hidden', locked);
    this.m_cancelIndexButton.visible = this.m_saveIndexButton.visible = changed;
    const [text, tone] = this.#status(locked, changed);
    this.i_status.textContent = text;
    this.i_status.className = `ov-badge ${tone}`;
  }

  /** Stands where the buttons come. A locked field must not pass what was typed for what is stored. */
  #status(locked: boolean, changed: boolean): [text: string, tone: string] {
    if (changed && locked) return ['Non enregistré', 'warning'];
    if (changed || !this.#saved) return ['', 'ov-hidden'];
    const [index, previous] = [this.#savedIndex, this.i_previousIndex.value].map(readIndex);
    if (index === null) return ['Non relevé', ''];
    // A transfer fills the field with the last reading, before anybody has looked at the meter.
    if (index === previous) return ['Identique au précédent', ''];
    // Right for a new meter, but a forgotten digit would credit the tenant with the difference.
    if (Number(index) < Number(previous)) return ['Inférieur au précédent', 'warning'];
    return ['Relevé', 'success'];
  }
}

function findMistake(text: string): string {
  if (Number.isNaN(readIndex(text))) return "Erreur, l'index actuel doit être numérique.";
  return text.length > LONGEST_INDEX ? `Compris entre 0 et ${LONGEST_INDEX} charactères.` : '';
}
