import type { Choice } from 'core/form/InputTypes';
import type PriceScheduleLine from 'work/model/entity/PriceScheduleLine';
import AbstractVisitWorkCreation, { type PanelData } from './AbstractVisitWorkCreation';

/** One supplier's line prices both works: no question can be answered until it is chosen. */
export default class VisitWorkCreationSupplierPriceMode extends AbstractVisitWorkCreation {
  override selectPriceScheduleLine(line: PriceScheduleLine | null | undefined): void {
    if (!line) return;
    this.fields.priceSchedule.setValue(line.get('id'));
    this.checkLine();
  }

  protected override get repairLine(): PriceScheduleLine | undefined {
    return this.chosenLine;
  }

  protected override choicesOf(lines: readonly PriceScheduleLine[]): Choice[] {
    return [
      { label: 'Veuillez sélectionner un bordereau', value: '' },
      ...lines.map((line) => ({ label: line.get('priceSchedule.label') ?? '', value: line.get('id') })),
    ];
  }

  protected override filled({ isSupplierPriceScheduleFirst, priceScheduleLines }: PanelData): void {
    if (isSupplierPriceScheduleFirst) this.selectPriceScheduleLine(priceScheduleLines[0]);
  }

  protected override checkLine(): void {
    super.checkLine();
    const { deteriorationBlock, tenantShareBlock, priceScheduleBlock, visitRoomMeterBlock } = this.fields;
    const isChosen = Boolean(this.chosenLine);
    for (const block of [deteriorationBlock, tenantShareBlock, priceScheduleBlock, visitRoomMeterBlock])
      block.disable = !isChosen;
    // A saved order may become a withdrawal order at once; a new one, when the inspector has asked for it.
    if (!isChosen) this.fields.withdrawalOrderBlock.disable = true;
    else if (this.given?.visitWorkWork.isSaved || !this.fields.withdrawalOrderBlock.wrap)
      this.fields.withdrawalOrderBlock.disable = priceScheduleBlock.wrap;
    this.submitButtonEnabled = isChosen;
  }
}
