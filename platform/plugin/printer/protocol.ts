/** What the page hands the printing worker: the XML piece by piece, and then the stylesheet, with which it sets to work. */
export type Delivery = { readonly xml: string } | { readonly stylesheet: string };

/** The PDF as Base64 text, or why there is none. */
export type Answer = { readonly content: string } | Failure;

/** What that worker asks of a darkroom: a picture as Base64 text, to be fitted into a frame. */
export interface Negative {
  readonly content: string;
  readonly frame: Frame;
}

export type Positive = { readonly data: Uint8Array } | Failure;

/** In dots. */
export interface Frame {
  readonly width: number;
  readonly height: number;
}

interface Failure {
  readonly failure: string;
}
