const { readFileSync } = require('node:fs');
const { getDefaultConfig } = require('expo/metro-config');
const { releaseProblem } = require('./scripts/release-settings');

// On a phone, Expo's own fetch sends no picked files, refuses headers with other than plain letters (a phone's name),
// and takes a reply that broke off for a whole one. React Native's does all three right.
process.env.EXPO_PUBLIC_USE_RN_FETCH = '1';

const config = getDefaultConfig(__dirname);

if ((process.env.EXPO_PUBLIC_BUILD ?? 'release') === 'release') {
  const problem = releaseProblem(!process.argv.includes('web'));
  if (problem) {
    console.error(problem);
    process.exit(1);
  }
} else {
  // Development and preview builds take a module's `.dev` twin where it has one; a release never sees one.
  config.resolver.sourceExts = ['dev.ts', 'dev.tsx', ...config.resolver.sourceExts];
}

// A module runs when it is first used, so that starting up does not wait for screens that nobody has opened.
config.transformer.getTransformOptions = async () => ({
  transform: { experimentalImportSupport: true, inlineRequires: true },
});

// A phone has no use for these: the one draws in browsers, the other is for tabs of the system's own.
const unused = /^(react-dom|expo-symbols)(\/|$)/;
config.resolver.resolveRequest = (context, name, platform) =>
  platform === 'android' && unused.test(name) ? { type: 'empty' } : context.resolveRequest(context, name, platform);

// Metro inlines the settings and the app's configuration, but does not notice when they change, nor when a patch changes
// how it translates imports.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_'));
const imports = require.resolve('@expo/metro-config/build/transform-plugins/importExportLiveBindings');
const files = [`${__dirname}/app.config.ts`, imports].map((file) => readFileSync(file, 'utf8'));
config.cacheVersion = JSON.stringify([files, settings.sort()]);

module.exports = config;
