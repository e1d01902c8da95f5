import { createReadStream } from 'node:fs';
import { stat } from 'node:fs/promises';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { extname, join, normalize, sep } from 'node:path';
import { pipeline } from 'node:stream/promises';
import { createGzip } from 'node:zlib';

const TYPES: Record<string, string> = {
  '.css': 'text/css; charset=utf-8',
  '.gif': 'image/gif',
  '.html': 'text/html; charset=utf-8',
  '.ico': 'image/x-icon',
  '.jpeg': 'image/jpeg',
  '.jpg': 'image/jpeg',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.map': 'application/json; charset=utf-8',
  '.mjs': 'text/javascript; charset=utf-8',
  '.pdf': 'application/pdf',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.ttf': 'font/ttf',
  '.txt': 'text/plain; charset=utf-8',
  '.wasm': 'application/wasm',
  '.webmanifest': 'application/manifest+json',
  '.webp': 'image/webp',
  '.woff': 'font/woff',
  '.woff2': 'font/woff2',
};

/** The build puts a digest of the content into these names: what has such a name never changes. */
const HASHED_ASSET = /^\/assets\/.+-[\w-]{8}\.\w+$/;
const A_YEAR = 'public, max-age=31536000, immutable';

/** Pictures and fonts are packed by their own formats. */
const PACKABLE = /\.(?:css|html|js|json|svg|wasm|webmanifest)$/;

/** Serves the built application. The page and its service worker are asked for again each time. */
export async function servePage(
  folder: string,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<void> {
  const path = readPath(request.url ?? '/');
  const file = path === undefined ? undefined : join(folder, normalize(path));
  const facts = file?.startsWith(folder + sep) ? await stat(file).catch(() => undefined) : undefined;
  if (!file || path === undefined || !facts?.isFile()) {
    response.writeHead(404, { 'Content-Type': 'text/plain' }).end('Not found');
    return;
  }
  const tag = `"${facts.size.toString(36)}-${facts.mtimeMs.toString(36)}"`;
  // Another site could lay the page under its own, and have inspectors touch what they don't see.
  response.setHeader('Content-Security-Policy', "frame-ancestors 'self'");
  response.setHeader('Cache-Control', HASHED_ASSET.test(path) ? A_YEAR : 'no-cache');
  response.setHeader('Content-Type', TYPES[extname(file).toLowerCase()] ?? 'application/octet-stream');
  response.setHeader('ETag', tag);
  response.setHeader('Vary', 'Accept-Encoding');
  response.setHeader('X-Content-Type-Options', 'nosniff');
  if (request.headers['if-none-match'] === tag) {
    response.writeHead(304).end();
    return;
  }
  const isPacked = PACKABLE.test(file) && /\bgzip\b/.test(String(request.headers['accept-encoding']));
  response.writeHead(200, isPacked ? { 'Content-Encoding': 'gzip' } : { 'Content-Length': facts.size });
  if (request.method === 'HEAD') response.end();
  else if (isPacked) await pipeline(createReadStream(file), createGzip(), response);
  else await pipeline(createReadStream(file), response);
}

function readPath(url: string): string | undefined {
  try {
    const path = decodeURIComponent(url.split(/[?#]/, 1)[0] ?? '');
    return path.endsWith('/') ? `${path}index.html` : path;
  } catch {
    return undefined;
  }
}
