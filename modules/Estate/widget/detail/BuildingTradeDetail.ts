import type Pictogram from 'core/widget/Pictogram';
import AbstractElementDetail from './AbstractElementDetail';
import template from './template/BuildingTradeDetail.html?raw';

export default class BuildingTradeDetail extends AbstractElementDetail {
  override templateString = template;
  m_pictogram!: Pictogram;

  /** Behind the picture. */
  set color(color: string | null) {
    this.m_pictogram.color = color || 'grey';
  }

  /** Without both, a drawing says that there is no picture. */
  set image([content, type]: readonly [content?: string | null, type?: string | null]) {
    void this.helper('pictogram', (addressOf) => (this.m_pictogram.image = addressOf(content, type)));
  }
}
