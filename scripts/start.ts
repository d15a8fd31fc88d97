import { spawn } from 'node:child_process';
import { networkInterfaces } from 'node:os';
import { ACCOUNTS, serveDemo } from './demo';
import { binary, main, numberOption, projectDir, stopWithParent } from './run';

main(async () => {
  const port = numberOption('--port') ?? 8081;
  const apiPort = numberOption('--api-port') ?? 8787;
  const backend = await serveDemo(apiPort);

  const addresses = Object.values(networkInterfaces())
    .flatMap((found) => found ?? [])
    .filter(({ family, internal }) => family === 'IPv4' && !internal)
    .map(({ address }) => `http://${address}:${port}`);
  console.log(`Kelvaro: http://localhost:${port}`);
  if (addresses.length) console.log(`On a phone in the same network: ${addresses.join(' or ')}`);
  console.log(`Development backend: ${backend.url}/dev/routes\n${ACCOUNTS}`);
  console.log('The first page takes about a minute, while the app is bundled.\n');

  const env = {
    ...process.env,
    EXPO_PUBLIC_BUILD: 'development',
    EXPO_PUBLIC_API_URL: '',
    EXPO_PUBLIC_API_PORT: String(apiPort),
    EXPO_OFFLINE: '1',
    EXPO_NO_TELEMETRY: '1',
  };
  const opensBrowser = process.stdout.isTTY ? ['--web'] : [];
  const args = ['start', '--port', String(port), ...opensBrowser];
  const app = spawn(binary('expo'), args, { cwd: projectDir, env, stdio: 'inherit' });

  const stop = () => void app.kill('SIGTERM');
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.on(signal, stop);
  stopWithParent(stop);
  app.on('exit', (code) => process.exit(code ?? 0));
});
