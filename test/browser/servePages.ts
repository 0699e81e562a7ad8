/*
 * Serves the files of one folder over HTTP to browsers on the same machine. Each request reads its
 * file from disk again and compresses it, so a changed file shows up without a restart. The
 * promise resolves once the server is listening, so the returned port can be used at once; the
 * caller has to call close.
 */
import { readFile } from 'node:fs/promises';
import { createServer } from 'node:http';
import { extname, join, normalize } from 'node:path';
import { gzipSync } from 'node:zlib';

const TYPES: Readonly<Record<string, string>> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.json': 'application/json',
  '.png': 'image/png',
  '.ico': 'image/x-icon',
  '.ttf': 'font/ttf',
};

/** The security policy that the README recommends for a real server. */
const SECURITY_POLICY =
  "script-src 'self' 'wasm-unsafe-eval'; object-src 'none'; base-uri 'self'; frame-ancestors 'none'";

export interface PageServer {
  readonly port: number;
  close(): void;
}

/** Serves a web build. Every address without a file name opens the app. */
export async function servePages(folder: string): Promise<PageServer> {
  const server = createServer(async (request, response) => {
    const path = normalize(decodeURIComponent(new URL(request.url ?? '/', 'http://localhost').pathname));
    // A route such as /documents gets index.html, while a missing /logo.png ends in the 404 below.
    const file = extname(path) ? path : '/index.html';
    try {
      const content = gzipSync(await readFile(join(folder, file)));
      const type = TYPES[extname(file)] ?? 'application/octet-stream';
      // The length is that of the compressed bytes, because content already holds the gzip result.
      response.writeHead(200, {
        'Content-Type': type,
        'Content-Security-Policy': SECURITY_POLICY,
        'Content-Encoding': 'gzip',
        'Content-Length': content.length,
      });
      response.end(content);
    } catch {
      response.writeHead(404).end();
    }
  });
  // Port 0 lets the system pick a free port, so several servers can run at once.
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  const address = server.address();
  return { port: typeof address === 'object' && address ? address.port : 0, close: () => server.close() };
}
