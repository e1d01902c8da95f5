import type { PictureFile } from 'core/view/helper/ImageHelper';
import AbstractEntity from 'orvane/db/AbstractEntity';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type { Content } from 'platform/toolkit/markup';
import css from './design/Pictogram.css?inline';
import template from './template/PictogramList.html?raw';
import item from './template/PictogramListItem.html?raw';
import { setCaption, tileName } from './tile';

export interface PictogramRecord<D = unknown> {
  readonly label: Content;
  /** A colour of the style sheets, such as "#ffd48c". */
  readonly color?: string | null;
  /** Without a file, a drawing says that there is no picture. */
  readonly image?: PictureFile | null;
  /** A number in the corner; none for 0. */
  readonly numericInsert?: string | number | null;
  /** The same for the ear, with what it counts: "2 modèles". */
  readonly counted?: string;
  /** What the tile stands for. */
  readonly data?: D;
}

interface PictogramListEvents<D> {
  onClickPictogram: [pictogram: PictogramRecord<D>];
}

interface Tile {
  i_image: HTMLElement;
  i_imgTag: HTMLImageElement;
  i_numericInsert: HTMLElement;
  i_label: HTMLElement;
}

const KEY = 'data-ov-pictogram-key';

/** A row of tiles to choose from, lighter than a `List` of `Pictogram`s: a touch answers with the tile's record. */
export default class PictogramList<D = unknown> extends AbstractWidget<PictogramListEvents<D>> {
  override templateString = template;
  override css = css;
  #records: PictogramRecord<D>[] = [];

  protected override init(): void {
    this.connect(this.domNode, 'click', ({ target }) => {
      const key = (target as Element).closest(`[${KEY}]`)?.getAttribute(KEY);
      const record = this.#records[Number(key ?? -1)];
      if (record) this.emit('onClickPictogram', record);
    });
  }

  /** Adds a tile at the end of the row. */
  addPictogram(record: PictogramRecord<D>): void {
    const { node, attachPoint: tile } = this.clonePrototype<Tile>(item);
    node.setAttribute(KEY, String(this.#records.push(record) - 1));
    tile.i_image.style.backgroundColor = record.color ?? '';
    const number = String(record.numericInsert || '');
    // Drawn by the style sheet: the tile's own words are its caption, which a voice control can be told.
    if (number) tile.i_numericInsert.dataset['number'] = number;
    setCaption(tile.i_label, record.label);
    node.ariaLabel = tileName(tile, record.counted ?? number);
    void this.helper('image', (addressOf) => (tile.i_imgTag.src = addressOf(record.image)));
    this.domNode.append(node);
  }

  /** The first record whose data has this id. */
  findPictogramByBuildingTradeId(id: unknown): PictogramRecord<D> | undefined {
    return this.#records.find(({ data }) => data && idOf(data) === id);
  }

  clear(): void {
    this.#records = [];
    this.domNode.replaceChildren();
  }
}

/** Of an entity, or of a plain record. */
function idOf(data: { id?: unknown }): unknown {
  return data instanceof AbstractEntity ? data.get('id') : data.id;
}
