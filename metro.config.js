const { getDefaultConfig } = require('expo/metro-config');

// Development and preview builds take a module's `.dev` twin where it has one; a release never sees one.
const build = process.env.EXPO_PUBLIC_BUILD ?? 'release';
const config = getDefaultConfig(__dirname);

if (build !== 'release') {
  config.resolver.sourceExts = ['dev.ts', 'dev.tsx', ...config.resolver.sourceExts];
}

// Metro inlines these settings but does not notice when they change.
config.cacheVersion = JSON.stringify(
  Object.entries(process.env)
    .filter(([name]) => name.startsWith('EXPO_PUBLIC_'))
    .sort(),
);

module.exports = config;
