/*
 * Binds the visit entities to their database tables and registers what results as services. One
 * object, tables, feeds both sides: its type extends Services, and its value goes through
 * tableServices into the exported list. A new table therefore needs a single entry there, while
 * the three entity services at the end are declared and registered by hand.
 */
import { entityService, table, tableServices, type Tables } from 'orvane/db/table';
import Visit from 'visit/base/entity/Visit';
import VisitFichier from 'visit/base/entity/VisitFichier';
import VisitStatus from 'visit/base/entity/VisitStatus';
import VisitType from 'visit/base/entity/VisitType';
import VisitStore from 'visit/base/store/VisitStore';
import VisitEquipment from 'visit/estate/entity/VisitEquipment';
import VisitEstate from 'visit/estate/entity/VisitEstate';
import VisitIE from 'visit/estate/entity/VisitIE';
import VisitIEType from 'visit/estate/entity/VisitIEType';
import VisitRoom from 'visit/estate/entity/VisitRoom';
import VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import VisitRoomMeter from 'visit/estate/entity/VisitRoomMeter';
import VisitRoomBuildingTradeStore from 'visit/estate/store/VisitRoomBuildingTradeStore';
import VisitRoomComponentStore from 'visit/estate/store/VisitRoomComponentStore';
import VisitRoomMeterStore from 'visit/estate/store/VisitRoomMeterStore';
import VisitRoomStore from 'visit/estate/store/VisitRoomStore';
import Photo from 'visit/invOfFix/entity/Photo';
import VisitComment from 'visit/invOfFix/entity/VisitComment';
import VisitIF from 'visit/invOfFix/entity/VisitIF';
import VisitIFType from 'visit/invOfFix/entity/VisitIFType';
import VisitKey from 'visit/invOfFix/entity/VisitKey';
import VisitMeter from 'visit/invOfFix/entity/VisitMeter';
import VisitCommentStore from 'visit/invOfFix/store/VisitCommentStore';
import VisitIFStore from 'visit/invOfFix/store/VisitIFStore';
import VisitKeyStore from 'visit/invOfFix/store/VisitKeyStore';
import VisitMeterStore from 'visit/invOfFix/store/VisitMeterStore';
import VisitHistorizedWork from 'visit/work/entity/VisitHistorizedWork';
import VisitWork from 'visit/work/entity/VisitWork';
import VisitWorkStore from 'visit/work/store/VisitWorkStore';

/**
 * The second argument is either a store class, where the entity has its own queries, or just the
 * name of the table. visitIE also maps a field to its column. Dependencies in the other lists,
 * such as visitRoom-store and photo-store, are a key from here with -store added, so renaming a
 * key affects them too. The object has no type annotation on purpose of inference: a wider type
 * would lose the individual keys.
 */
const tables = {
  visit: table(Visit, VisitStore),
  'visit/visitStatus': table(VisitStatus, 'QN_VISITS_STATUS'),
  'visit/visitType': table(VisitType, 'QN_VISITS_TYPES'),
  visitFichier: table(VisitFichier, 'QN_VISIT_FICHIERS'),

  visitEstate: table(VisitEstate, 'QN_VISIT_ESTATES'),
  visitRoom: table(VisitRoom, VisitRoomStore),
  visitRoomBuildingTrade: table(VisitRoomBuildingTrade, VisitRoomBuildingTradeStore),
  visitRoomComponent: table(VisitRoomComponent, VisitRoomComponentStore),
  visitRoomMeter: table(VisitRoomMeter, VisitRoomMeterStore),
  'visit/visitEquipment': table(VisitEquipment, 'QN_VISIT_EQUIPMENTS'),
  'visit/visitIE': table(VisitIE, 'QN_VISITS_IE', { idVisitIEType: 'ID_VISIT_IE_TYPE' }),
  'visit/visitIEType': table(VisitIEType, 'QN_VISIT_IE_TYPES'),

  visitIF: table(VisitIF, VisitIFStore),
  'visit/visit-if-type': table(VisitIFType, 'QN_VISITS_IF_TYPES'),
  visitKey: table(VisitKey, VisitKeyStore),
  visitMeter: table(VisitMeter, VisitMeterStore),
  visitComment: table(VisitComment, VisitCommentStore),
  photo: table(Photo, 'QNR_FICHIERS'),

  visitWork: table(VisitWork, VisitWorkStore),
  visitHistorizedWork: table(VisitHistorizedWork, 'QN_VISIT_HISTORIZED_WORKS'),
};

declare module 'orvane/manager/ServiceManager' {
  // Tables derives the service types from the object above, so only the entity services have to be
  // written out.
  interface Services extends Tables<typeof tables> {
    'visit/photo-entity': Photo;
    'visit/visit-ie': VisitIE;
    'visit/visit-ie-type': VisitIEType;
  }
}

/**
 * The three entity keys must match the declaration above; nothing derives them from tables.
 */
export default [
  ...tableServices(tables),
  entityService('visit/photo-entity', Photo),
  entityService('visit/visit-ie', VisitIE),
  entityService('visit/visit-ie-type', VisitIEType),
];
