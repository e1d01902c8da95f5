/*
 * Builds linked entities in memory, without a store: one article, three schedules that price it,
 * and one room with an empty list of works. `work` and `data` draw on the same room, article and
 * lines, while each call of `sampleWorks` makes a fresh set.
 */
import List from 'observer/List';
import Localization from 'core/entity/Localization';
import MeasurementUnit from 'core/entity/MeasurementUnit';
import Vat from 'core/entity/Vat';
import Room from 'estate/model/entity/Room';
import VisitRoom from 'visit/estate/entity/VisitRoom';
import VisitRoomMeter from 'visit/estate/entity/VisitRoomMeter';
import VisitWork from 'visit/work/entity/VisitWork';
import Article from 'work/model/entity/Article';
import PriceSchedule from 'work/model/entity/PriceSchedule';
import PriceScheduleLine from 'work/model/entity/PriceScheduleLine';

/**
 * For samples and tests: a kitchen without works, and the prices of its paint. With tax, a square metre costs 12 on the
 * schedule for reports and 15 at Roux's; Lenoir asks 240 for a room.
 */
export function sampleWorks() {
  const [area, lump] = ['m²', 'Fft'].map((code, rank) =>
    new MeasurementUnit().fromArray({ id: rank + 1, code }),
  );
  const article = new Article().fromArray({
    id: 1,
    code: 'MUR01',
    label: 'Peinture murale, deux couches',
    shortLabel: 'Peinture murs',
  });
  // The id serves both the line and its schedule. Only the supply cost is set, so the price is
  // that cost plus 20 percent: 12.5 gives 15.
  const price = (id: number, label: string, supplyCost: number, measurementUnit = area) =>
    new PriceScheduleLine().fromArray({
      id,
      article,
      supplyCost,
      measurementUnit,
      vat: new Vat().set('rate', 20),
      priceSchedule: new PriceSchedule().fromArray({ id, label }),
    });
  // `data` hands the lines over in this order, which follows neither id nor price: 7, 12, 9.
  const lines = {
    reports: price(7, 'Bordereau EDL', 10),
    lenoir: price(12, 'Entreprise Lenoir', 200, lump),
    roux: price(9, 'Peintures Roux', 12.5),
  };
  const works = new List<VisitWork>();
  const visitRoom = new VisitRoom().fromArray({
    id: 34,
    room: new Room().fromArray({ id: 1, label: 'Cuisine' }),
    floorArea: 12.5,
    visitWorks: works,
  });
  const walls = new VisitRoomMeter().fromArray({
    localization: new Localization().set('label', 'Murs'),
    quantity: 31,
    measurementUnit: area,
  });
  // `values` comes last, so it can override the type, the room or the withdrawal order. The new
  // work isn't put into `works`; that is left to the caller.
  const work = (type: 'T' | 'W', values: Parameters<VisitWork['fromArray']>[0] = {}) =>
    new VisitWork().fromArray({ type, visitRoom, withdrawalOrder: 0, ...values });
  return {
    lines,
    visitRoom,
    works,
    work,
    /** What a panel is given for two new works. */
    data: () => ({
      article,
      visitRoom,
      visitRoomMeters: [walls],
      priceScheduleLines: Object.values(lines),
      visitWorkTenant: work('T'),
      visitWorkWork: work('W'),
    }),
  };
}
