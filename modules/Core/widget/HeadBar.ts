/*
 * Builds the sections of a bar and puts them in its left, centre or right area. Each adding method
 * makes a section, fills it, and returns a node inside it or the section itself, which
 * showElement() and hideElement() accept later. A section with a signal is a button, and its touch
 * ends in a function call or in an event.
 */
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import { setContent, type Content } from 'platform/toolkit/markup';
import css from './design/HeadBar.css?inline';
import { draw, nameOf } from './drawings';
import { showPressed } from './pressed';
import { valueIn } from './tables';
import template from './template/HeadBar.html?raw';

const DIRECTION = { LEFT: 'left', RIGHT: 'right', CENTER: 'center' } as const;

/**
 * The value found here serves twice: as a class on the section and as the drawing to make.
 */
const ICON = {
  REFRESH: 'orvane-icon-loopWhite',
  RETURN: 'iconReturn',
  CALENDAR: 'orvane-icon-listWhite',
  MODIFY: 'orvane-icon-modifyWhite',
  DELETE: 'orvane-icon-trashWhite',
  KEY: 'iconKey',
  METER: 'iconMeter',
  PLUS: 'iconPlus',
  WRAP: 'iconWrap',
  UNWRAP: 'iconUnwrap',
  COMMENT: 'iconComment',
  LOCATION: 'ov-icon-contact-location',
  WORK: 'iconWork',
  HISTORY: 'iconHistory',
  MENU: 'iconMenu',
} as const;

type Direction = (typeof DIRECTION)[keyof typeof DIRECTION];

/** What a touch does: announces an event of that name behind its prefix, or calls the function. */
export type Signal = string | (() => unknown) | null;

type Prefix = '_iconClick_' | '_labelClick_';

/**
 * Any name behind one of the prefixes is allowed, and its listeners receive no argument.
 */
type HeadBarEvents = { [name in `${Prefix}${string}`]: [] };

/**
 * The title bar of a screen, filled by it in code.
 *
 *     bar.addIcon(ICON.RETURN, DIRECTION.LEFT, true, 'return');     // announces "_iconClick_return"
 *     bar.addLabel(markup`EDL n° <b>${visit.get('label')}</b>`, DIRECTION.CENTER);
 */
export default class HeadBar extends AbstractWidget<HeadBarEvents> {
  static readonly DIRECTION = DIRECTION;
  static readonly ICON = ICON;

  override templateString = template;
  override css = css;
  i_leftContainer!: HTMLElement;
  i_centerContainer!: HTMLElement;
  i_rightContainer!: HTMLElement;

  get border(): boolean {
    return this.domNode.classList.contains('withBorder');
  }

  set border(border: boolean) {
    this.domNode.classList.toggle('withBorder', border);
  }

  /** Puts an icon at the outer end of an area; returns its cell. */
  addIcon(icon: string | null, direction?: Direction, border = false, signal?: Signal): HTMLElement {
    const section = this.#makeSection('iconType', border, '_iconClick_', signal);
    this.#addDrawing(section, icon);
    // The section has no text, so the button is named by what its icon means.
    if (signal) section.setAttribute('aria-label', nameOf(icon ?? undefined));
    const area = this.#area(direction);
    // The outer end is the last place at the right and the first elsewhere. Adding A then B gives
    // A B at the right, but B A at the left.
    if (area === this.i_rightContainer) area.append(section);
    else area.prepend(section);
    return section;
  }

  /** Puts a text at the inner end of an area; returns the node that holds the text. */
  addLabel(label: Content, direction?: Direction, border = false, signal?: Signal): HTMLElement {
    const section = this.#makeSection('labelType', border, '_labelClick_', signal);
    this.#addInside(section, direction);
    return addText(section, label);
  }

  addLabelSeparator(separator: Content, direction?: Direction): HTMLElement {
    const node = this.addLabel(separator, direction);
    // addLabel() returns the text node's element, while the class belongs on the section around
    // it.
    node.parentElement?.classList.add('separatorType');
    return node;
  }

  /** Puts an icon with its text at the inner end of an area; returns the node that holds the text. */
  addIconedLabel(
    icon: string | null,
    label: Content,
    direction?: Direction,
    border = false,
    signal?: Signal,
  ): HTMLElement {
    // Looks like a label but announces like an icon: the signal 'AddButton' arrives as
    // '_iconClick_AddButton'.
    const section = this.#makeSection('labelType', border, '_iconClick_', signal);
    this.#addInside(section, direction);
    const text = addText(section, label);
    // The text must be in place already, as the drawing is inserted relative to it: after it at
    // the right, before it elsewhere, so that the icon is on the outer side.
    this.#addDrawing(section, icon, direction === DIRECTION.RIGHT ? null : text);
    return text;
  }

  /**
   * Takes what any of the adding methods returned, since closest() begins with the node itself and
   * then climbs. A missing node is ignored.
   */
  showElement(node: Element | null | undefined): void {
    node?.closest('.barSection')?.classList.remove('ov-hidden');
  }

  hideElement(node: Element | null | undefined): void {
    node?.closest('.barSection')?.classList.add('ov-hidden');
  }

  /** A section that reacts is a real button. */
  #makeSection(type: string, border: boolean, prefix: Prefix, signal: Signal | undefined): HTMLElement {
    // An empty string counts as no signal, just like null, and gives a plain div.
    const section = document.createElement(signal ? 'button' : 'div');
    section.classList.add('barSection', type);
    section.classList.toggle('withBorder', border);
    if (!signal) return section;
    // Inside a form, a button without this type would submit it.
    section.setAttribute('type', 'button');
    this.connect(section, 'click', () => {
      showPressed(section);
      if (typeof signal === 'function') signal();
      else this.emit(`${prefix}${signal}`);
    });
    return section;
  }

  /**
   * The default covers undefined, so callers can pass their optional direction straight on.
   */
  #area(direction: Direction = DIRECTION.LEFT): HTMLElement {
    if (direction === DIRECTION.CENTER) return this.i_centerContainer;
    return direction === DIRECTION.RIGHT ? this.i_rightContainer : this.i_leftContainer;
  }

  #addInside(section: HTMLElement, direction: Direction | undefined): void {
    const area = this.#area(direction);
    // The mirror of addIcon(). Labels at the right are prepended, so A then B reads B A there and
    // A B in the other areas.
    if (area === this.i_rightContainer) area.prepend(section);
    else area.append(section);
  }

  #addDrawing(section: HTMLElement, icon: string | null, before: Node | null = null): void {
    const value = valueIn(ICON, icon);
    const drawing = document.createElement('span');
    drawing.className = 'ov-icon';
    // Without the check, an icon that has no value would add a class called 'undefined'.
    if (value) section.classList.add(value);
    draw(drawing, value);
    // With null as its second argument, insertBefore() appends.
    section.insertBefore(drawing, before);
  }
}

function addText(section: HTMLElement, label: Content): HTMLElement {
  const text = document.createElement('span');
  text.className = 'barText';
  setContent(text, label);
  section.append(text);
  return text;
}
