import { publish } from 'platform/toolkit/hub';
import { OvertakenError } from 'orvane/base/OvertakenError';
import ConfigManager from 'orvane/manager/config/ConfigManager';
import type RouteConfig from 'orvane/manager/config/RouteConfig';
import type { Route } from 'orvane/manager/config/RouteConfig';
import ControlManager from 'orvane/manager/ControlManager';
import NotificationManager from 'orvane/manager/notification/NotificationManager';
import ResponsiveManager from 'orvane/manager/ResponsiveManager';
import RouteManager from 'orvane/manager/RouteManager';
import ServiceManager from 'orvane/manager/ServiceManager';
import SystemManager from 'orvane/manager/SystemManager';
import ViewManager from 'orvane/manager/ViewManager';
import { setRuntime } from 'orvane/runtime';
import { mayOpen } from 'orvane/security/access';
import plainReason from 'orvane/tool/plainReason';

const UNEXPECTED = 'Une erreur inattendue est survenue. Si elle se répète, prévenez votre responsable.';

/** Milliseconds in which one message stands for all failures: one cause often makes many at once. */
const QUIET_TIME = 4000;

/** The application over the page node in which its screens are shown. */
export default class Application {
  readonly domNode: HTMLElement;

  constructor(domNode: HTMLElement) {
    this.domNode = domNode;
  }

  /** Resolves when the runtime stands and the first screen has been asked for. */
  async run(configuration: unknown): Promise<void> {
    const configManager = new ConfigManager();
    await configManager.setConfig(configuration);
    const routeConfig = configManager.getRouteConfig();
    const routeManager = new RouteManager(routeConfig, (route) => instead(routeConfig, route));
    const serviceManager = new ServiceManager(configManager.getServiceConfig());
    const environmentConfig = configManager.getEnvironmentConfig().setConfig(routeManager.init());
    serviceManager.setService('system/config', environmentConfig);
    serviceManager.setService('system/service-manager', serviceManager);
    const responsiveManager = new ResponsiveManager(environmentConfig);
    const viewManager = new ViewManager(configManager.getViewConfig(), this.domNode, responsiveManager);
    const systemManager = new SystemManager(configManager.getSystemConfig(), environmentConfig);
    const controlManager = new ControlManager(this, routeManager, viewManager, serviceManager);
    const notificationManager = new NotificationManager(viewManager);
    setRuntime({
      routeManager,
      viewManager,
      environmentConfig,
      controlManager,
      serviceManager,
      notificationManager,
    });
    tellUnexpectedFailures(viewManager);
    routeManager.on('dispatch', (page) => void controlManager.load(page));
    systemManager.start();
    // The first screen needs few services, and has the others read once it stands.
    if (routeManager._parseUrl().route !== routeConfig.get('default-route')) void serviceManager.prepare();
    void controlManager.start();
  }
}

/** A closed screen gives way to the one that can open it. */
function instead(config: RouteConfig, route: Route): string | undefined {
  if (mayOpen(route)) return undefined;
  return config.get(route.access === 'administrator' ? 'gate-route' : 'default-route');
}

/** Work that nobody waits for may fail too: the inspector hears of it all the same. */
function tellUnexpectedFailures(viewManager: ViewManager): void {
  let told = -Infinity;
  const tell = (error: unknown) => {
    viewManager.hideProgressIndicator(); // whoever put it up may be the one who failed
    if (performance.now() - told < QUIET_TIME) return;
    told = performance.now();
    publish('system/notification/push', plainReason(error) ?? UNEXPECTED, 'ERROR');
  };
  window.addEventListener('unhandledrejection', (event) => {
    if (event.reason instanceof OvertakenError) event.preventDefault();
    else tell(event.reason);
  });
  window.addEventListener('error', ({ error }) => {
    if (error) tell(error); // without one, the browser itself remarks on something harmless
  });
}
