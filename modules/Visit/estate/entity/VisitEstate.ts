import { entity, flag, idOf, link, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';
import List from 'observer/List';
import type Fichier from 'core/entity/Fichier';
import ESTATE_TYPE from 'estate/const/ESTATE_TYPE';
import type Address from 'estate/model/entity/Address';
import type Estate from 'estate/model/entity/Estate';
import type Visit from 'visit/base/entity/Visit';
import type EstateVisitVisitorInterface from 'visit/estate/visitor/EstateVisitVisitorInterface';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';
import type VisitKey from 'visit/invOfFix/entity/VisitKey';
import type VisitMeter from 'visit/invOfFix/entity/VisitMeter';
import type VisitEquipment from './VisitEquipment';
import type VisitRoom from './VisitRoom';

/** Named apart: the compiler can't check a list of a class inside that class's own base. */
type Children = List<VisitEstate>;

/** The home that a visit inspects. A census has one for each node of the estate tree that it covers. */
export default class VisitEstate extends entity(
  {
    id: number,
    idVisit: idOf('visitParent'),
    idPatrimoine: idOf('estate'),
    finished: flag,
    longitude: number,
    latitude: number,
    idVisitEstateOrigin: number,
    reference: text,
    estate: link<Estate>(),
    visit: link<Visit>(),
    visitRooms: link<List<VisitRoom>>(),
    visitComments: link<List<VisitComment>>(),
    visitKeys: link<List<VisitKey>>(),
    visitMeters: link<List<VisitMeter>>(),
    /** Of a census. */
    visitParent: link<Visit>(),
    visitEquipments: link<List<VisitEquipment>>(),
    visitEstates: link<Children>(),
    visitEstateParent: link<VisitEstate>(),
    photo: link<Fichier>(),
  },
  ObservableEntity,
) {
  /** There is always a list to follow, also before the keys are read. */
  getVisitKeys(): List<VisitKey> {
    const keys = this.read('visitKeys') ?? new List<VisitKey>();
    this.write('visitKeys', keys);
    return keys;
  }

  /** The first address on the way down a census tree, always by the first child. */
  getVisiteEstateAddress(from: VisitEstate = this): Address | null {
    const [level, address] = [from.get('estate.type'), from.get('estate.address')];
    if (level === ESTATE_TYPE.ADDRESS || (level === ESTATE_TYPE.PROGRAM && address)) return address;
    const child = level === ESTATE_TYPE.MODULE ? undefined : from.get('visitEstates')?.get(0);
    return child ? this.getVisiteEstateAddress(child) : null;
  }

  accept(visitor: EstateVisitVisitorInterface): void {
    visitor.visitVisitEstate(this);
  }
}
