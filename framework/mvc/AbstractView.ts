import type { Events } from 'platform/toolkit/Evented';
import type { DeviceType } from 'orvane/const/Device';
import AbstractViewObject from './AbstractViewObject';

/** The base of every screen: the view manager shows one at a time. */
export default abstract class AbstractView<E extends Events = object> extends AbstractViewObject<E> {
  /** Runs when the view is about to be shown; the screen counts as loaded when its result has settled. */
  init(): unknown {
    return undefined;
  }

  /** The device is held upright: told before the view is shown, and at every change while it is. */
  onPortrait(_device: DeviceType): void {}

  /** The device is held sideways. */
  onLandscape(_device: DeviceType): void {}
}
