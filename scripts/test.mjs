// Runs every test. The studio's take memory and the app's take processors, so these run side by side.
import { spawn } from "node:child_process";
import { once } from "node:events";
import { text } from "node:stream/consumers";

const jest = "node_modules/jest/bin/jest.js";
const hasGroups = process.platform !== "win32";
const running = new Set();

function start(output, ...program) {
  const tests = spawn(process.execPath, program, {
    stdio: ["ignore", output, output],
    detached: hasGroups,
  });
  running.add(tests);
  tests.on("exit", () => running.delete(tests));
  return tests;
}
const havePassed = async (tests) => (await once(tests, "exit"))[0] === 0;

// Jest by itself would leave its workers behind, each with a gigabyte of photos, so whole groups are ended.
for (const signal of ["SIGINT", "SIGTERM", "SIGHUP"])
  process.on(signal, () => {
    for (const { pid } of running) process.kill(hasGroups ? -pid : pid, "SIGINT");
  });

const studio = start("pipe", jest, "-c", "studio/jest.config.js");
const app = start(
  "inherit",
  jest,
  "--maxWorkers=50%",
  "--testPathIgnorePatterns",
  "/node_modules/|/e2e/|/studio/",
);
// Told in one piece, so that neither half writes into the other's lines.
const told = Promise.all([studio.stdout, studio.stderr].map(text));
const passed = await Promise.all([studio, app].map(havePassed));
console.log((await told).join(""));

// Walks need the machine for themselves: films are made while they wait.
const isFine =
  passed.every(Boolean) &&
  (await havePassed(start("inherit", "node_modules/@playwright/test/cli.js", "test")));
process.exitCode = isFine ? 0 : 1;
