import { createServer } from 'node:net';

export const isPortFree = (port: number, host = '0.0.0.0') =>
  new Promise<boolean>((resolve) => {
    const server = createServer();
    server.once('error', () => resolve(false));
    server.listen({ port, host }, () => server.close(() => resolve(true)));
  });

/** The number behind `--port`, or the default. */
export function portOption(defaultPort: number, name = '--port'): number {
  const index = process.argv.indexOf(name);
  return index < 0 ? defaultPort : Number(process.argv[index + 1]);
}

/** Ends the program in one line where a port is taken. */
export async function requirePorts(ports: Record<string, number>): Promise<void> {
  for (const [use, port] of Object.entries(ports)) {
    if (await isPortFree(port)) continue;
    console.error(`Port ${port} is taken, so ${use} can't start: stop what uses it, or choose another port.`);
    process.exit(1);
  }
}
