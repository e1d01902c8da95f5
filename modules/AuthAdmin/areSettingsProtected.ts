import type AbstractController from 'orvane/mvc/AbstractController';

/** Whether any company lets administrators alone into the settings. */
export default async function areSettingsProtected(controller: AbstractController): Promise<boolean> {
  const tables = await controller.get('table-info-adapter');
  // A device that was never synchronised has no parameters, and its database may take a while to open.
  if (!tables.tableExists('QNM_APPLICATION_PARAMS')) return false;
  return controller.get('visit/if/parameter-manager', (parameters) => parameters.some('PROTECTED_CONFIG', 1));
}
