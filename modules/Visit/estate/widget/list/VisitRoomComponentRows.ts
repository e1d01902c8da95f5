/*
 * Lists components with their quantity, place and dates; several can be selected, and a magnifier
 * opens one. The dates need a view helper that init asks for, so rows drawn before it arrives have
 * empty date cells and are drawn again.
 */
import { markup } from 'platform/toolkit/markup';
import type { ViewHelpers } from 'orvane/mvc/AbstractHelper';
import formatMeasure from 'core/tool/formatMeasure';
import type List from 'observer/List';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import AbstractRowList from './AbstractRowList';

interface VisitRoomComponentRowsEvents {
  /**
   * Carries nothing: a listener that needs to know what is selected reads selection.
   */
  touched: [];
  opened: [component: VisitRoomComponent];
}

/** The components of one building trade of a room. */
export default class VisitRoomComponentRows extends AbstractRowList<
  VisitRoomComponent,
  VisitRoomComponentRowsEvents
> {
  protected override readonly looks = ['openable'] as const;
  protected override readonly none = 'Aucun composant';
  protected override readonly columns = {
    Composant: (each: VisitRoomComponent) => {
      const quantity = formatMeasure(each.get('quantity'), each.get('component.measurementUnit.code'));
      return markup`${quantity} ${each.get('component.label')} <span class="ov-code">${each.get('component.code')}</span>`;
    },
    Localisation: (each: VisitRoomComponent) => each.get('localization.label'),
    'Date MES': (each: VisitRoomComponent) => this.#day(each.get('commissioningDate')),
    'Date MHS': (each: VisitRoomComponent) => this.#day(each.get('decommissioningDate')),
  };
  #date: ViewHelpers['date'] | undefined;

  protected override init(): void {
    super.init();
    void this.helper('date', (date) => {
      this.#date = date;
      this.refresh();
    });
  }

  /**
   * Goes through keep, so assigning the very same list leaves rows and selection alone. The
   * comparison is by identity: a new array with the same components is shown afresh, with none
   * selected.
   */
  set components(components: List<VisitRoomComponent> | readonly VisitRoomComponent[]) {
    this.keep(components);
  }

  protected override selected(): void {
    this.emit('touched');
  }

  protected override opened(component: VisitRoomComponent): void {
    this.emit('opened', component);
  }

  /**
   * Gives undefined until the helper is there, and the cell then shows neither head nor date.
   */
  #day(date: string | null): string | undefined {
    return this.#date?.(date, 'dd/MM/yyyy', '');
  }
}
