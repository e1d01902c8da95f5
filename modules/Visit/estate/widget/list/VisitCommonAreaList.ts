import ESTATE_TYPE from 'estate/const/ESTATE_TYPE';
import type { Item } from 'observer/Linker';
import type List from 'observer/List';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import { bracketed, streetOf, townOf } from '../survey';
import AbstractSurveyList, { type SurveyCard } from './AbstractSurveyList';

interface VisitCommonAreaListEvents {
  'visit-common-area-start': [commonArea: VisitRoom];
}

/** The common areas of a census: halls, landings, cellars. */
export default class VisitCommonAreaList extends AbstractSurveyList<VisitRoom, VisitCommonAreaListEvents> {
  /** The display kind and the flag for narrow cards follow the list. */
  setVisitCommonArea(
    areas: List<VisitRoom> | readonly VisitRoom[],
    displayKind?: string,
    responsive = false,
  ): void {
    this.setResponsive(responsive);
    this.show(areas, displayKind);
  }

  /** Where the card of a common area begins, for who wants to scroll there. */
  getYPos(area: VisitRoom): number {
    return this.cardOf(area)?.offsetTop ?? 0;
  }

  protected override fill(area: VisitRoom, card: Item<SurveyCard, VisitCommonAreaListEvents>): void {
    card.connect(card.m_start, 'clickButton', 'visit-common-area-start', area);
    this.describe(card, {
      title: bracketed(area.get('room.code'), area.get('room.label')),
      place: getLabelAndCodeOfVisitEstateParent(area.get('visitEstateParent')),
      comment: area.get('comment'),
      finished: area.get('finished'),
    });
    void this.helper('countHouseElements', (count) =>
      this.measure(card, {
        start: area.get('commissioningDate'),
        end: area.get('decommissioningDate'),
        areas: [area.get('floorArea'), area.get('livingArea')],
        numbers: { Composant: count('components', area), Métré: count('meters', area) },
      }),
    );
  }
}

/** From the programme down: "[SA] Les Salines > [SA1] Tranche 1 > …". An address says where it is. */
export function getLabelAndCodeOfVisitEstateParent(node: VisitEstate | null): string {
  const estate = node?.get('estate');
  if (!node || !estate) return '';
  const address = estate.get('address');
  const isAddress = estate.get('type') === ESTATE_TYPE.ADDRESS;
  const own = bracketed(
    estate.get('code'),
    isAddress ? `${streetOf(address)} ${townOf(address)}` : estate.get('libelle'),
  );
  const above = estate.get('type') === ESTATE_TYPE.PROGRAM ? null : node.get('visitEstateParent');
  return above ? `${getLabelAndCodeOfVisitEstateParent(above)} > ${own}` : own;
}
