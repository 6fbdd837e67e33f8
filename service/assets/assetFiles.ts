import { createHash } from "node:crypto";
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync } from "node:fs";
import { readFile, rename, writeFile } from "node:fs/promises";
import { extname, join } from "node:path";
import { fileType, type Job, type Painter } from "../../studio/studio";
import { sha256Of } from "../sha256";

/** What was painted for the catalogs: each picture and film once, also for several who ask at a time. */
export function createAssetFiles({ folder, painter }: { folder: string; painter: Painter }) {
  const edition = editionOfStudio();
  const root = openFolder(join(folder, "assets"), edition);
  const underway = new Map<string, Promise<void>>();

  /** The file is named after its content, so nothing from an address reaches the disk. */
  function nameOf(job: Job): string {
    const key = sha256Of(JSON.stringify(job)).slice(0, 32);
    return `${key}.${fileType(job)}`;
  }

  /** A file is there whole or not at all. */
  async function make(job: Job, name: string) {
    const file = join(root, name);
    if (existsSync(file)) return;
    await writeFile(`${file}.part`, await painter.draw(job, true));
    await rename(`${file}.part`, file);
  }

  function makeOnce(job: Job): Promise<void> {
    const name = nameOf(job);
    const running = underway.get(name);
    if (running) return running;
    const making = make(job, name).finally(() => underway.delete(name));
    underway.set(name, making);
    return making;
  }

  return {
    root,
    edition,
    nameOf,
    makeOnce,
    async read(job: Job): Promise<Buffer> {
      await makeOnce(job);
      return readFile(join(root, nameOf(job)));
    },
  };
}

export type AssetFiles = ReturnType<typeof createAssetFiles>;

function editionOfStudio(): string {
  const studio = join(__dirname, "../../studio");
  const hash = createHash("sha256");
  const files = readdirSync(studio, { recursive: true, encoding: "utf8" }).filter(
    (name) => extname(name) !== "",
  );
  for (const file of files) hash.update(readFileSync(join(studio, file)));
  return hash.digest("hex").slice(0, 12);
}

/** Pictures stay until the studio itself changes; then all are painted anew. */
function openFolder(folder: string, edition: string): string {
  const root = join(folder, edition);
  mkdirSync(root, { recursive: true });
  for (const other of readdirSync(folder))
    if (other !== edition) rmSync(join(folder, other), { recursive: true });
  return root;
}
