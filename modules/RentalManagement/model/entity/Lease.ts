import { entity, idOf, link, number, text } from 'orvane/db/entity';
import type Estate from 'estate/model/entity/Estate';
import type Composition from './Composition';

/** The lease of one housing under one agreement. */
export default class Lease extends entity({
  id: number,
  startDate: text,
  /** Empty or "0000-00-00" while it runs. */
  endDate: text,
  signDate: text,
  depositAmount: number,
  rentAmount: number,
  chargeAmount: number,
  idHousing: idOf('estate'),
  idAgreement: number,
  houseCategory: text,
  houseType: text,
  statut: text,
  /** 1 for the first tenant of the housing. */
  tenantRank: number,
  composition: link<Composition>(),
  estate: link<Estate>(),
}) {}
