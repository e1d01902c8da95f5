/*
 * Registers the three rental tables and adds them to the typed services. Composition brings a
 * store class that holds its table name and columns, while the other two state theirs here.
 */
import { table, tableServices, type Tables } from 'orvane/db/table';
import type { ServiceList } from 'orvane/manager/config/ServiceConfig';
import Agreement from 'rental/model/entity/Agreement';
import Composition from 'rental/model/entity/Composition';
import Lease from 'rental/model/entity/Lease';
import CompositionStore from 'rental/model/store/CompositionStore';

const tables = {
  composition: table(Composition, CompositionStore),
  agreement: table(Agreement, 'QN_CONTRATS', { number: 'NUMERO' }),
  lease: table(Lease, 'QN_BAUX', {
    startDate: 'DATE_DEBUT',
    endDate: 'DATE_FIN',
    signDate: 'DATE_SIGNATURE',
    depositAmount: 'MONTANT_DEPOT',
    rentAmount: 'MONTANT_LOYER',
    chargeAmount: 'MONTANT_CHARGE',
    idHousing: 'ID_LOGEMENT',
    idAgreement: 'ID_CONTRAT',
    houseCategory: 'CATEGORIE_LOGEMENT',
    houseType: 'TYPE_LOGEMENT',
  }),
};

declare module 'orvane/manager/ServiceManager' {
  // Empty on purpose: the names and types come from `tables`, so an entry added there is
  // registered and typed together.
  interface Services extends Tables<typeof tables> {}
}

export default tableServices(tables) satisfies ServiceList;
