import { modules } from 'virtual:modules';
import type SqlDataManager from 'orvane/db/manager/SqlDataManager';
import HardwareInterface from 'orvane/interface/HardwareInterface';
import ServiceConfig from 'orvane/manager/config/ServiceConfig';
import ServiceManager from 'orvane/manager/ServiceManager';

/** For tests and measures: every service of the application, over the database of a device on which someone has signed in. */
export async function openServices(db: SqlDataManager): Promise<ServiceManager> {
  const lists = new ServiceConfig({
    files: Object.keys(modules).filter((name) => name.endsWith('/service-manager.cfg')),
  });
  await lists.loadConfig();
  const services = new ServiceManager(lists);
  const session = db.getAuthSession();
  session.load();
  services.setService('system/service-manager', services);
  services.setService('db', db);
  services.setService('auth-session', session);
  services.setService('hardware-interface', new HardwareInterface());
  return services;
}
