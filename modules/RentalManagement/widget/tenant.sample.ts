/*
 * Sets up the tenant card and the agreement summary in three states for the sample stage. No visit
 * is assigned: the tenant cards get their values straight through the setters, and `card` answers
 * their events in place of an owner. The agreement state builds real entities instead, since
 * AgreementSummary reads its values from them.
 */
import type { Sample, Stage } from 'orvane/sample';
import type { Settings } from 'platform/toolkit/Widget';
import Identity from 'core/entity/Identity';
import Agreement from 'rental/model/entity/Agreement';
import Composition from 'rental/model/entity/Composition';
import Lease from 'rental/model/entity/Lease';
import TenantDetail from './detail/TenantDetail';
import AgreementSummary from './summary/AgreementSummary';

function card(stage: Stage, settings: Settings<TenantDetail>): TenantDetail {
  // Spread before the settings, so a state can replace any of these values with its own.
  const tenant = { firstName: 'Sophie', lastName: 'Pineau', ingoingDate: '2020-03-02' };
  const card = stage.add(TenantDetail.create({ ...tenant, ...settings }));
  card.on('address-clicked', (...lines) => stage.log(lines.join(', ')));
  // Goes one way only: a second tap leaves the address validated.
  card.on('new-tenant-address-validation', () => (card.newTenantAddressValidated = true));
  return card;
}

export default {
  title: 'Locataire et contrat',
  states: {
    'À sa sortie': (stage) =>
      card(stage, {
        tenantRepresentativeFirstName: 'Maëlle',
        tenantRepresentativeLastName: 'Kerjean',
        addressNumber: '9',
        address1: 'rue de la Gare',
        address2: 'Bâtiment C',
        zipCode: '44210',
        city: 'Pornic',
        newTenantAddressValidationBoxVisible: true,
        leavingReason: 'Logement trop petit',
      }).m_tenantContactDetail.apply({
        mobilePhone: '0639980708',
        email: 'sophie.pineau@courriel.example',
        emailValidationBoxVisible: true,
      }),
    'À son entrée, à une enquête de mutation': (stage) => {
      card(stage, { insuranceCertificateActive: true, insuranceCertificate: false });
      card(stage, { favorableTransferActive: true, favorableTransfer: true });
    },
    Contrat: (stage) => {
      // One person has both phone numbers and no e-mail, the other only an e-mail, so the cards
      // show the dash between numbers as well as the hidden phone and mail areas.
      const cosigners = [
        { prenom: 'Marc', nom: 'Pineau', telephoneDomicile: '0261910102', telephoneMobile: '0639980304' },
        { prenom: 'Léa', nom: 'Pineau', email: 'lea.pineau@courriel.example' },
      ].map((person) => new Composition().set('tenant', new Identity().fromArray(person)));
      const agreement = new Agreement().fromArray({ solde: 125.5, cosigners });
      stage.add(AgreementSummary.create({ agreement: [agreement, new Lease().set('depositAmount', 850)] }));
    },
  },
} satisfies Sample;
