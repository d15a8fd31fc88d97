const { existsSync } = require('node:fs');

module.exports = (request, options) => {
  const path = options.defaultResolver(request, options);
  // The app doesn't use the router's own Android bars. They would load a second component kit into every test file.
  if (path.includes('/expo-router/build/')) return path.replace(/\.android\.js$/, '.js');
  // Tests run on the device layer's development twins, as development builds do.
  if (!path.includes('/src/device/')) return path;
  const twin = path.replace(/(\.dev)?(\.tsx?)$/, '.dev$2');
  return existsSync(twin) ? twin : path;
};
