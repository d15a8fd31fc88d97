import { ACCOUNTS, serveDemo } from './demo';
import { exportApp, exportDir } from './export-app';
import { main, numberOption, stopWithParent } from './run';

main(async () => {
  stopWithParent(() => process.exit());
  // The server comes first, since it fails at once where the port is taken.
  const server = await serveDemo(numberOption('--port') ?? 8790, exportDir('preview', 'web'));
  await exportApp('preview', 'web');
  console.log(`\nKelvaro: ${server.url}\n${ACCOUNTS}`);
});
