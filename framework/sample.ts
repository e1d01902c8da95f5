import type Widget from 'platform/toolkit/Widget';

/** The place where a sample shows its widget. */
export interface Stage {
  readonly node: HTMLElement;
  add<W extends Widget>(widget: W): W;
  /** Writes below the sample what the widget announced. */
  log(text: string): void;
}

/**
 * What a widget shows on the page of samples: a file `Button.sample.ts` beside the widget has one as its default
 * export, with a function for each state worth trying by finger.
 */
export interface Sample {
  readonly title: string;
  readonly states: Readonly<Record<string, (stage: Stage) => unknown>>;
}
