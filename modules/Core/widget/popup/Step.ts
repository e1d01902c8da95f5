import type { FilterValues } from '../list/FilterList';
import ControlDefinition from './ControlDefinition';
import PictogramDefinition from './PictogramDefinition';
import StepJump from './StepJump';

/**
 * What the functions of a step receive and give. `previous` is the result of the step before, and `extra` what the
 * caller gave to `start` or `show` after the owner. Written as methods, so that each step may name its own types.
 */
export interface StepFunctions<T> {
  /** The candidates, asked for again whenever a filter changes. */
  list(filters: FilterValues, previous: never, ...extra: never[]): readonly T[] | Promise<readonly T[]>;
  display(candidate: T, ...extra: never[]): PictogramDefinition;
  control(filters: FilterValues, previous: never, ...extra: never[]): ControlDefinition | null | undefined;
  /** What the choice of a candidate comes to; a `StepJump` passes over steps. */
  result(filters: FilterValues, candidate: T): unknown;
}

type Optional<T, K extends keyof StepFunctions<T>> = StepFunctions<T>[K] | null;

/**
 * One stage of a choice made step by step, such as the room of a component:
 *
 *     new Step<Room>(
 *       ({ keywords }) => rooms.search(keywords),
 *       (room) => new PictogramDefinition(room.get('label')),
 *     )
 *
 * Without a result function, the candidate itself is the result.
 */
export default class Step<T = unknown> {
  static readonly PictogramDefinition = PictogramDefinition;
  static readonly ControlDefinition = ControlDefinition;
  static readonly StepJump = StepJump;

  listFunction: Optional<T, 'list'>;
  displayFunction: Optional<T, 'display'>;
  controlFunction: Optional<T, 'control'>;
  resultFunction: Optional<T, 'result'>;
  /** The object on which the list, control and result functions run. */
  thisObject: unknown;

  constructor(
    list: Optional<T, 'list'> = null,
    display: Optional<T, 'display'> = null,
    control: Optional<T, 'control'> = null,
    result: Optional<T, 'result'> = null,
    thisObject: unknown = null,
  ) {
    this.listFunction = list;
    this.displayFunction = display;
    this.controlFunction = control;
    this.resultFunction = result;
    this.thisObject = thisObject;
  }

  setListFunction(list: Optional<T, 'list'>): this {
    this.listFunction = list;
    return this;
  }

  setDisplayFunction(display: Optional<T, 'display'>): this {
    this.displayFunction = display;
    return this;
  }

  setControlFunction(control: Optional<T, 'control'>): this {
    this.controlFunction = control;
    return this;
  }

  setResultFunction(result: Optional<T, 'result'>): this {
    this.resultFunction = result;
    return this;
  }

  setThisObject(thisObject: unknown): this {
    this.thisObject = thisObject;
    return this;
  }
}
