import Position, { type PositionType } from 'core/const/Position';
import ScrollableView from 'core/widget/ScrollableView';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import { setContent, type Content } from 'platform/toolkit/markup';
import css from './design/InformationPanel.css?inline';
import InformationContentInterface from './information/InformationContentInterface';
import template from './template/InformationPanel.html?raw';

const CLASSES = {
  [Position.TOP]: 'ov-position-top',
  [Position.RIGHT]: 'ov-position-right',
  [Position.BOTTOM]: 'ov-position-bottom',
  [Position.LEFT]: 'ov-position-left',
} as const;

/** A panel docked at one side of what holds it, with a title and one content, until the inspector closes it. */
export default class InformationPanel extends AbstractWidget {
  override templateString = template;
  override css = css;
  override widgets = { ScrollableView };
  i_title!: HTMLElement;
  i_close!: HTMLButtonElement;
  i_content!: HTMLElement;
  #position: PositionType = Position.LEFT;
  #size = '33%';
  #content: InformationContentInterface | undefined;

  protected override init(): void {
    this.connect(this.i_close, 'click', () => this.hide());
    this.#dock();
    this.hide();
  }

  setDefaultPosition(position: PositionType): this {
    this.#position = position;
    return this.#dock();
  }

  /** A length of the style sheets, such as "33%". */
  setDefaultSize(size: string): this {
    this.#size = size;
    return this.#dock();
  }

  /** The position and the size hold for this time only. Anything but an information content is refused. */
  show(
    title: Content,
    content: InformationContentInterface,
    position?: PositionType,
    size?: string,
  ): this | undefined {
    if (!(content instanceof InformationContentInterface)) {
      console.error("informationContent parameter doesn't implent InformationContentInterface");
      return undefined;
    }
    this.#dock(position, size).setTitle(title).setContent(content);
    this.visible = true;
    return this;
  }

  hide(): this {
    this.visible = false;
    return this.#takeOutContent();
  }

  setTitle(title?: Content): this {
    setContent(this.i_title, title);
    return this;
  }

  /** The content that was there leaves the page and lives on. */
  setContent(content: InformationContentInterface): this {
    this.#takeOutContent();
    this.#content = content;
    this.i_content.append(content.domNode);
    return this;
  }

  #takeOutContent(): this {
    this.#content?.domNode.remove();
    this.#content = undefined;
    return this;
  }

  #dock(position?: PositionType, size?: string): this {
    const side = position || this.#position || Position.LEFT;
    const length = size || this.#size;
    const across = side === Position.TOP || side === Position.BOTTOM;
    this.domNode.classList.remove(...Object.values(CLASSES));
    this.domNode.classList.add(CLASSES[side]);
    this.domNode.style.height = across ? length : '100%';
    this.domNode.style.width = across ? '100%' : length;
    return this;
  }
}
