import sortFactory from 'cache/factory/sortFactory';
import type Room from 'estate/model/entity/Room';
import type VisitWork from 'visit/work/entity/VisitWork';
import type Article from 'work/model/entity/Article';

const byRoom = sortFactory<Room>(['order', 'label']);
const byArticle = sortFactory<Article>(['buildingTrade.label', 'label']);

/** As documents list them: room by room, then by the article's trade and its label. */
export function sortWorks(works: readonly VisitWork[]): VisitWork[] {
  return works.toSorted((a, b) => {
    const [first, second] = [a.get('visitRoom.room'), b.get('visitRoom.room')];
    const amongRooms = first || second ? byRoom(first, second) : 0;
    return amongRooms || byArticle(a.get('priceScheduleLine.article'), b.get('priceScheduleLine.article'));
  });
}
