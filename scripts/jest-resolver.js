const { existsSync } = require('node:fs');

// Tests run on the device layer's development twins, as development builds do.
module.exports = (request, options) => {
  const path = options.defaultResolver(request, options);
  if (!path.includes('/src/device/')) return path;
  const twin = path.replace(/(\.dev)?(\.tsx?)$/, '.dev$2');
  return existsSync(twin) ? twin : path;
};
