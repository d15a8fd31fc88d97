// Runs in a page before its app does: the bundler defines each module with one global function.
let define;
window.modules = 0;
Object.defineProperty(window, '__d', {
  set: (given) => {
    define = given;
  },
  get: () =>
    define &&
    ((run, ...rest) => {
      const counted = (...given) => {
        window.modules++;
        run(...given);
      };
      define(counted, ...rest);
    }),
});
