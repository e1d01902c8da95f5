/*
 * Fills a card for each house with its description, its tenant, its measures and its counts, and
 * turns the three buttons into events that carry the house. Title, place and comment are set
 * directly, while the tenant's facts and the measures wait for view helpers. The base class owns
 * the linker and calls fill for each card it draws.
 */
import { setContent } from 'platform/toolkit/markup';
import type { Item } from 'observer/Linker';
import type List from 'observer/List';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import { coded, facts } from '../survey';
import AbstractSurveyList, { type SurveyCard } from './AbstractSurveyList';

interface VisitEstateHouseDetailsEvents {
  'visit-house-start': [house: VisitEstate];
  'apply-model': [house: VisitEstate];
  'copy-inventory': [house: VisitEstate];
}

type Card = Item<SurveyCard, VisitEstateHouseDetailsEvents>;

/** The houses of a census, with who lives there. */
export default class VisitEstateHouseDetails extends AbstractSurveyList<
  VisitEstate,
  VisitEstateHouseDetailsEvents
> {
  setVisitEstateHouses(houses: List<VisitEstate> | readonly VisitEstate[], displayKind?: string): void {
    this.show(houses, displayKind);
  }

  protected override fill(house: VisitEstate, card: Card): void {
    card.connect(card.m_start, 'clickButton', 'visit-house-start', house);
    card.connect(card.m_model, 'clickButton', 'apply-model', house);
    card.connect(card.m_copy, 'clickButton', 'copy-inventory', house);
    // Set on each fill, so a card drawn again after its house was finished loses the button.
    card.m_model.visible = !house.get('finished');
    card.m_copy.visible = true;
    const estate = house.get('estate');
    const type = estate?.houseDetail?.get('houseType');
    this.describe(card, {
      title: `Module ${estate?.get('libelle') ?? ''}`,
      place: coded(type?.get('code'), type?.get('label')),
      comment: estate?.get('commentaire') ?? null,
      finished: house.get('finished'),
    });
    this.#showTenant(house, card);
    // Both helpers must be there before measure is called, which then waits for the date helper
    // itself. The same area helper gives the two figures, in the order measure expects: floor area
    // first, then living area.
    void this.helper(['visit/estate/house-area', 'countHouseElements'], (area, count) =>
      this.measure(card, {
        start: estate?.get('commissioningDate') ?? null,
        end: estate?.get('decommissioningDate') ?? null,
        areas: [area(house), area(house, area.LIVING_AREA)],
        numbers: {
          Pièce: count('rooms', house),
          Équipement: count('equipments', house),
          Composant: count('components', house),
          Métré: count('meters', house),
        },
      }),
    );
  }

  #showTenant(house: VisitEstate, card: Card): void {
    const tenant = house.get('estate.lease.composition.tenant');
    // Set both ways, so that a card drawn again follows a tenant who has come or gone.
    card.i_tenant.hidden = !tenant;
    void this.helper('core/phone-number', (phone) => {
      const terms = {
        'Nom :': tenant?.get('nom'),
        'Prénom :': tenant?.get('prenom'),
        'Téléphone fixe :': phone(tenant?.get('telephoneDomicile')),
        'Téléphone mobile :': phone(tenant?.get('telephoneMobile')),
        'Adresse mail :': tenant?.get('email'),
      };
      // Drops the terms with nothing to say: a tenant without an email address gets no line
      // "Adresse mail :", instead of a head with an empty place.
      const known = Object.entries(terms).filter(([, fact]) => fact);
      setContent(card.i_tenantFacts, facts(Object.fromEntries(known)));
    });
  }
}
