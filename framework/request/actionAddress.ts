const DATA_PATH = 'datasyncsvc/data/';

/** Where a back office answers an action. It is spoken to over HTTPS, whatever its address says. */
export default function actionAddress(host: string, action: string): string {
  return addressAsStored(host, action).replace(/^http:/, 'https:');
}

/** The same for a server that may be spoken to in the clear, when its address says so. */
export function addressAsStored(host: string, action: string): string {
  const address = /^https?:\/\//.test(host) ? host : `https://${host}`;
  const folder = address.endsWith('/') ? address : `${address}/`;
  return (folder.endsWith(DATA_PATH) ? folder : folder + DATA_PATH) + action;
}
