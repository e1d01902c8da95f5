import type Pictogram from 'core/widget/Pictogram';
import AbstractFoldingDetail from './AbstractFoldingDetail';

/** A building trade with its picture. */
export default class BuildingTradeDetail extends AbstractFoldingDetail {
  m_pictogram!: Pictogram;

  protected override _initDefault(): void {
    super._initDefault();
    this.m_pictogram = this.addPictogram();
  }

  /** Behind the picture. */
  set color(color: string | null) {
    this.m_pictogram.color = color || 'grey';
  }

  /** Without both, a drawing says that there is no picture. */
  set image([content, type]: readonly [content?: string | null, type?: string | null]) {
    void this.helper('pictogram', (addressOf) => (this.m_pictogram.image = addressOf(content, type)));
  }
}
