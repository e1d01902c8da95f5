import { entity, idOf, link, number, text } from 'orvane/db/entity';
import type Fichier from 'core/entity/Fichier';
import type MeasurementUnit from 'core/entity/MeasurementUnit';
import type BuildingTrade from './BuildingTrade';
import type ComponentCategory from './ComponentCategory';

/** What a company's catalogue offers to inspect in a room: a door, a tap, a floor covering. */
export default class Component extends entity({
  id: number,
  code: text,
  label: text,
  /** Printed in the place of the label, when there is one. */
  tenantLabel: text,
  idMeasurementUnit: idOf('measurementUnit'),
  idBuildingTrade: idOf('buildingTrade'),
  idSociete: number,
  reference: text,
  estateType: text,
  internalWorkType: text,
  active: number,
  idComponentCategory: idOf('componentCategory'),
  /** 1 for a component that condition reports use. */
  ifType: number,
  /** 0 for a component that a room has only once. */
  separable: number,
  pictogram: link<Fichier>(),
  componentCategory: link<ComponentCategory>(),
  measurementUnit: link<MeasurementUnit>(),
  buildingTrade: link<BuildingTrade>(),
}) {}
