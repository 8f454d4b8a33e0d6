// The oldest web views lack what stands here, and our code and its libraries use it. The build puts
// this before everything else, in the page and in each worker (scripts/oldest-web-views.ts).
// The compiler knows of the same functions: src/tsconfig.json names them.
(function () {
  function add(owner, name, value) {
    if (!(name in owner)) Object.defineProperty(owner, name, { value, configurable: true, writable: true });
  }

  add(Object, "hasOwn", function (owner, key) {
    return Object.prototype.hasOwnProperty.call(owner, key);
  });

  function at(index) {
    const place = Math.trunc(index) || 0;
    return this[place < 0 ? this.length + place : place];
  }
  [Array, String, Object.getPrototypeOf(Int8Array)].forEach(function (list) {
    add(list.prototype, "at", at);
  });

  // What is thrown outside of everything reaches the crash log by itself.
  add(globalThis, "reportError", function (error) {
    setTimeout(function () {
      throw error;
    });
  });
})();
