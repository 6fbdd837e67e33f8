// Runs every test. The studio's take memory and the app's take processors, so these run side by side.
import { spawn } from "node:child_process";
import { once } from "node:events";
import { text } from "node:stream/consumers";

const jest = "node_modules/jest/bin/jest.js";
const start = (output, ...program) =>
  spawn(process.execPath, program, { stdio: ["ignore", output, output] });
const ended = async (program) => (await once(program, "exit"))[0] === 0;

const studio = start("pipe", jest, "-c", "studio/jest.config.js");
const app = start(
  "inherit",
  jest,
  "--maxWorkers=50%",
  "--testPathIgnorePatterns",
  "/node_modules/|/e2e/|/studio/",
);
const told = Promise.all([studio.stdout, studio.stderr].map(text));
const passed = await Promise.all([studio, app].map(ended));
console.log((await told).join(""));

// They need the machine for themselves: films are made while they wait.
const areFine = passed.every(Boolean);
process.exitCode =
  areFine && (await ended(start("inherit", "node_modules/@playwright/test/cli.js", "test")))
    ? 0
    : 1;
