import { entity, idOf, link, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';
import type MeasurementUnit from 'core/entity/MeasurementUnit';
import type BuildingTrade from 'estate/model/entity/BuildingTrade';
import type Component from 'estate/model/entity/Component';

/** A kind of work, under a building trade. */
export default class Article extends entity(
  {
    id: number,
    code: text,
    label: text,
    shortLabel: text,
    idBuildingTrade: idOf('buildingTrade'),
    idSociete: number,
    idMeasurementUnit: idOf('measurementUnit'),
    measurementUnit: link<MeasurementUnit>(),
    buildingTrade: link<BuildingTrade>(),
    /** True, or the number of its lines there, when the company's schedule for condition reports prices it. */
    IFPriceScheduleLinked: link<boolean | number>(),
    /** The components that it applies to. */
    components: link<Component[]>(),
  },
  ObservableEntity,
) {}
