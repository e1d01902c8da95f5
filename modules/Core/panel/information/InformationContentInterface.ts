import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type { Events } from 'platform/toolkit/Evented';

/** The base of what an information panel shows. */
export default abstract class InformationContentInterface<
  E extends Events = object,
> extends AbstractWidget<E> {}
