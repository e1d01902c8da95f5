/*
 * Holds a postal address with its GPS position; an estate node points here through `adresse`.
 */
import { entity, number, text } from 'orvane/db/entity';

export default class Address extends entity({
  id: number,
  rue1: text,
  rue2: text,
  rue3: text,
  codePostal: text,
  ville: text,
  pays: text,
  latitudeGps: number,
  longitudeGps: number,
  reference: text,
}) {}
