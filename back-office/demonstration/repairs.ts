import type { Fitting } from './fittings.ts';
import type { Inspection } from './inspection.ts';
import { named } from './lookup.ts';
import { cents } from './money.ts';
import type { Place } from './observations.ts';
import type Office from './Office.ts';
import type { Order } from './showcase.ts';
import { tenantShare } from './wear.ts';
import { type Price, repairOf } from './works.ts';

interface Work {
  price: Price;
  quantity: number;
  /** The tenant's, in percent; the landlord's orders have none. */
  share: number | null;
  comment: string | null;
  withdrawal?: boolean | undefined;
  deterioration?: boolean;
}

/** Things that do not wear out by themselves: their repair is charged in full. */
const breakable = ['FEN', 'PTF'];

/**
 * Charges the tenant's share to the tenant who leaves, and often orders the work from the contractor. Gives what
 * the tenant pays.
 */
export function repair(
  office: Office,
  inspection: Inspection,
  fitting: Fitting,
  quantity: number,
  place: Place,
): number {
  const { chance, catalogue, works } = office;
  const article = repairOf(fitting.code);
  if (!article) return 0;
  if (fitting.mark || chance.happens(0.5)) {
    const price = named(works.contractor, article);
    const comment = inspection.departure ? 'À faire avant la prochaine entrée.' : 'Prendre rendez-vous.';
    addWork(office, place, { price, quantity, share: null, comment, withdrawal: chance.happens(0.3) });
  }
  if (!inspection.departure) return 0;
  const deterioration = breakable.includes(fitting.code);
  const { lifetime } = named(catalogue.components, fitting.code);
  return addWork(office, place, {
    price: named(works.tenant, article),
    quantity,
    share: deterioration
      ? 100
      : tenantShare(lifetime, fitting.installed, inspection.tenancy.movedIn, inspection.date),
    comment: deterioration ? 'Dégradation reconnue par le locataire.' : null,
    deterioration,
  });
}

/** Rooms and trades have no age: the tenant pays the whole. Gives what the tenant pays. */
export function placeOrders(office: Office, orders: Order[], place: Place): number {
  const { expired, tenant, contractor } = office.works;
  let charged = 0;
  for (const order of orders) {
    const prices = order.obsolete ? expired : order.type === 'T' ? tenant : contractor;
    const share = order.type === 'T' ? 100 : null;
    charged += addWork(office, place, { ...order, price: named(prices, order.article), share });
  }
  return charged;
}

function addWork({ register }: Office, place: Place, work: Work): number {
  const { price, quantity, share } = work;
  const total = cents(price.unitPrice * quantity);
  const charged = cents((total * (share ?? 0)) / 100);
  register.addReferenced('QN_VISIT_WORKS', {
    ID_VISIT_ROOM: null,
    ID_VISIT_ROOM_BUILDING_TRADE: null,
    ID_VISIT_ROOM_COMPONENT: null,
    ...place,
    ID_PRICE_SCHEDULE_LINE: price.line,
    TYPE: share === null ? 'W' : 'T',
    QUANTITY: quantity,
    TENANT_PART: share,
    TOTAL_AMOUNT: total,
    TENANT_AMOUNT: charged,
    OLD_TENANT_AMOUNT: 0,
    WITHDRAWAL_ORDER: work.withdrawal ? 1 : 0,
    COMMENTS: work.comment,
    CHANGED: 0,
    DETERIORATION: work.deterioration ? 1 : 0,
  });
  return charged;
}
