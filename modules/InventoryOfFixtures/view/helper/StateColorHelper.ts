import AbstractHelper, { type HelperFunction } from 'orvane/mvc/AbstractHelper';
import { toneOf, type Tone } from 'invOfFix/tools/generalState';

declare module 'orvane/mvc/AbstractHelper' {
  interface ViewHelpers {
    'state-color': HelperFunction<StateColorHelper>;
  }
}

const COLOR = {
  UNUSED: '#a0d04b',
  GOOD: '#96BB47',
  NORMAL: '#e7d576',
  WEAR: '#8b6c65',
  BAD: '#807377',
} as const;

const SPECIAL = { PREVIOUS_STATE: '#2389CE' } as const;

const COLORS: Readonly<Record<Tone, string>> = {
  unused: COLOR.UNUSED,
  good: COLOR.GOOD,
  normal: COLOR.NORMAL,
  wear: COLOR.WEAR,
  bad: COLOR.BAD,
  previous: SPECIAL.PREVIOUS_STATE,
};

/** The colour of a general state's order, as a text. What bears words on a screen is painted by `paintState`. */
export default class StateColorHelper extends AbstractHelper {
  static readonly COLOR = COLOR;
  static readonly SPECIAL = SPECIAL;

  override process(order: number | null | undefined): string | undefined {
    const tone = toneOf(order);
    return tone && COLORS[tone];
  }
}
