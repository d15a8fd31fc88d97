import { readFile, stat } from 'node:fs/promises';
import type { ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join, normalize, resolve, sep } from 'node:path';
import { serve as listen } from '@hono/node-server';
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response';
import { getMimeType } from 'hono/utils/mime';
import { type BackendOptions, createBackend } from './backend';
import { ConnectionCut } from './core/faults';

interface ServeOptions extends BackendOptions {
  /** 0 picks a free port. */
  port: number;
  host?: string;
  /** An exported web app that is served beside the API. */
  staticDir?: string;
}

async function isFile(path: string): Promise<boolean> {
  return stat(path).then(
    (found) => found.isFile(),
    () => false,
  );
}

/** A file of the exported app; every other path is one of the app's own pages. */
async function appFile(folder: string, pathname: string): Promise<Response> {
  const root = resolve(folder);
  const wanted = normalize(join(root, decodeURIComponent(pathname)));
  const inside = wanted.startsWith(root + sep) && (await isFile(wanted));
  const path = inside ? wanted : join(root, 'index.html');
  const lasting = inside && pathname.startsWith('/_expo/');
  return new Response(new Uint8Array(await readFile(path)), {
    headers: {
      'Content-Type': getMimeType(path) ?? 'application/octet-stream',
      'Cache-Control': lasting ? 'public, max-age=31536000, immutable' : 'no-cache',
    },
  });
}

/** Serves a backend of its own; fails where the port is taken. */
export function serve({ port, host = '127.0.0.1', staticDir, ...options }: ServeOptions) {
  const backend = createBackend(options);

  async function answer(request: Request, outgoing: ServerResponse): Promise<Response> {
    const { pathname } = new URL(request.url);
    if (staticDir && !/^\/(api|dev)\//.test(pathname)) return appFile(staticDir, pathname);
    try {
      return await backend.fetch(request);
    } catch (error) {
      if (!(error instanceof ConnectionCut)) throw error;
      // A few stray bytes, since a browser quietly repeats a call whose connection closed without any.
      outgoing.socket?.end('cut\r\n\r\n');
      return RESPONSE_ALREADY_SENT;
    }
  }

  return new Promise<{ url: string; port: number; backend: typeof backend; close: () => Promise<void> }>(
    (started, failed) => {
      const server = listen(
        {
          port,
          hostname: host,
          fetch: (request, bindings) => answer(request, (bindings as { outgoing: ServerResponse }).outgoing),
        },
        (address: AddressInfo) => {
          const shown = host === '0.0.0.0' ? 'localhost' : host;
          started({
            url: `http://${shown}:${address.port}`,
            port: address.port,
            backend,
            close: () =>
              new Promise((closed) => {
                server.close(() => closed());
                if ('closeAllConnections' in server) server.closeAllConnections();
              }),
          });
        },
      );
      server.on('error', failed);
    },
  );
}
