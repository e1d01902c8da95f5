/*
 * Describes a meter location, which Meter refers to by idMeterLocation.
 */
import { entity, number, text } from 'orvane/db/entity';

export default class MeterLocation extends entity({ id: number, label: text }) {}
