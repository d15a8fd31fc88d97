import { type Build, exportApp, type Platform } from './export-app';
import { main } from './run';

// `npm run export` bundles the Android release; `npm run export -- web preview` names another one.
const [platform = 'android', build = 'release'] = process.argv.slice(2);

main(async () => {
  if (!['android', 'web'].includes(platform) || !['release', 'preview'].includes(build)) {
    throw new Error('Usage: npm run export -- [android|web] [release|preview]');
  }
  console.log(`Exported to ${await exportApp(build as Build, platform as Platform)}`);
});
