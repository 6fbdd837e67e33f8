import { createHash } from "node:crypto";
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync } from "node:fs";
import { rename, writeFile } from "node:fs/promises";
import { extname, join } from "node:path";
import { serveStatic } from "@hono/node-server/serve-static";
import { Hono } from "hono";
import { etag } from "hono/etag";
import { fileType, type Job, type Painter } from "../../studio/studio";
import { jobAt } from "./shelves";

const caching = "public, max-age=3600";

/** Pictures of the catalogs. Those of the home page and of the help lie in `files/`. */
export function createAssets({ folder, painter }: { folder: string; painter: Painter }) {
  const edition = editionOfStudio();
  const root = openFolder(join(folder, "assets"), edition);
  const underway = new Map<string, Promise<void>>();

  /** A file is there whole or not at all. */
  async function make(job: Job, name: string) {
    const file = join(root, name);
    if (existsSync(file)) return;
    await writeFile(`${file}.part`, await painter.draw(job, true));
    await rename(`${file}.part`, file);
  }

  function makeOnce(job: Job, name: string): Promise<void> {
    const running = underway.get(name);
    if (running) return running;
    const making = make(job, name).finally(() => underway.delete(name));
    underway.set(name, making);
    return making;
  }

  const assets = new Hono();
  assets.on(
    "GET",
    ["/home/*", "/static/*"],
    etag(),
    serveStatic({
      root: join(__dirname, "files"),
      // The host's name may stand before it.
      rewriteRequestPath: (path) => path.replace(/^.*?(?=\/(?:home|static)\/)/, ""),
      onFound: (_, context) => context.header("Cache-Control", caching),
    }),
  );
  assets.get("/:shelf/:name{.+}", async (context, next) => {
    const { shelf, name } = context.req.param();
    const job = jobAt(`/${shelf}/${name}`);
    if (!job) return context.text("没有这张图片", 404);
    // The file is named after its content, so nothing from the address reaches the disk.
    const key = createHash("sha256").update(JSON.stringify(job)).digest("hex").slice(0, 32);
    const etag = `"${edition}-${key}"`;
    context.header("Cache-Control", caching);
    context.header("ETag", etag);
    if (context.req.header("If-None-Match") === etag) return context.body(null, 304);
    const file = `${key}.${fileType(job)}`;
    await makeOnce(job, file);
    return serveStatic({ root, rewriteRequestPath: () => file })(context, next);
  });
  return assets;
}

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
