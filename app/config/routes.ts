/*
 * Holds the table of screens: each route has a name and the path of its controller and, where
 * needed, an access level, a guard and the parameters that its address takes. The table keeps its
 * literal types, and the declaration after it derives the known route names and parameters from
 * them, so that a misspelt name in a redirect does not compile. At run time the same table goes
 * into the application's configuration as the default export.
 */
import type { Route } from 'orvane/manager/config/RouteConfig';
import type { RoutesOf } from 'orvane/manager/routes';

/** A screen on which visits are worked on. */
const VISITS = { guard: 'synchro/visit-guard' } as const;
/**
 * For routes whose only parameter is the visit. A route that takes more, such as WorksDetail,
 * spreads VISITS and writes its own "takes": a second "takes" after this spread would replace the
 * first one whole, so idVisit would have to be repeated anyway.
 */
const ONE_VISIT = { ...VISITS, takes: { idVisit: 'id' } } as const;

/** Three names are kept though no package provides their controllers: NewRoomDetail, ComponentDetail and hardware. */
const routes = [
  { name: 'auth', controller: 'auth/controller/AuthenticationController', default: true, access: 'everyone' },
  { name: 'auth-admin', controller: 'auth-admin/controller/AuthAdminController', access: 'everyone' },
  {
    name: 'verif-auth-admin',
    controller: 'auth-admin/controller/VerifAuthAdminController',
    access: 'everyone',
  },
  { name: 'config', controller: 'config/controller/ConfigurationController', access: 'administrator' },
  { name: 'Home', controller: 'app/controller/HomeController', guard: 'synchro/planner-guard' },
  { name: 'MeetingDetail', controller: 'app/controller/MeetingDetailController', ...ONE_VISIT },
  { name: 'RoomDetail', controller: 'app/controller/RoomDetailController', ...ONE_VISIT },
  { name: 'NewRoomDetail', controller: 'app/controller/NewRoomDetailController', ...VISITS },
  { name: 'ComponentDetail', controller: 'app/controller/ComponentDetailController', ...VISITS },
  { name: 'KeyDetail', controller: 'app/controller/KeyDetailController', ...ONE_VISIT },
  { name: 'MeterDetail', controller: 'app/controller/MeterDetailController', ...ONE_VISIT },
  { name: 'visit-meter', controller: 'app/controller/VisitMeterController', ...ONE_VISIT },
  {
    name: 'WorksDetail',
    controller: 'app/controller/WorksDetailController',
    ...VISITS,
    takes: {
      idVisit: 'id',
      idVisitRoom: 'optional id',
      idVisitRoomBuildingTrade: 'optional id',
      idVisitRoomComponent: 'optional id',
      showVisitWorkCreationForm: 'flag',
    },
  },
  { name: 'synchro', controller: 'synchro/controller/DetailedSynchroController' },
  { name: 'CommentDetail', controller: 'app/controller/CommentDetailController', ...ONE_VISIT },
  { name: 'print-selection', controller: 'edition/EDL/controller/PrintSelectionController', ...ONE_VISIT },
  { name: 'HistorizedWorks', controller: 'app/controller/HistorizedWorksController', ...ONE_VISIT },
  { name: 'dump', controller: 'dump/controller/DumpController', access: 'administrator' },
  { name: 'hardware', controller: 'test/controller/HardwareController' },
  { name: 'final-statement', controller: 'statement/controller/FinalStatementController', ...ONE_VISIT },
  { name: 'debug', controller: 'debug/controller/DebugController', access: 'everyone' },
] as const satisfies readonly Route[];

/**
 * Adds this table's routes to the framework's own interface by declaration merging. It depends on
 * "as const satisfies" above: annotating the table as Route[] would lose the literal names from
 * which RoutesOf works.
 */
declare module 'orvane/manager/routes' {
  interface Routes extends RoutesOf<typeof routes> {}
}

export default routes;
