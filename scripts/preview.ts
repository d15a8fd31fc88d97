import { serve } from '../dev-backend/serve';
import { describeDemo } from './demo';
import { exportApp } from './export';
import { portOption, requirePorts } from './ports';

const port = portOption(8790);
await requirePorts({ 'the preview': port });
const staticDir = await exportApp('preview', 'web');
const server = await serve({ port, host: '0.0.0.0', staticDir });
console.log(`\nKelvaro: ${server.url}\n${describeDemo()}`);

const stop = async () => {
  await server.close();
  process.exit(0);
};
process.on('SIGINT', stop);
process.on('SIGTERM', stop);
