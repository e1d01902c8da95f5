/*
 * Proposes the houses that may receive the census of a source house, and emits the source with
 * those picked. A call to show sets the source and the values of the levels, then selects the
 * narrowest choices. A change of level gathers the candidates again and filters them; a change of
 * type filters the candidates already gathered. Source and candidates are kept between these
 * steps, so the source has to be set first.
 */
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import Choice from 'core/filter/Choice';
import ChoiceList from 'core/widget/filter/ChoiceList';
import Popup from 'core/widget/popup/Popup';
import ScrollableView from 'core/widget/ScrollableView';
import ESTATE_TYPE from 'estate/const/ESTATE_TYPE';
import { nodesAbove, nodesFrom } from 'visit/estate/census/walk';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import type { Selection } from '../list/AbstractRowList';
import ModelHouseList from '../list/ModelHouseList';
import css from './design/VisitEstateHouseModel.css?inline';
import template from './template/VisitEstateHouseModel.html?raw';

interface VisitEstateHouseModelEvents {
  'copy-visit-estate': [source: VisitEstate, destinations: Selection<VisitEstate>];
}

/** The levels of the estate above a house, from the top. */
const LEVELS = [
  [ESTATE_TYPE.PROGRAM, 'Programme'],
  [ESTATE_TYPE.SLICE, 'Tranche'],
  [ESTATE_TYPE.BUILDING, 'Ensemble'],
  [ESTATE_TYPE.ADDRESS, 'Adresse'],
  [ESTATE_TYPE.FLOOR, 'Etage'],
] as const;

/** The inspector picks the houses that get what was counted in another one. The owner copies, then hides the popup. */
export default class VisitEstateHouseModel extends AbstractWidget<VisitEstateHouseModelEvents> {
  override templateString = template;
  override css = css;
  override widgets = { ChoiceList, ModelHouseList, Popup, ScrollableView };
  m_popup!: Popup<'copy'>;
  m_levels!: ChoiceList<VisitEstate | undefined>;
  m_types!: ChoiceList<boolean>;
  m_scrollableView!: ScrollableView;
  m_houses!: ModelHouseList;
  /**
   * Created once, in the order of LEVELS and without a value; show fills them by the same index,
   * so the two orders have to agree.
   */
  readonly #levels = LEVELS.map(
    ([type, label]) => new Choice<VisitEstate | undefined>(undefined, label, type === ESTATE_TYPE.FLOOR),
  );
  /**
   * The value answers whether houses are filtered by type, and #filter uses it as its condition.
   */
  readonly #anyType = new Choice(false, 'Tous types de logement');
  readonly #sameType = new Choice(true, 'Même type de logement');
  #source: VisitEstate | undefined;
  #candidates: readonly VisitEstate[] = [];

  protected override init(): void {
    this.m_levels.addChoice(...this.#levels);
    this.m_types.addChoice(this.#anyType, this.#sameType);
    this.connect(this.m_levels, 'changed', (level) => this.setPopUpModel(level as VisitEstate | undefined));
    this.connect(this.m_types, 'changed', () => this.#filter());
    this.m_popup.title = 'Copier un recensement';
    this.m_popup.addActionButtonRight({ label: 'Copier', signal: 'copy' });
    // The popup stays open and an empty selection is emitted as well, so the owner has to expect a
    // size of 0.
    this.connect(this.m_popup, 'copy', () => {
      if (this.#source) this.emit('copy-visit-estate', this.#source, this.m_houses.selection);
    });
  }

  /** Proposes the houses of the same floor and of the same type first. */
  show(source: VisitEstate): void {
    // Comes before the choices are selected: gathering and filtering both read the source, to
    // leave it out and to compare its type.
    this.#source = source;
    const above = nodesAbove(source);
    // A level that the estate above the source does not have gets undefined, which also wipes the
    // value left by an earlier source.
    for (const [index, [type]] of LEVELS.entries())
      this.#levels[index]?.setValue(above.find((node) => node.get('estate.type') === type));
    // The type goes first, so that the houses of the level are filtered with it.
    this.m_types.setSelected(this.#sameType);
    this.m_levels.setSelected(this.#levels.at(-1) as Choice<VisitEstate | undefined>);
    this.m_popup.show();
  }

  hide(): this {
    this.m_popup.hide();
    return this;
  }

  /** Shows the houses under a level that pass the filter. */
  setPopUpModel(level: VisitEstate | undefined): void {
    this.setListHouse(level);
    this.#filter();
  }

  /** The houses under a level but the source, in the order of the estate. */
  setListHouse(level: VisitEstate | undefined): readonly VisitEstate[] {
    // No level means no starting node. The source is left out by identity, so it has to be the
    // same object as the one in the tree.
    this.#candidates = nodesFrom(level ? [level] : []).filter(
      (node) => node.get('estate.type') === ESTATE_TYPE.MODULE && node !== this.#source,
    );
    return this.#candidates;
  }

  #filter(): void {
    const type = typeOf(this.#source);
    // A source without a type gives null, and then only houses without a type match. With the
    // filter off, the candidates pass as they are.
    this.m_houses.modelHouseList = this.m_types.selected()
      ? this.#candidates.filter((house) => typeOf(house) === type)
      : this.#candidates;
    this.m_scrollableView.scrollTo();
  }
}

/**
 * A gap anywhere on the way to the code gives null, never undefined, so that two houses without a
 * type compare as equal.
 */
function typeOf(house: VisitEstate | undefined): string | null {
  return house?.get('estate')?.houseDetail?.get('houseType.code') ?? null;
}
