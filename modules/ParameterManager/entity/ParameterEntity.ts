import { entity, number, text } from 'orvane/db/entity';

/** How a company wants its inspectors to work; "1" switches a rule on. */
export default class ParameterEntity extends entity({
  key: text,
  value: text,
  /** Nothing for a parameter of no company. */
  idCompany: number,
}) {}
