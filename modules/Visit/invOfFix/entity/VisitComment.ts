import { entity, link, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import type Photo from './Photo';

/** An observation. It is on the one element whose id is set; the links leave the ids alone. */
export default class VisitComment extends entity(
  {
    id: number,
    idVisitEstate: number,
    idVisitRoom: number,
    idVisitRoomBuildingTrade: number,
    idVisitRoomComponent: number,
    comment: text,
    /** A code of `VisitCommentTypes`. */
    type: text,
    reference: text,
    photo: link<Photo>(),
    visitEstate: link<VisitEstate>(),
    visitRoom: link<VisitRoom>(),
    visitRoomBuildingTrade: link<VisitRoomBuildingTrade>(),
    visitRoomComponent: link<VisitRoomComponent>(),
  },
  ObservableEntity,
) {
  /** A deleted photo is none: the next picture would go into a row that is gone. */
  getPhoto(): Photo | null {
    const photo = this.read('photo');
    return photo?.isDeleted ? null : photo;
  }
}
