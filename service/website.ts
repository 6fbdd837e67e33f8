import { join } from "node:path";
import { serveStatic } from "@hono/node-server/serve-static";
import { type Context, Hono } from "hono";
import * as v from "valibot";
import { text } from "@/core/records";
import type { Database } from "./database";

const feedback = v.object({ kind: text(20), text: text(2000), contact: text(100) });
type Feedback = v.InferOutput<typeof feedback>;

/** The public website: about, the legal pages and the feedback form. */
export function createWebsite(database: Database, now: () => number) {
  database.define(`create table if not exists feedback (
    kind text not null, text text not null, contact text not null, sent_at integer not null
  )`);

  const pages = new Hono();
  pages.post("/feedback.html", async (context) => {
    const given = v.safeParse(feedback, await context.req.parseBody());
    if (!given.success) return context.redirect("feedback.html", 303);
    const { kind, text, contact } = given.output;
    database.run("insert into feedback values (?, ?, ?, ?)", kind, text, contact, now());
    return context.redirect("feedback-sent.html", 303);
  });
  pages.get(
    "/*",
    serveStatic({ root: join(__dirname, "pages/www"), rewriteRequestPath: fileName }),
  );

  const latestFeedback = () =>
    database.rows<Feedback>("select kind, text, contact from feedback order by rowid desc limit 5");

  return { pages, latestFeedback };
}

/** Here a page also goes by its host's name in front. */
const fileName = (path: string) => path.replace(/^\/@[^/]+/, "");

/** The app itself, and the fonts for machines that have none for Chinese or emoji. */
export function createWebApp(folder?: string) {
  const app = new Hono();
  app.use("/fonts/chinese/*", fontsOf("@fontsource-variable/noto-sans-sc"));
  app.use("/fonts/emoji/*", fontsOf("twemoji-colr-font"));
  if (folder) app.use("/*", serveStatic({ root: folder, onFound: askAgainForPages }));
  return app;
}

/** Browsers see a new build at once. Its other files are named after their content. */
function askAgainForPages(path: string, { header }: Context) {
  if (path.endsWith(".html")) header("Cache-Control", "no-cache");
}

const fontsOf = (fontPackage: string) =>
  serveStatic({
    root: join(__dirname, "../node_modules", fontPackage),
    rewriteRequestPath: (path) => path.replace(/^\/fonts\/[^/]+/, ""),
  });
