import type Config from 'orvane/Config';
import type ControlManager from 'orvane/manager/ControlManager';
import type NotificationManager from 'orvane/manager/notification/NotificationManager';
import type RouteManager from 'orvane/manager/RouteManager';
import type ServiceManager from 'orvane/manager/ServiceManager';
import type ViewManager from 'orvane/manager/ViewManager';

/** The objects that run the application. */
export interface Runtime {
  readonly routeManager: RouteManager;
  readonly viewManager: ViewManager;
  readonly environmentConfig: Config;
  readonly controlManager: ControlManager;
  readonly serviceManager: ServiceManager;
  readonly notificationManager: NotificationManager;
}

let runtime: Runtime | undefined;

export function setRuntime(objects: Runtime): void {
  runtime = objects;
}

/** For the few that no service or event reaches; there is no runtime before the application has started. */
export function getRuntime(): Runtime {
  if (!runtime) throw new Error('The application has not started');
  return runtime;
}
