import { serve } from '../dev-backend/serve';
import { demoSize, describeDemo } from './demo';
import { exportApp } from './export-app';
import { requirePorts } from './ports';
import { main, numberOption, stopWithParent } from './run';

main(async () => {
  const port = numberOption('--port') ?? 8790;
  await requirePorts({ '--port': port });
  const staticDir = await exportApp('preview', 'web');
  const server = await serve({ port, host: '0.0.0.0', staticDir, ...demoSize() });
  console.log(`\nKelvaro: ${server.url}\n${describeDemo()}`);
  stopWithParent(() => process.exit());
});
