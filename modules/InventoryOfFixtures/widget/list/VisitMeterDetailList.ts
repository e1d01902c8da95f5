import type Linker from 'observer/Linker';
import type { Item } from 'observer/Linker';
import LinkerAware from 'observer/LinkerAware';
import type ObservableList from 'observer/ObservableList';
import focusMistake from 'core/widget/form/focusMistake';
import AbstractWidget from 'read-only/AbstractWidget';
import { isSameIndex } from 'invOfFix/model/meterIndex';
import type VisitMeter from 'visit/invOfFix/entity/VisitMeter';
import MeterDetail from '../detail/MeterDetail';
import css from './design/VisitMeterDetailList.css?inline';
import itemTemplate from './template/VisitMeterDetailListItem.html?raw';

export interface VisitMeterEvents {
  'modify-visit-meter-index': [visitMeter: VisitMeter, index: string];
  'modify-visit-meter': [visitMeter: VisitMeter];
  'delete-visit-meter': [visitMeter: VisitMeter];
}

/** An index that stands in a card's field, and nowhere else. */
export interface UnsavedIndex {
  readonly visitMeter: VisitMeter;
  readonly index: string;
}

interface Card {
  m_meterDetail: MeterDetail;
}

/** One card for each meter of a visit. */
export default class VisitMeterDetailList extends AbstractWidget<VisitMeterEvents> {
  override templateString = '<div class="VisitMeterDetailList ov-column"></div>';
  override css = css;
  override widgets = { MeterDetail };
  readonly #linkers = LinkerAware.of<VisitMeterEvents>(this);
  #linker: Linker<VisitMeter, Card, VisitMeterEvents> | undefined;

  set visitMeterDetailList(visitMeters: ObservableList<VisitMeter>) {
    this.#linker = this.#linkers.addLinker<VisitMeter, Card>(
      visitMeters,
      this.domNode,
      (visitMeter, card) => this.#fill(visitMeter, card),
      itemTemplate,
    );
  }

  /** Whether a field says something else than its meter. */
  checkVisitMetersUpdate(): boolean {
    return this.listUnsaved().length > 0;
  }

  listUnsaved(): UnsavedIndex[] {
    return (this.#linker?.getList() ?? []).flatMap((visitMeter) => {
      const index = this.#linker?.getAttachPoint(visitMeter)?.m_meterDetail.currentIndex;
      return index === undefined || isSameIndex(visitMeter.get('currentValue'), index)
        ? []
        : { visitMeter, index };
    });
  }

  /** Puts them into their fields again. */
  retype(indexes: readonly UnsavedIndex[]): void {
    for (const { visitMeter, index } of indexes)
      this.#linker?.getAttachPoint(visitMeter)?.m_meterDetail.retype(index);
  }

  /** Whether all that is typed can be saved. Each field that can't says why, and the first is in the inspector's hand. */
  checkTyped(): boolean {
    const isRight = this.#cards.map((card) => card.check()).every(Boolean);
    if (!isRight) focusMistake(this.domNode);
    return isRight;
  }

  /** As if the button of each card had been touched. */
  saveTyped(): void {
    for (const card of this.#cards) card.save();
  }

  /** Flashes the card of a meter whose index has been saved. */
  confirm(visitMeter: VisitMeter): void {
    this.#linker?.getAttachPoint(visitMeter)?.m_meterDetail.animate();
  }

  protected override readOnly(state: unknown): void {
    for (const card of this.#cards) card.setReadOnly(state);
  }

  get #cards(): MeterDetail[] {
    return Array.from(
      this.#linker?.getSubNodePrototypes() ?? [],
      ({ attachPoint }) => attachPoint.m_meterDetail,
    );
  }

  #fill(visitMeter: VisitMeter, item: Item<Card, VisitMeterEvents>): void {
    const card = item.m_meterDetail;
    card.title = visitMeter.get('meterType.label');
    card.follow(visitMeter.get('currentValue'));
    card.previousIndex = visitMeter.get('prevValue');
    card.reference = visitMeter.get('meter.internalNumber');
    card.code = visitMeter.get('number') || visitMeter.get('meter.number');
    card.meterLocation = visitMeter.get('meterLocation') ?? visitMeter.get('meter.meterLocation');
    card.meterNatureType = visitMeter.get('meterType.meterTypeNature.code');
    card.setReadOnly(this.getReadOnly());
    item.connect(card, 'meterDetail-currentIndexChanged', (index) =>
      this.emit('modify-visit-meter-index', visitMeter, index),
    );
    item.connect(card, 'modify-visit-meter', 'modify-visit-meter', visitMeter);
    item.connect(card, 'delete-visit-meter', 'delete-visit-meter', visitMeter);
  }
}
