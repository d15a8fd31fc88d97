const kit = require('react-native-paper/lib/mappings.json');

// The kit's list of its pieces lacks the themes.
const themes = 'lib/module/styles/themes/v3';
kit.mappings.MD3LightTheme = { path: `${themes}/LightTheme`, name: 'MD3LightTheme' };
kit.mappings.MD3DarkTheme = { path: `${themes}/DarkTheme`, name: 'MD3DarkTheme' };

module.exports = (api) => {
  // Takes the component kit by the piece: its index would run all of it at the start. Tests load the kit as a whole.
  const plugins = api.env('test') ? [] : ['react-native-paper/babel'];
  return { presets: ['babel-preset-expo'], plugins };
};
