import { entity, idOf, link, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';
import type Room from 'estate/model/entity/Room';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import type Article from 'work/model/entity/Article';

const DEFAULT_LOCATION = 'LOGEMENT';

/** A works order that was carried out on the home in the past. */
export default class VisitHistorizedWork extends entity(
  {
    id: number,
    year: text,
    number: text,
    startDate: text,
    endDate: text,
    issueDate: text,
    idVisitEstate: idOf('visitEstate'),
    /** Nothing for works on the home as a whole. */
    idRoom: idOf('room'),
    idArticle: idOf('article'),
    visitEstate: link<VisitEstate>(),
    room: link<Room>(),
    article: link<Article>(),
  },
  ObservableEntity,
) {
  /** The name of the place where the works were done. */
  get location(): string {
    return this.get('room.label') || DEFAULT_LOCATION;
  }
}
