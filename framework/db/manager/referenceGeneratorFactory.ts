/*
 * Makes a generator that asks for the application's id at each call, not beforehand.
 */
import type ApplicationInfo from 'orvane/application/ApplicationInfo';
import type { ReferenceGenerator } from './SqlDataManager';

export default function referenceGeneratorFactory(appInfo: ApplicationInfo): ReferenceGenerator {
  return () => appInfo.getIdApplication() ?? '';
}
