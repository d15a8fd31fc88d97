const { join } = require('node:path');
const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);
config.watchFolders = [join(__dirname, '../../node_modules')];

// Without it, the router's list of pages may come from the cache of another project.
config.cacheVersion = __dirname;

module.exports = config;
