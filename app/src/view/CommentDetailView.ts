import Device, { type DeviceType } from 'orvane/const/Device';
import AbstractView from 'read-only/AbstractView';
import Button from 'core/widget/Button';
import HeadBar from 'core/widget/HeadBar';
import { ignoreDoubleTap } from 'core/widget/pressed';
import PopupManager from 'core/widget/popup/PopupManager';
import PopupSequence, { type SequenceTile } from 'core/widget/popup/PopupSequence';
import ScrollableView from 'core/widget/ScrollableView';
import labelOf from 'visit/comment/labelOf';
import VisitCommentDialogs from 'visit/comment/VisitCommentDialogs';
import { childrenOf, levelOf, type ChildLevel, type VisitChildElement } from 'visit/estate/elements';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import VisitRoom from 'visit/estate/entity/VisitRoom';
import VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';
import VisitCommentList from 'visit/invOfFix/widget/list/VisitCommentList';
import type { Identification } from 'visit/screen/identification';
import VisitHeadBar from 'visit/screen/VisitHeadBar';
import css from './design/CommentDetailView.css?inline';
import template from './template/CommentDetailView.html?raw';

type CommentDetailViewEvents = {
  [event in `${ChildLevel['link']}-comment`]: [element: VisitChildElement];
} & {
  'oldVisitComment-show': [element: VisitChildElement];
  'visitComment-copy': [];
  'visitComment-takeBack': [];
  'view-back': [];
};

const ADD = 'Ajouter/Modifier une observation';

/** Of the tiles of building trades and components; a room's has the room's own. */
const TILE_COLOR = '#ffd48c';

/** The observations of a visit, room by room, and the way to any element that is to get one. */
export default class CommentDetailView extends AbstractView<CommentDetailViewEvents> {
  override templateString = template;
  override css = css;
  override widgets = {
    Button,
    PopupManager,
    PopupSequence,
    ScrollableView,
    VisitCommentDialogs,
    VisitCommentList,
    VisitHeadBar,
  };
  m_headBar!: VisitHeadBar;
  m_scrollableView!: ScrollableView;
  m_copyButton!: Button;
  m_wrapButton!: Button;
  m_addButton!: Button;
  m_visitCommentList!: VisitCommentList;
  m_popupSequence!: PopupSequence;
  m_commentDialogs!: VisitCommentDialogs;
  m_popupManager!: PopupManager;
  i_title!: HTMLElement;
  i_empty!: HTMLElement;
  #addIcon!: HTMLElement;
  #copied = false;

  override init(): void {
    const list = this.m_visitCommentList;
    this.m_headBar.setTitle('OBSERVATIONS', HeadBar.ICON.COMMENT);
    this.#addIcon = this.m_headBar.addAction(HeadBar.ICON.PLUS, ADD, () => this.#choose());
    this.m_addButton.label = ADD;
    this.m_commentDialogs.popupManager = this.m_popupManager;
    this.#drawCopyButton();
    this.#drawWrapButton();
    this.connect(this.m_headBar, '_iconClick_return', 'view-back');
    this.connect(this.m_copyButton, 'clickButton', () =>
      this.emit(this.#copied ? 'visitComment-takeBack' : 'visitComment-copy'),
    );
    this.connect(this.m_wrapButton, 'clickButton', () => this.#toggleAll());
    this.connect(this.m_addButton, 'clickButton', () => this.#choose());
    this.connect(list, 'onNewVisitCommentClick', (element) => this.#askToEdit(element));
    this.connect(list, 'onOldVisitCommentClick', (element) => this.emit('oldVisitComment-show', element));
    this.connect(list, 'onTitleBlockClick', () => this.#drawWrapButton());
  }

  set wrap(folded: boolean) {
    this.m_visitCommentList.wrap = folded;
    this.#drawWrapButton();
  }

  /** Whether the old observations have just been copied: the button then takes that back. */
  set copied(copied: boolean) {
    if (copied === this.#copied) return;
    this.#copied = copied;
    this.#drawCopyButton();
    ignoreDoubleTap(this.m_copyButton.domNode);
  }

  initHeadBar(identification: Identification): void {
    this.m_headBar.identification = identification;
  }

  initVisitCommentList(home: VisitEstate | null): void {
    this.m_visitCommentList.visitEstate = home;
    this.i_empty.hidden = false;
  }

  /** Room, building trade, component; the button beside the tiles stops at the level above them. */
  initPopupSequence(rooms: Iterable<VisitRoom> | null | undefined): void {
    const children = (_filters: unknown, parent: VisitChildElement) => childrenOf(parent);
    const stopAt = (parent: VisitChildElement, button: Button, register: (action: () => void) => void) => {
      button.label = `Observation ${labelOf(parent)}`;
      register(() => this.#askToEdit(parent));
    };
    const sequence = this.m_popupSequence;
    sequence.addStep(() => [...(rooms ?? [])], tileOf);
    sequence.addStep(children, tileOf, undefined, stopAt);
    sequence.addStep(children, tileOf, (component: VisitChildElement) => this.#askToEdit(component), stopAt);
  }

  /** The screen stays dim from the choice of an element to its observation, unless that has not opened. */
  endChoice(): void {
    if (!this.m_commentDialogs.visitComment) this.m_popupManager.hide();
  }

  showOnlyRoomOf(comment: VisitComment): void {
    const list = this.m_visitCommentList;
    list.wrap = true;
    list.wrapRoomOf(false, comment);
    list.reveal(comment);
    this.#drawWrapButton();
  }

  override onPortrait(device: DeviceType): void {
    this.#arrange(device === Device.SMARTPHONE);
  }

  override onLandscape(device: DeviceType): void {
    this.onPortrait(device);
  }

  protected override readOnly(state: unknown): void {
    for (const part of [
      this.m_addButton,
      this.m_copyButton,
      this.m_commentDialogs,
      this.m_visitCommentList,
    ]) {
      part.setReadOnly(state);
    }
    this.m_headBar.offer(this.#addIcon, !state);
  }

  #arrange(compact: boolean): void {
    this.m_headBar.compact = compact;
    this.domNode.classList.toggle('compact', compact);
    this.i_title.classList.toggle('ov-visually-hidden', compact);
  }

  #choose(): void {
    void this.m_popupManager.show(this.m_popupSequence);
  }

  #askToEdit(element: VisitChildElement): void {
    this.emit(`${levelOf(element).link}-comment`, element);
  }

  #toggleAll(): void {
    this.m_scrollableView.scrollTo();
    this.wrap = !this.m_visitCommentList.wrap;
  }

  #drawCopyButton(): void {
    this.m_copyButton.apply(
      this.#copied
        ? { label: 'Annuler la reprise', icon: Button.ICON.HISTORY }
        : { label: 'Reprendre les anciens commentaires', icon: Button.ICON.COPY },
    );
  }

  #drawWrapButton(): void {
    const isFolded = this.m_visitCommentList.wrap;
    this.m_wrapButton.icon = isFolded ? Button.ICON.UNWRAP : Button.ICON.WRAP;
    this.m_wrapButton.description = isFolded ? 'Tout déplier' : 'Tout replier';
  }
}

function tileOf(element: VisitChildElement): SequenceTile {
  const tile = { label: labelOf(element), color: TILE_COLOR, structData: element };
  if (element instanceof VisitRoom) {
    return { ...tile, color: element.get('room.color1') || 'grey', pictogram: element.get('room.pictogram') };
  }
  if (element instanceof VisitRoomComponent)
    return { ...tile, pictogram: element.get('component.pictogram') };
  return { ...tile, pictogram: element.get('buildingTrade')?.main.get('pictogram') };
}
