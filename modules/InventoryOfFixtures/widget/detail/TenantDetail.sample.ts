/*
 * Shows the card of a leaving tenant in two situations. In the first the record has an agreement,
 * whose main signatory gives the name and the entry date, along with a new address, contact
 * details and a reason for leaving. In the second it holds nothing but a first and a last name,
 * which then have to do for the title.
 */
import Identity from 'core/entity/Identity';
import LeavingReason from 'invOfFix/model/entity/LeavingReason';
import type { Sample } from 'orvane/sample';
import Agreement from 'rental/model/entity/Agreement';
import Composition from 'rental/model/entity/Composition';
import VisitIF from 'visit/invOfFix/entity/VisitIF';
import TenantDetail from './TenantDetail';

export default {
  title: 'Locataire sortant',
  states: {
    'Avec un contrat': (stage) => {
      const tenant = new Identity().fromArray({ prenom: 'Sophie', nom: 'Pineau' });
      // The card looks for the entry date on the main signatory of the agreement, not on the
      // tenant or the record.
      const mainSignatory = new Composition().fromArray({ ingoingDate: '2020-03-02', tenant });
      const visitIF = new VisitIF().fromArray({
        agreement: new Agreement().set('mainSignatory', mainSignatory),
        newTenantAddress1: '9 rue de la Gare',
        newTenantAddress2: 'Bâtiment C',
        newTenantZipCode: '44210',
        newTenantCity: 'Pornic',
        newTenantEmail: 'sophie.pineau@courriel.example',
        newTenantPhone: '0261910102',
        leavingReason: new LeavingReason().set('label', 'Logement trop petit'),
      });
      const card = TenantDetail.create({ civility: TenantDetail.CIVILITY.MADAM, visitIF });
      stage.add(card).on('tenant-modify', () => stage.log('tenant-modify'));
    },
    'Sans contrat': (stage) =>
      stage.add(
        TenantDetail.create({
          visitIF: new VisitIF().fromArray({ firstName: 'Marc', lastName: 'Nguyen' }),
        }),
      ),
  },
} satisfies Sample;
