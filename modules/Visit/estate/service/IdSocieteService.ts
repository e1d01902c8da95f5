import ESTATE_TYPE from 'estate/const/ESTATE_TYPE';
import type VisitRoom from 'visit/estate/entity/VisitRoom';

/** Whose catalogue and models a room of a census takes. */
export default class IdSocieteService {
  /** Nothing for a room that hangs above the programmes. */
  getIdSociete(visitRoom: VisitRoom): number | undefined {
    let estate = visitRoom.get('visitEstateParent.estate');
    while (estate && estate.get('type') !== ESTATE_TYPE.PROGRAM) estate = estate.get('parentEstate');
    return estate?.get('parentEstate')?.get('parentId') ?? undefined;
  }
}
