import { spawn } from "node:child_process";
import { createHash } from "node:crypto";
import { once } from "node:events";
import { mkdirSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from "node:fs";
import { join } from "node:path";

const folders = ["src", "assets", "public", "modules"];
const settings = ["app.config.ts", "babel.config.js", "metro.config.js", "tsconfig.json"];
const sources = [...folders, ...settings, "index.ts", "package.json", "package-lock.json"];

function filesIn(path: string): string[] {
  if (!statSync(path).isDirectory()) return [path];
  return readdirSync(path).flatMap((name) => filesIn(join(path, name)));
}

/** Changes with every file and setting that a build is made from. */
function originOf(): string {
  const origin = createHash("sha256");
  for (const path of sources.flatMap(filesIn)) {
    const { size, mtimeMs } = statSync(path);
    origin.update(`${path} ${size} ${mtimeMs}\n`);
  }
  for (const [name, value] of Object.entries(process.env).sort())
    if (name.startsWith("TARVO_")) origin.update(`${name}=${value}\n`);
  return origin.digest("hex");
}

/** Builds the app for browsers, unless the folder holds what would come out. */
export async function buildWeb(folder: string) {
  const note = join(folder, ".origin");
  const origin = originOf();
  mkdirSync(folder, { recursive: true });
  if (readdirSync(folder).includes(".origin") && readFileSync(note, "utf8") === origin) return;
  rmSync(note, { force: true });
  const expo = ["node_modules/expo/bin/cli", "export", "--platform", "web"];
  const build = spawn(process.execPath, [...expo, "--output-dir", folder], {
    stdio: ["ignore", "ignore", "inherit"],
    env: { ...process.env, EXPO_OFFLINE: "1" },
  });
  const [code] = await once(build, "exit");
  if (code !== 0) throw new Error("The app could not be built for browsers");
  writeFileSync(note, origin);
}
