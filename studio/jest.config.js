const usual = require("../jest.config");

/** Each of these may need two or three gigabytes for its photos, so two run at a time, each in a fresh process. */
module.exports = {
  ...usual,
  rootDir: "..",
  roots: ["<rootDir>/studio"],
  maxWorkers: 2,
  workerIdleMemoryLimit: "60MB",
};
