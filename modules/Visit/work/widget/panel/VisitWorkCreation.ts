import type { Choice } from 'core/form/InputTypes';
import type PriceScheduleLine from 'work/model/entity/PriceScheduleLine';
import { isSameTariff } from 'work/reportSchedule';
import AbstractVisitWorkCreation, { type PanelData } from './AbstractVisitWorkCreation';

/** The tenant repair is priced on the company's schedule for condition reports, the works order on a line of choice. */
export default class VisitWorkCreation extends AbstractVisitWorkCreation {
  /** Without a line there is no works order. One that has run out gives way to the present one of its schedule. */
  override selectPriceScheduleLine(line: PriceScheduleLine | null | undefined): void {
    const { priceScheduleBlock, priceSchedule } = this.fields;
    const lines = this.given?.priceScheduleLines ?? [];
    const isSuccessor = (other: PriceScheduleLine) =>
      isSameTariff(other.get('priceSchedule'), line?.get('priceSchedule'));
    const offered =
      line && (lines.find((other) => other.get('id') === line.get('id')) ?? lines.find(isSuccessor));
    priceScheduleBlock.wrap = !line;
    priceSchedule.setValue(offered?.get('id') ?? null);
    // Otherwise the first contractor of the list would get the order, unasked.
    if (line && !offered) priceSchedule.i_field.selectedIndex = -1;
    this.checkLine();
  }

  /** One that the schedule does not price today stays on the line that it has. */
  protected override get repairLine(): PriceScheduleLine | null | undefined {
    const { priceScheduleLines, visitWorkTenant } = this.given ?? {};
    return (
      priceScheduleLines?.find((line) => this.#isForReports(line)) ??
      visitWorkTenant?.get('priceScheduleLine')
    );
  }

  protected override choicesOf(lines: readonly PriceScheduleLine[]): Choice[] {
    return lines.map((line) => ({
      label: this.#isForReports(line) ? 'DEMANDE DE TRAVAUX' : (line.get('priceSchedule.label') ?? ''),
      value: line.get('id'),
    }));
  }

  /** Where the company wants a supplier first, it is the one whose line is the oldest. */
  protected override filled({ isSupplierPriceScheduleFirst, priceScheduleLines }: PanelData): void {
    if (!isSupplierPriceScheduleFirst) return;
    const ids = priceScheduleLines
      .filter((line) => !this.#isForReports(line))
      .map((line) => Number(line.get('id')));
    if (ids.length) this.fields.priceSchedule.setValue(Math.min(...ids));
  }

  /** The one quantity counts for both works: in two units, one of them is mispriced. */
  protected override checkLine(): void {
    super.checkLine();
    const lines = [this.repairLine, this.fields.priceScheduleBlock.wrap ? null : this.chosenLine];
    const [ofRepair, ofOrder] = lines.map((line) => line?.get('idMeasurementUnit'));
    this.i_unitWarning.hidden = !ofRepair || !ofOrder || ofRepair === ofOrder;
  }

  #isForReports(line: PriceScheduleLine): boolean {
    const id = this.given?.idPriceScheduleIF;
    return Boolean(id) && Number(line.get('idPriceSchedule')) === Number(id);
  }
}
