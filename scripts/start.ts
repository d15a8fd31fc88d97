import { spawn } from 'node:child_process';
import { networkInterfaces } from 'node:os';
import { serve } from '../dev-backend/serve';
import { describeDemo } from './demo';
import { projectDir } from './export';
import { portOption, requirePorts } from './ports';

const port = portOption(8081);
const apiPort = portOption(8787, '--api-port');

await requirePorts({ 'the app': port, 'the development backend': apiPort });
const backend = await serve({ port: apiPort, host: '0.0.0.0' });

const env = {
  ...process.env,
  EXPO_PUBLIC_BUILD: 'development',
  EXPO_PUBLIC_API_URL: '',
  EXPO_PUBLIC_API_PORT: String(apiPort),
  EXPO_OFFLINE: '1',
  EXPO_NO_TELEMETRY: '1',
};
const isTerminal = process.stdout.isTTY;
const args = ['expo', 'start', '--port', String(port), ...(isTerminal ? ['--web'] : [])];
const app = spawn('npx', args, { cwd: projectDir, env, stdio: 'inherit' });

const addresses = Object.values(networkInterfaces())
  .flat()
  .filter((found) => found?.family === 'IPv4' && !found.internal)
  .map((found) => `http://${found?.address}:${port}`);
console.log(`\nKelvaro: http://localhost:${port}`);
if (addresses.length) console.log(`On a phone in the same network: ${addresses.join(' or ')}`);
console.log(`Development backend: ${backend.url}/dev/routes\n${describeDemo()}\n`);

const stop = () => app.kill('SIGTERM');
process.on('SIGINT', stop);
process.on('SIGTERM', stop);
app.on('exit', async (code) => {
  await backend.close();
  process.exit(code ?? 0);
});
