// Threads, and the studio's own process, start without the loader that reads TypeScript.
require("tsx/cjs/api").register();
require(require("node:worker_threads").workerData?.work ?? process.argv[2]);
