import type { PictureFile } from 'core/view/helper/ImageHelper';

/** How one candidate is drawn. Without a picture the card says so; without a colour it keeps its own. */
export default class PictogramDefinition {
  label: string;
  pictogram: PictureFile | null;
  /** A colour of the style sheets, such as "#C4BEBA". */
  color: string | null;

  constructor(label: string, pictogram: PictureFile | null = null, color: string | null = null) {
    this.label = label;
    this.pictogram = pictogram;
    this.color = color;
  }

  setLabel(label: string): this {
    this.label = label;
    return this;
  }

  setPictogram(pictogram: PictureFile | null): this {
    this.pictogram = pictogram;
    return this;
  }

  setColor(color: string | null): this {
    this.color = color;
    return this;
  }
}
