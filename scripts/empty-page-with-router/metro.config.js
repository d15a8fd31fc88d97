/**
 * Lets the bundler use the packages two folders up, outside this app's root.
 */
const { join } = require('node:path');
const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);
config.watchFolders = [join(__dirname, '../../node_modules')];

module.exports = config;
