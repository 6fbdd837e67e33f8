const asyncRequire = require("expo/internal/async-require-module");

/** What `import()` calls. In a browser, the script that screens share comes before the first of them. */
module.exports = async (...module) => {
  await globalThis.loadSharedScript?.();
  return asyncRequire(...module);
};
