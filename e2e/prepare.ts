import { execSync } from "node:child_process";
import { existsSync } from "node:fs";
import { buildWeb } from "../service/webBuild";
import { findBrowser } from "./browser";

/** Runs before the tests: a browser, and the app as a browser loads it. */
export default async function prepare() {
  if (!findBrowser()) installBrowser();
  await buildWeb("build/web");
}

function installBrowser() {
  const mayInstall = process.getuid?.() === 0 && existsSync("/usr/bin/apt-get");
  if (!mayInstall) return installByPlaywright();
  console.log("Installing Chromium for the tests …");
  execSync("apt-get update && apt-get install -y --no-install-recommends chromium", {
    env: { ...process.env, DEBIAN_FRONTEND: "noninteractive" },
    stdio: ["ignore", "ignore", "inherit"],
  });
}

function installByPlaywright() {
  try {
    execSync("npx playwright install chromium", { stdio: ["ignore", "ignore", "inherit"] });
  } catch {
    throw new Error(
      "The tests need Chromium or Google Chrome. Install one, or name its program in TARVO_BROWSER.",
    );
  }
}
