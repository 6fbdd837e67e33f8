import { existsSync } from "node:fs";
import { delimiter, join } from "node:path";
import { chromium } from "@playwright/test";

const names = ["chromium", "chromium-browser", "google-chrome", "google-chrome-stable"];

/** The program named by a setting, on PATH, or installed by the test tool. */
export function findBrowser(): string | undefined {
  const path: string = process.env.PATH ?? "";
  const onPath = path.split(delimiter).flatMap((folder) => names.map((name) => join(folder, name)));
  const onMac = "/Applications/Google Chrome.app/Contents/MacOS/Google Chrome";
  const places = [...onPath, onMac, chromium.executablePath()];
  return process.env.TARVO_BROWSER ?? places.find(existsSync);
}
