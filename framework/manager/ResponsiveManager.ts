import { listen } from 'platform/toolkit/Connected';
import { publish } from 'platform/toolkit/hub';
import type Config from 'orvane/Config';
import Device, { type DeviceType } from 'orvane/const/Device';
import Orientation, { type OrientationType } from 'orvane/const/Orientation';

export interface ResponsiveProperties {
  readonly orientation: OrientationType;
  readonly mobileType: DeviceType;
  /** The window's inner size in CSS pixels. */
  readonly height: number;
  readonly width: number;
}

declare module 'platform/toolkit/hub' {
  interface Topics {
    /** The window has another size, orientation or device type. */
    'responsive-manager/properties': [properties: ResponsiveProperties];
  }
}

/** A window with both sides below this many CSS pixels is a smartphone's. */
const TABLET_SIZE = 1000;

/** Milliseconds from the first resize event of a burst to the one recomputation that answers it. */
const RESIZE_DELAY = 66;

/**
 * Tells the application how the device is held, and whether it is a smartphone or a tablet. It counts on a keyboard that
 * lies over the page: one that made the page lower would turn an upright tablet into a phone held sideways.
 */
export default class ResponsiveManager {
  readonly #environment: Config;
  #published: ResponsiveProperties | undefined;
  #pending = false;

  constructor(environment: Config) {
    this.#environment = environment;
    this.refreshDeviceConfig();
    listen(window, 'orientationchange' as keyof WindowEventMap, () => this.refreshDeviceConfig());
    listen(window, 'resize', () => this.#resized());
  }

  refreshDeviceConfig(): ResponsiveProperties {
    const { innerWidth: width, innerHeight: height } = window;
    const orientation = width < height ? Orientation.PORTRAIT : Orientation.LANDSCAPE;
    const mobileType = width < TABLET_SIZE && height < TABLET_SIZE ? Device.SMARTPHONE : Device.TABLET;
    this.#environment.set('orientation', orientation).set('device', mobileType);
    return { orientation, mobileType, height, width };
  }

  /** Publishes the properties whether or not they changed: a new view needs them once. */
  fireOrientation(): void {
    this.#publish(this.refreshDeviceConfig());
  }

  #resized(): void {
    if (this.#pending) return;
    this.#pending = true;
    setTimeout(() => {
      this.#pending = false;
      const properties = this.refreshDeviceConfig();
      if (isSame(properties, this.#published)) return;
      readSheetsAnew();
      this.#publish(properties);
    }, RESIZE_DELAY);
  }

  #publish(properties: ResponsiveProperties): void {
    this.#published = properties;
    publish('responsive-manager/properties', properties);
  }
}

/**
 * Where container queries are answered in the same layout, WebKit 2.50 forgets to draw what a media query has changed:
 * a phone that is turned would keep the sizes that it had.
 */
function readSheetsAnew(): void {
  document.adoptedStyleSheets = [...document.adoptedStyleSheets];
}

function isSame(a: ResponsiveProperties, b: ResponsiveProperties | undefined): boolean {
  return (
    a.orientation === b?.orientation &&
    a.mobileType === b.mobileType &&
    a.width === b.width &&
    a.height === b.height
  );
}
