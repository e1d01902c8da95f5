import type SequencePopup from './SequencePopup';

/** Runs on the step's owner. */
export type ControlCallback = (popup: SequencePopup) => void;

/** The button that a step offers beside its candidates. Without a label there is none. */
export default class ControlDefinition {
  label: string;
  callback: ControlCallback | undefined;

  constructor(label?: string | null, callback?: ControlCallback) {
    this.label = label ?? '';
    this.callback = callback;
  }

  setLabel(label: string | null | undefined): this {
    this.label = label ?? '';
    return this;
  }

  setCallback(callback: ControlCallback): this {
    this.callback = callback;
    return this;
  }
}
