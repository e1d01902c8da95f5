export interface Job {
  readonly xml: string;
  readonly stylesheet: string;
}

/** The PDF as Base64 text, or why there is none. */
export type Answer = { readonly content: string } | { readonly failure: string };
