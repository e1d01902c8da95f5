import { onDeviceReady } from 'platform/phone/device';
import { getRotationPlugin } from 'platform/plugin/rotation';
import type Config from 'orvane/Config';
import Device from 'orvane/const/Device';
import Orientation from 'orvane/const/Orientation';
import OS from 'orvane/const/OS';

const constants = { Device, OS, Orientation } as const;

/** Locks or frees the screen's rotation, as the configuration says for the device. */
export type OrientationFunction = (environment: Config, tables: typeof constants) => void;

export default class SystemManager {
  readonly #config: Config;
  readonly #environment: Config;

  constructor(config: Config, environment: Config) {
    this.#config = config;
    this.#environment = environment;
  }

  /** The rotation plugin is there from the start, or once the phone's shell is ready. */
  start(): void {
    const orient = this.#config.get<OrientationFunction>('orientation-function');
    if (typeof orient !== 'function') return;
    const call = () => orient(this.#environment, constants);
    if (getRotationPlugin()) call();
    else onDeviceReady(call);
  }
}
