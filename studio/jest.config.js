const { fakeTimers, sandboxInjectedGlobals, testTimeout } = require("../jest.config");

// Networks take memory in large pages, which is much quicker.
process.env.GLIBC_TUNABLES ??= "glibc.malloc.hugetlb=1";

/** Each of these may need two or three gigabytes for its photos, so two run at a time, each in a fresh process. */
module.exports = {
  rootDir: "..",
  roots: ["<rootDir>/studio"],
  transform: { "\\.ts$": "<rootDir>/scripts/transformForNode.js" },
  maxWorkers: 2,
  workerIdleMemoryLimit: "60MB",
  fakeTimers,
  sandboxInjectedGlobals,
  testTimeout,
};
