/** The public road map, for deployments that name no other. */
export const PUBLIC_TILES = 'https://tile.openstreetmap.org/{z}/{x}/{y}.png';

/** The server of a tile address as a content policy names it; nothing when it is the page's own. */
export function tileServer(tiles: string): string {
  const [server = ''] = /^https?:\/\/[^/]+/.exec(tiles) ?? [];
  return server.replace('{s}', '*');
}
