import { Connected } from './Connected';
import type { Events } from './Evented';
import { cloneTemplate } from './markup';

/** A class of widgets. Widgets are made by `create`, which builds their page nodes once the object is complete. */
export interface WidgetClass<W extends Widget = Widget> {
  readonly prototype: W;
}

/** The settings of a widget: any of its attributes. */
export type Settings<W> = Partial<Omit<W, 'eventTypes'>>;

/**
 * A piece of the page with its own template:
 *
 *     class Card extends Widget<CardEvents> {
 *       override templateString = template;         // <article><h2 data-ov-attach="i_title"></h2>…
 *       override widgets = { Button };              // …<div data-ov-type="Button" data-ov-attach="m_open"></div>
 *       i_title!: HTMLElement;
 *       m_open!: Button;
 *       set title(text: string) { this.i_title.textContent = text; }
 *     }
 *     const card = Card.create({ title: 'Entrée' });
 *
 * Attributes are accessors. In a template, `data-ov-settings` gives them as JSON, and classes, `id` and `aria-…`
 * written on the declaring element pass to the widget's root; content written inside it goes to `containerNode`.
 */
export default class Widget<E extends Events = object> extends Connected<E> {
  /** The text of the template: one root element. */
  templateString = '';
  /** The classes of the widgets that the template declares, by the name that it uses. */
  widgets: Record<string, WidgetClass> = {};
  domNode!: HTMLElement;
  /** Where content declared inside the widget goes: the root, unless the template attaches another node. */
  containerNode!: HTMLElement;
  readonly #children = new Set<Widget>();
  #parent: Widget | undefined;
  #destroyed = false;

  protected constructor() {
    super();
  }

  static create<W extends Widget>(this: WidgetClass<W>, settings: Settings<W> = {}): W {
    return make(this, settings as Record<string, unknown>);
  }

  get destroyed(): boolean {
    return this.#destroyed;
  }

  get parent(): Widget | undefined {
    return this.#parent;
  }

  /** The widgets that live in this one, in the order in which they came. */
  getChildren(): Widget[] {
    return [...this.#children];
  }

  /** Makes a widget live and die with this one; its place in the page is the caller's matter. */
  adopt<W extends Widget>(child: W): W {
    child.#parent?.disown(child);
    child.#parent = this;
    this.#children.add(child);
    // Brought by work that went on after the end.
    if (this.#destroyed) child.destroy();
    return child;
  }

  /** Lets a child go without destroying it. */
  disown(child: Widget): void {
    if (this.#children.delete(child)) child.#parent = undefined;
  }

  /** Adopts a widget and puts it at the end of a node, or before another one. */
  place<W extends Widget>(child: W, node: Element = this.containerNode, before: Node | null = null): W {
    this.adopt(child);
    node.insertBefore(child.domNode, before);
    return child;
  }

  /** Sets attributes by name, as templates and option records give them. */
  apply(settings: Readonly<Record<string, unknown>>): this {
    for (const [name, value] of Object.entries(settings)) {
      if (!(name in this)) throw new TypeError(`${this.constructor.name} has no attribute "${name}"`);
      Reflect.set(this, name, value);
    }
    return this;
  }

  /** Ends the widget with all its descendants: connections are released and the nodes leave the page. */
  destroy(): void {
    if (this.#destroyed) return;
    this.#destroyed = true;
    try {
      this.uninitialize();
    } catch (error) {
      reportError(error); // the rest has to end all the same
    }
    for (const child of [...this.#children].reverse()) child.destroy();
    this.end();
    this.#parent?.disown(this);
    this.domNode.remove();
  }

  /** Gives the widget its defaults, once its nodes stand and before any setting is applied. */
  protected _initDefault(): void {}

  /** Runs once, when nodes, defaults and settings are there. */
  protected postCreate(_settings: Readonly<Record<string, unknown>>): void {}

  /** Runs when the widget is destroyed, while its nodes and children still stand. */
  uninitialize(): void {}

  /** Builds the nodes and applies the settings; only `create` calls it. */
  build(settings: Readonly<Record<string, unknown>>, declaration?: Element): void {
    const root = cloneTemplate(this.templateString).firstElementChild;
    if (!(root instanceof HTMLElement)) throw new TypeError(`${this.constructor.name} has no template`);
    this.domNode = root;
    this.containerNode = root;
    owners.set(root, this);
    const declared = fillNodes(root, 'data-ov-attach', this.widgets, (name, value) =>
      Reflect.set(this, name, value),
    );
    for (const widget of declared) this.adopt(widget);
    if (declaration) this.#takeOver(declaration);
    this._initDefault();
    this.apply(settings);
    this.postCreate(settings);
  }

  /** Content, classes and identifying attributes of the declaring element pass to the widget. */
  #takeOver(declaration: Element): void {
    if (declaration.childNodes.length > 0) this.containerNode.replaceChildren(...declaration.childNodes);
    this.domNode.classList.add(...declaration.classList);
    for (const { name, value } of declaration.attributes) {
      if (name === 'class' || ['data-ov-type', 'data-ov-settings', 'data-ov-attach'].includes(name)) continue;
      this.domNode.setAttribute(name, value);
    }
  }
}

const owners = new WeakMap<Element, Widget>();

/** The widget whose root a node is. */
export function widgetOf(node: Element): Widget | undefined {
  return owners.get(node);
}

/**
 * Replaces the widgets declared below a node and hands out its named nodes: `attach` receives each name that the
 * attribute gives, with the node or the widget that stands there. Returns the widgets made, in document order.
 */
export function fillNodes(
  root: Element,
  attribute: 'data-ov-attach' | 'data-ov-node',
  widgets: Readonly<Record<string, WidgetClass>>,
  attach: (name: string, value: Element | Widget) => void,
): Widget[] {
  const made: Widget[] = [];
  // The innermost come first, so that a widget finds those declared inside it ready.
  for (const node of [root, ...root.querySelectorAll(`[${attribute}], [data-ov-type]`)].reverse()) {
    const names = node.getAttribute(attribute)?.split(/[\s,]+/) ?? [];
    const value = node !== root && node.hasAttribute('data-ov-type') ? declaredWidget(node, widgets) : node;
    if (value instanceof Widget) made.push(value);
    for (const name of names) attach(name, value);
  }
  return made.reverse();
}

function declaredWidget(node: Element, widgets: Readonly<Record<string, WidgetClass>>): Widget {
  const name = node.getAttribute('data-ov-type') ?? '';
  const type = widgets[name];
  if (!type) throw new TypeError(`A template declares the widget "${name}", but its class does not list it`);
  const settings = JSON.parse(node.getAttribute('data-ov-settings') ?? '{}') as Record<string, unknown>;
  const widget = make(type, settings, node);
  node.replaceWith(widget.domNode);
  return widget;
}

function make<W extends Widget>(
  type: WidgetClass<W>,
  settings: Readonly<Record<string, unknown>>,
  declaration?: Element,
): W {
  const widget = new (type as unknown as new () => W)();
  widget.build(settings, declaration);
  return widget;
}
