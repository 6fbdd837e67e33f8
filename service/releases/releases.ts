import { mkdirSync } from "node:fs";
import { readdir, readFile, stat } from "node:fs/promises";
import { join } from "node:path";
import { serveStatic } from "@hono/node-server/serve-static";
import { Hono } from "hono";
import builds from "@/core/builds.json";
import { sha256Of } from "../sha256";
import { temporaryFolder } from "../temporaryFolder";
import { type PackageManifest, readPackageManifest } from "./packageManifest";

export interface Release extends PackageManifest {
  path: string;
  /** In bytes. */
  size: number;
  sha256: string;
  notes: string;
}

/**
 * The site that phones get their updates from. A package that lies in the folder "releases" is published,
 * with the text beside it as its notes: "tarvo.apk" and "tarvo.txt". Taken out, it is withdrawn.
 */
export function createReleases(folder = temporaryFolder()) {
  const root = join(folder, "releases");
  mkdirSync(root, { recursive: true });
  /** By name, size and time, so that each package is read once. */
  const known = new Map<string, ReturnType<typeof readPackage>>();

  async function releaseIn(file: string): Promise<Release | undefined> {
    const path = join(root, file);
    const notes = await readFile(path.replace(/apk$/, "txt"), "utf8").catch(() => "");
    const { size, mtimeMs } = await stat(path);
    const key = `${file} ${size} ${mtimeMs}`;
    const reading = known.get(key) ?? readPackage(path);
    known.set(key, reading);
    const facts = await reading;
    return facts && { ...facts, path, size, notes: notes.replaceAll("\r", "").trim() };
  }

  /** The newest first. What is still being copied there is no package yet. */
  async function list(): Promise<Release[]> {
    const files = (await readdir(root)).filter((name) => name.endsWith(".apk"));
    const releases = await Promise.all(files.map((file) => releaseIn(file).catch(() => undefined)));
    return releases
      .filter((release) => release !== undefined)
      .sort((one, other) => other.versionCode - one.versionCode);
  }

  const site = new Hono();
  for (const { downloadDirectory, packageName } of Object.values(builds)) {
    const published = async () =>
      (await list()).filter((release) => release.packageName === packageName);
    site.get(`/${downloadDirectory}/latest.txt`, async (context) => {
      const [latest] = await published();
      return latest ? context.text(describe(latest)) : context.text("尚未发布安装包", 404);
    });
    site.get(`/${downloadDirectory}/:name`, async (context) => {
      const { name } = context.req.param();
      const release = (await published()).find(({ sha256 }) => name === `${sha256}.apk`);
      const sent = release && (await serveStatic({ path: release.path })(context, async () => {}));
      return sent ?? context.text("没有这个安装包", 404);
    });
  }
  return { site, list };
}

async function readPackage(path: string) {
  const content = await readFile(path);
  const sha256 = sha256Of(content);
  return readPackageManifest(content).then(
    (manifest) => ({ ...manifest, sha256 }),
    () => undefined,
  );
}

/** As the app's updater reads it: a line for each fact, an empty line, then the notes. */
const describe = ({ version, versionCode, size, sha256, notes }: Release) =>
  `version: ${version}\nversionCode: ${versionCode}\nsize: ${size}\nsha256: ${sha256}\n\n${notes}\n`;
