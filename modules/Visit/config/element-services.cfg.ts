/*
 * Registers the services for the three levels of a visit's home: rooms, building trades and
 * components. Each entry pairs a key with a deferred import and the keys it depends on.
 */
import { serviceOfMany } from 'orvane/manager/config/ServiceConfig';
import type VisitBuildingTradeService from 'visit/estate/service/VisitBuildingTradeService';
import type VisitComponentService from 'visit/estate/service/VisitComponentService';
import type VisitRoomService from 'visit/estate/service/VisitRoomService';

declare module 'orvane/manager/ServiceManager' {
  interface Services {
    'visitRoom-service': VisitRoomService;
    'visitBuildingTrade-service': VisitBuildingTradeService;
    'visitComponent-service': VisitComponentService;
  }
}

/**
 * Dependencies run downwards: the room service names the services of trades and components, and
 * neither names it back. A dependency upwards would close a circle.
 */
export default [
  serviceOfMany('visitRoom-service', () => import('visit/estate/service/VisitRoomService'), [
    'visitRoom-store',
    'room-store',
    'visitBuildingTrade-service',
    'visitComponent-service',
    'visit-info-service',
  ]),
  serviceOfMany(
    'visitBuildingTrade-service',
    () => import('visit/estate/service/VisitBuildingTradeService'),
    ['visitRoomBuildingTrade-store', 'buildingTrade-store', 'visit-info-service'],
  ),
  serviceOfMany('visitComponent-service', () => import('visit/estate/service/VisitComponentService'), [
    'visitRoomComponent-store',
    'visit-info-service',
  ]),
];
