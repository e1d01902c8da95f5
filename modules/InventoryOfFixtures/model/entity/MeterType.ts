/*
 * Describes a meter type with its unit, its nature and its prices. InventoryOfFixtureService
 * attaches the nature, which it looks up by idMeterTypeNature.
 */
import { entity, link, number, text } from 'orvane/db/entity';
import type List from 'observer/List';
import type MeterPricing from './MeterPricing';
import type MeterTypeNature from './MeterTypeNature';

export default class MeterType extends entity({
  id: number,
  code: text,
  label: text,
  unit: text,
  idMeterTypeNature: number,
  meterTypeNature: link<MeterTypeNature>(),
  meterPricing: link<List<MeterPricing>>(),
}) {}
