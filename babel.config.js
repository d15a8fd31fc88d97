module.exports = (api) => {
  api.cache(true);
  // A browser has no use for the code that animations carry along for a phone's second thread.
  return { presets: [['babel-preset-expo', { web: { worklets: { omitNativeOnlyData: true } } }]] };
};
