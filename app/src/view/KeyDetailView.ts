/*
 * Lets the user list, add, change and remove the keys of a visit, with a summary beside the list.
 * Nothing is saved here: each action ends in an event, after a popup where one is needed. Adding
 * takes two exchanges with the owner: `key-selection` asks for the kinds of key,
 * `displayKeySelectionPopup` shows them, and `key-selected` returns the choice. Giving the visit
 * fills the list and the summary together and sets both to the same mode.
 */
import HeadBar from 'core/widget/HeadBar';
import { unlessClosed } from 'core/widget/popup/closed';
import ConfirmationPopup from 'core/widget/popup/ConfirmationPopup';
import PictogramSelectionPopup from 'core/widget/popup/PictogramSelectionPopup';
import PopupForm from 'core/widget/popup/PopupForm';
import PopupManager from 'core/widget/popup/PopupManager';
import type Key from 'invOfFix/model/entity/Key';
import KeySummary from 'invOfFix/widget/summary/KeySummary';
import type Visit from 'visit/base/entity/Visit';
import VisitType from 'invOfFix/const/VisitType';
import type VisitKey from 'visit/invOfFix/entity/VisitKey';
import type { default as VisitKeyForm, VisitKeyValues } from 'visit/invOfFix/form/VisitKeyForm';
import VisitKeyList from 'visit/invOfFix/widget/list/VisitKeyList';
import { identifyVisit } from 'visit/screen/identification';
import SectionBar from 'visit/screen/SectionBar';
import VisitHeadBar from 'visit/screen/VisitHeadBar';
import AbstractSectionView from './section/AbstractSectionView';
import template from './template/KeyDetailView.html?raw';

interface KeyDetailEvents {
  'view-back': [];
  /** Asks for the kinds of key that may be added, anew with each search. */
  'key-selection': [keywords: string];
  'key-selected': [key: Key];
  'visit-key-update': [visitKey: VisitKey];
  'visit-key-delete': [visitKey: VisitKey];
  'visit-keys-validation': [finish: boolean];
}

/**
 * Serves both as the label of the add button and as the title of the popup it leads to.
 */
const ADDITION = 'Ajouter une clé';

/** The keys that are handed over or come back. */
export default class KeyDetailView extends AbstractSectionView<KeyDetailEvents> {
  override templateString = template;
  override widgets = {
    ConfirmationPopup,
    KeySummary,
    PictogramSelectionPopup,
    PopupForm,
    PopupManager,
    SectionBar,
    VisitHeadBar,
    VisitKeyList,
  };
  m_summary!: KeySummary;
  m_list!: VisitKeyList;
  m_popups!: PopupManager;
  m_keyTypes!: PictogramSelectionPopup<Key>;
  m_keyForm!: PopupForm<VisitKeyValues>;
  m_confirmation!: ConfirmationPopup;
  protected readonly section = 'keys';

  override init(): void {
    this.setCompactTitle('REMISE DES CLÉS', HeadBar.ICON.KEY);
    // Opens with an empty search, so the first request carries no keywords; later ones come from
    // the popup's filter.
    this.offerAddition(ADDITION, () => this.emit('key-selection', ''));
    this.m_list.setParent(this);
    this.connect(this.m_headBar, '_iconClick_return', 'view-back');
    this.connect(this.m_sectionBar, 'validation', (finish) => this.emit('visit-keys-validation', finish));
    // Each search goes back to the owner, which answers through `displayKeySelectionPopup`.
    // Missing keywords become '', the same request as the first one.
    this.connect(this.m_keyTypes, 'onFilter', ({ keywords }) =>
      this.emit('key-selection', String(keywords || '')),
    );
    // A change made in the list itself goes out at once, whereas a full change passes through the
    // form and a deletion through a confirmation.
    this.connect(this.m_list, 'onModifyVisitKey', (visitKey) => this.emit('visit-key-update', visitKey));
    this.connect(this.m_list, 'onFullModifyVisitKey', (visitKey) => this.#edit(visitKey));
    this.connect(this.m_list, 'onDeleteVisitKey', (visitKey) => this.#confirmDeletion(visitKey));
  }

  set forms({ visitKeyForm }: { visitKeyForm: VisitKeyForm }) {
    this.m_keyForm.form = visitKeyForm;
  }

  /** To be given before the visit. */
  set displayPrices(shown: boolean) {
    // Totals are switched in both widgets at once, so that the list and the summary agree.
    this.m_summary.displayTotal = this.m_list.displayTotal = shown;
  }

  override set visit(visit: Visit) {
    const keys = visit.get('visitEstate.visitKeys');
    const type = visit.get('visitIF.type');
    // Both kinds of move-in count as ingoing here; any other type, or none, gets the standard
    // mode.
    const isIngoing = type === VisitType.INGOING || type === VisitType.PRE_INGOING;
    // The summary and the list are given the very same object, so they speak of the same keys.
    if (keys) this.m_summary.visitKeys = this.m_list.visitKeys = keys;
    if (isIngoing) this.m_list.switchIngoingMode();
    else this.m_list.switchStandardMode();
    this.m_summary.ingoingMode = isIngoing;
    this.domNode.classList.toggle('ingoingMode', isIngoing);
    this.m_headBar.identification = identifyVisit(visit);
    // The base class is given the visit last, once this screen's own widgets have their keys and
    // mode.
    super.visit = visit;
  }

  /** While the popup stands, only its tiles change. */
  displayKeySelectionPopup(keys: readonly Key[]): void {
    const tiles = keys.map((key) => ({ label: key.get('label') ?? '', value: key }));
    // A key without a label would be a blank tile, so it is dropped: of the labels "Cave", "" and
    // a missing one, just "Cave" stays.
    this.m_keyTypes.setData(tiles.filter(({ label }) => label));
    // A search made in the open popup ends here, with its tiles renewed. Going on would attach
    // another handler, and one choice could then be announced several times.
    if (this.m_keyTypes.m_popup.shown) return;
    void this.m_popups.show(this.m_keyTypes, ADDITION).then((key) => this.emit('key-selected', key));
  }

  /** Gives the key with the form's values; never, when the popup is closed. */
  async displayVisitKeyDetailPopup(visitKey: VisitKey, key: Key | null): Promise<VisitKey> {
    // `||` and not `??`, so that an empty label also falls back to the general title.
    this.m_keyForm.title = key?.get('label') || 'Clé';
    // The form starts from the key's present values, with 0 and '' for what has not been filled
    // in.
    const values = await this.m_popups.show(this.m_keyForm, {
      givenQuantity: visitKey.get('givenQuantity') ?? 0,
      comments: visitKey.get('comments') ?? '',
    });
    // The popup stays up until the values have come, then is put away before the caller goes on.
    this.m_popups.hide();
    return visitKey.fromArray(values);
  }

  protected override readOnly(state: unknown): void {
    super.readOnly(state);
    // The list has its own controls for changing keys, which the base class is not given here, so
    // it is told separately.
    this.m_list.setReadOnly(state);
  }

  async #edit(visitKey: VisitKey): Promise<void> {
    // If the form is closed, the awaited promise stays pending and no update is sent.
    this.emit('visit-key-update', await this.displayVisitKeyDetailPopup(visitKey, visitKey.get('key')));
  }

  async #confirmDeletion(visitKey: VisitKey): Promise<void> {
    const question = `Voulez-vous supprimer la clé : ${visitKey.get('key.label') ?? ''} ?`;
    // Closing the question is the same as declining: the key stays and no event goes out.
    if (await unlessClosed(this.m_confirmation.showDeletion("Suppression d'une clé", question))) {
      this.emit('visit-key-delete', visitKey);
    }
  }
}
