import { subscribe } from 'platform/toolkit/hub';
import { removeAll, type Handle } from 'platform/toolkit/Handle';
import { startSpinner, stopSpinner } from 'platform/toolkit/spinner';
import type { WidgetClass } from 'platform/toolkit/Widget';
import Orientation from 'orvane/const/Orientation';
import AbstractHelper, { type HelperName } from 'orvane/mvc/AbstractHelper';
import AbstractView from 'orvane/mvc/AbstractView';
import { OvertakenError } from 'orvane/base/OvertakenError';
import { loadModule } from 'orvane/modules';
import deafen from './deafen';
import type ResponsiveManager from './ResponsiveManager';
import type { ResponsiveProperties } from './ResponsiveManager';
import type ViewConfig from './config/ViewConfig';

type HelperProcess = (...values: never[]) => unknown;

export interface HelperRequest {
  readonly helper: HelperName | readonly HelperName[];
  /** Called with one function per name, in their order. */
  readonly callback: (...helpers: HelperProcess[]) => void;
  readonly failed?: (error: unknown) => void;
}

declare module 'platform/toolkit/hub' {
  interface Topics {
    /** Answered inside the call when the helpers are loaded. */
    'view-manager/request-helper': [request: HelperRequest];
    /** An object on the page needs the style sheet of that text. */
    'view-manager/register-css': [sheet: string];
  }
}

export type ViewLoader<V extends AbstractView = AbstractView> = () => Promise<{ default: WidgetClass<V> }>;

/** Milliseconds that the progress layer is given to appear before the work behind it starts. */
const PROGRESS_DELAY = 250;

/** Owns the page area in which screens are shown, the style sheets in use, the view helpers and the progress layer. */
export default class ViewManager {
  readonly #config: ViewConfig;
  readonly #attachPoint: Element;
  readonly #responsiveManager: ResponsiveManager;
  readonly #helpers = new Map<HelperName, HelperProcess>();
  /**
   * They stay from their first use. With every sheet that comes or goes, the browser works out anew how each letter on
   * the page looks, which a slow tablet would feel at every change of screen.
   */
  readonly #sheets = new Map<string, CSSStyleSheet>();
  /** A dialog, since only another one covers an open popup. */
  readonly #layer = document.createElement('dialog');
  readonly #message = document.createElement('div');
  #view: AbstractView | undefined;
  #orientation: Handle | undefined;
  readonly #retired: Handle[] = [];
  #lastLoad = 0;

  constructor(config: ViewConfig, attachPoint: Element, responsiveManager: ResponsiveManager) {
    this.#config = config;
    this.#attachPoint = attachPoint;
    this.#responsiveManager = responsiveManager;
    this.#layer.className = 'progress-indicator-layer';
    this.#layer.setAttribute('closedby', 'none');
    this.#layer.addEventListener('cancel', (event) => event.preventDefault());
    this.#message.className = 'progress-indicator-text';
    this.#message.setAttribute('role', 'status');
    this.#layer.append(this.#message);
    document.body.append(this.#layer);
    subscribe('view-manager/request-helper', (request) => this.#serveHelpers(request));
    subscribe('view-manager/register-css', (sheet) => this.#registerCss(sheet));
  }

  /** Puts a new view in the place of the one shown; resolves once its `init` has settled. */
  async load<V extends AbstractView>(loadView: ViewLoader<V>): Promise<V> {
    const load = ++this.#lastLoad;
    const { default: type } = await loadView();
    if (load !== this.#lastLoad) throw new OvertakenError('Another view was asked for meanwhile');
    const view = createView(type);
    let started: unknown;
    try {
      started = view.init();
    } catch (error) {
      view.destroy();
      throw error;
    }
    this.#attach(view);
    await started;
    return view;
  }

  getView(): AbstractView | undefined {
    return this.#view;
  }

  /** The view has no controller any more, and nobody would save what is done there: it is only looked at until the next. */
  retireView(): void {
    if (this.#view && this.#retired.length === 0) this.#retired.push(...deafen(this.#view.domNode));
  }

  /** Covers the page. A later call replaces the message; one `hideProgressIndicator` ends them all. */
  showProgressIndicator(message = ''): Promise<void> {
    // Counted from now: covering a full screen takes a slow tablet a good part of it.
    const shown = new Promise<void>((resolve) => setTimeout(resolve, PROGRESS_DELAY));
    startSpinner(this.#layer);
    this.#message.textContent = message;
    this.#layer.classList.add('activated');
    if (!this.#layer.open) this.#layer.showModal();
    return shown;
  }

  hideProgressIndicator(): void {
    this.#layer.classList.remove('activated');
    this.#layer.close();
    stopSpinner();
    this.#moveFocus();
  }

  /** Ends the view and forgets helpers and style sheets. */
  unload(): void {
    this.#lastLoad++;
    this.#orientation?.remove();
    this.#view?.destroy();
    this.#view = undefined;
    removeAll(this.#retired);
    this.#attachPoint.replaceChildren();
    this.#helpers.clear();
    const own = new Set(this.#sheets.values());
    document.adoptedStyleSheets = document.adoptedStyleSheets.filter((sheet) => !own.has(sheet));
    this.#sheets.clear();
  }

  getBody(): HTMLElement {
    return document.body;
  }

  /** The new view hears how the device is held before it is seen, so that it never rearranges itself in sight. */
  #attach(view: AbstractView): void {
    this.#orientation?.remove();
    this.#orientation = subscribe('responsive-manager/properties', (properties) => adapt(view, properties));
    this.#responsiveManager.fireOrientation();
    this.#view?.destroy();
    this.#view = view;
    removeAll(this.#retired);
    this.#attachPoint.replaceChildren(view.domNode);
    this.#moveFocus();
  }

  /** Keyboards and screen readers go on in the new screen, unless it has put them somewhere itself. */
  #moveFocus(): void {
    const node = this.#view?.domNode;
    const isFree = [document.body, this.#layer].includes(document.activeElement as HTMLElement);
    if (!node || !isFree || this.#layer.open) return;
    node.tabIndex = -1;
    node.focus({ preventScroll: true });
  }

  #registerCss(text: string): void {
    if (this.#sheets.has(text)) return;
    const sheet = new CSSStyleSheet();
    sheet.replaceSync(text);
    document.adoptedStyleSheets.push(sheet);
    this.#sheets.set(text, sheet);
  }

  #serveHelpers(request: HelperRequest): void {
    const names = [request.helper].flat();
    const loaded = names.map((name) => this.#helpers.get(name));
    if (loaded.every((process) => process !== undefined)) request.callback(...loaded);
    else void this.#fetchHelpers(names, request);
  }

  async #fetchHelpers(names: readonly HelperName[], { callback, failed }: HelperRequest): Promise<void> {
    try {
      const helpers = await Promise.all(names.map((name) => this.#loadHelper(name)));
      callback(...helpers);
    } catch (error) {
      console.error('A view helper could not be loaded', error);
      failed?.(error);
    }
  }

  async #loadHelper(name: HelperName): Promise<HelperProcess> {
    const path = this.#config.getHelper(name);
    const type = await loadModule(path);
    const known = this.#helpers.get(name);
    if (known) return known;
    const instance = new (type as new () => AbstractHelper)();
    if (!(instance instanceof AbstractHelper)) {
      throw new TypeError(`${path} is not an instance of orvane/mvc/AbstractHelper.`);
    }
    const process = Object.assign(instance.process.bind(instance), instance.constants());
    this.#helpers.set(name, process);
    return process;
  }
}

function createView<V extends AbstractView>(type: WidgetClass<V>): V {
  if (!(type.prototype instanceof AbstractView)) {
    throw new TypeError(`${(type as { name?: string }).name} is not an instance of orvane/mvc/AbstractView.`);
  }
  return (type as unknown as { create(): V }).create();
}

function adapt(view: AbstractView, { orientation, mobileType }: ResponsiveProperties): void {
  const upright = orientation === Orientation.PORTRAIT;
  const { classList } = view.domNode;
  classList.toggle('ORVANE-Portrait', upright);
  classList.toggle('ORVANE-Landscape', !upright);
  classList.toggle('smartphone', mobileType === 'smartphone');
  classList.toggle('tablet', mobileType === 'tablet');
  if (upright) view.onPortrait(mobileType);
  else view.onLandscape(mobileType);
}
