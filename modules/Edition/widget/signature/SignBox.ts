import { setContent, type Content } from 'platform/toolkit/markup';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import css from './design/SignBox.css?inline';
import template from './template/SignBox.html?raw';

/** In dots of the picture, which is 900 wide on every device: thick enough to stand on paper. */
const PEN = 4;

interface Point {
  readonly x: number;
  readonly y: number;
}

/**
 * A surface to sign on, by finger, stylus or mouse. Its picture has one size however large it is shown, so a device
 * that is turned in the middle of a signature loses nothing.
 */
export default class SignBox extends AbstractWidget {
  override templateString = template;
  override css = css;
  i_label!: HTMLElement;
  i_canvas!: HTMLCanvasElement;
  #drawing = false;
  /** The finger that draws: another one, or the heel of the hand, makes no line. */
  #pointer: number | undefined;
  #point: Point | undefined;

  protected override init(): void {
    const surface = this.i_canvas;
    this.connect(surface, 'pointerdown', (event) => this.#pressed(event));
    this.connect(surface, 'pointermove', (event) => this.#moved(event));
    for (const end of ['pointerup', 'pointercancel', 'pointerleave'] as const) {
      this.connect(surface, end, ({ pointerId }) => pointerId === this.#pointer && this.stopDrawing());
    }
    // Left to the browser, a stroke that ends in a swing is a fling, and the next touch, on "Valider", only stops that.
    this.connect(surface, 'touchmove', (event) => event.preventDefault());
  }

  set label(label: Content) {
    setContent(this.i_label, label);
    this.i_canvas.ariaLabel = `Signature : ${this.i_label.textContent}`;
  }

  /** A PNG picture, as a data URL. */
  getSignatureData(): string {
    return this.i_canvas.toDataURL('image/png');
  }

  clear(): void {
    this.i_canvas.getContext('2d')?.clearRect(0, 0, this.i_canvas.width, this.i_canvas.height);
    this.stopDrawing();
  }

  startDrawing(): void {
    this.#drawing = true;
  }

  stopDrawing(): void {
    this.#drawing = false;
  }

  isDrawing(): boolean {
    return this.#drawing;
  }

  /** A stylus takes over from the hand that has come to rest before it. */
  #pressed(event: PointerEvent): void {
    if (this.#drawing && event.pointerType !== 'pen') return;
    this.startDrawing();
    this.#pointer = event.pointerId;
    this.#point = this.#pointOf(event);
    // As a field does that is typed in.
    this.i_canvas.dispatchEvent(new Event('input', { bubbles: true }));
  }

  /** A quick hand passes more points than the screen draws frames. */
  #moved(event: PointerEvent): void {
    const pen = this.i_canvas.getContext('2d');
    if (!pen || !this.#point || !this.#drawing || event.pointerId !== this.#pointer) return;
    const passed = 'getCoalescedEvents' in event ? event.getCoalescedEvents() : [];
    Object.assign(pen, { lineWidth: PEN, lineCap: 'round', lineJoin: 'round' });
    pen.beginPath();
    pen.moveTo(this.#point.x, this.#point.y);
    for (const step of passed.length ? passed : [event]) {
      this.#point = this.#pointOf(step);
      pen.lineTo(this.#point.x, this.#point.y);
    }
    pen.stroke();
  }

  #pointOf({ clientX, clientY }: PointerEvent): Point {
    const { left, top, width, height } = this.i_canvas.getBoundingClientRect();
    return {
      x: ((clientX - left) * this.i_canvas.width) / width,
      y: ((clientY - top) * this.i_canvas.height) / height,
    };
  }
}
