import type MapService from 'platform/map/MapService';
import type { default as RoadMap, RoadMapOptions } from 'platform/map/RoadMap';
import { OvertakenError } from 'orvane/base/OvertakenError';
import AbstractWidget from 'orvane/mvc/AbstractWidget';

/** The place of one road map; what draws it is loaded when the map is first asked for. */
export default class RoadMapArea extends AbstractWidget {
  override templateString = '<div></div>';
  #drawing: Promise<RoadMap> | undefined;
  #map: RoadMap | undefined;

  get map(): RoadMap | undefined {
    return this.#map;
  }

  /** Draws the map, or moves the one that stands. */
  async open(service: MapService, options: RoadMapOptions): Promise<RoadMap> {
    this.#drawing ??= this.#draw(service, options);
    const map = await this.#drawing;
    map.moveTo(options.center, options.zoom);
    return map;
  }

  override uninitialize(): void {
    this.#map?.destroy();
    super.uninitialize();
  }

  async #draw(service: MapService, options: RoadMapOptions): Promise<RoadMap> {
    try {
      const { css, default: Map } = await service.loadApi();
      if (this.destroyed) throw new OvertakenError('The map is no longer on the page');
      this.css = css;
      this.registerCss();
      this.#map = new Map(this.domNode, service.settings, options);
      return this.#map;
    } catch (error) {
      this.#drawing = undefined;
      throw error;
    }
  }
}
