import { join } from "node:path";
import { serveStatic } from "@hono/node-server/serve-static";
import { Hono } from "hono";
import { etag } from "hono/etag";
import type { AssetFiles } from "./assetFiles";
import { jobAt } from "./shelves";

const caching = "public, max-age=3600";

/** The pictures that lie in `files/`. */
const shelved = ["home", "static", "image-edits", "interior", "translation"];
const hostName = new RegExp(`^.*?(?=/(?:${shelved.join("|")})/)`);

/** Pictures of the catalogs. The others are painted when they are first asked for. */
export function createAssets({ root, edition, nameOf, makeOnce }: AssetFiles) {
  const assets = new Hono();
  assets.on(
    "GET",
    shelved.map((name) => `/${name}/*`),
    etag(),
    serveStatic({
      root: join(__dirname, "files"),
      // The host's name may stand before it.
      rewriteRequestPath: (path) => path.replace(hostName, ""),
      onFound: (_, context) => context.header("Cache-Control", caching),
    }),
  );
  assets.get("/:shelf/:name{.+}", async (context, next) => {
    const { shelf, name } = context.req.param();
    const path = `/${shelf}/${name}`;
    const job = jobAt(path + new URL(context.req.url).search) ?? jobAt(path);
    if (!job) return context.text("没有这张图片", 404);
    const file = nameOf(job);
    const etag = `"${edition}-${file}"`;
    context.header("Cache-Control", caching);
    context.header("ETag", etag);
    if (context.req.header("If-None-Match") === etag) return context.body(null, 304);
    await makeOnce(job);
    return serveStatic({ root, rewriteRequestPath: () => file })(context, next);
  });
  return assets;
}
