import { readFile } from "node:fs/promises";
import { join } from "node:path";
import { serveStatic } from "@hono/node-server/serve-static";
import { type Context, Hono } from "hono";
import { html, raw } from "hono/html";
import * as v from "valibot";
import { text } from "@/core/records";
import type { Database } from "../database";
import { readForm } from "./readForm";
import { webPage } from "./webPage";

const feedback = v.object({ kind: text(20), text: text(2000), contact: text(100) });
type Feedback = v.InferOutput<typeof feedback>;

/** What the pages are called. Their texts stand in files of the same names. */
const titles = {
  index: "关于我们",
  terms: "用户协议",
  privacy: "隐私政策",
  feedback: "投诉与建议",
  "feedback-sent": "已收到",
};
type PageName = keyof typeof titles;

async function sitePage(name: PageName) {
  const text = await readFile(join(__dirname, `www/${name}.html`), "utf8");
  const body = html`<main>${raw(text)}</main>
    <footer>
      <a href="./">关于 Tarvo AI</a>
      <a href="terms.html">用户协议</a>
      <a href="privacy.html">隐私政策</a>
      <a href="feedback.html">投诉与建议</a>
    </footer>`;
  return webPage({ title: titles[name], look: "site", body });
}

/** The public website: about, the legal pages and the feedback form. */
export function createWebsite(database: Database, now: () => number) {
  database.define(`create table if not exists feedback (
    kind text not null, text text not null, contact text not null, sent_at integer not null
  )`);

  const pages = new Hono();
  pages.post("/feedback.html", async (context) => {
    const given = v.safeParse(feedback, await readForm(context));
    if (!given.success) return context.redirect("feedback.html", 303);
    const { kind, text, contact } = given.output;
    database.insert("feedback", { kind, text, contact, sentAt: now() });
    return context.redirect("feedback-sent.html", 303);
  });
  for (const name of Object.keys(titles) as PageName[])
    pages.get(`/${name}.html`, async (context) => context.html(await sitePage(name)));
  pages.get("/", async (context) => context.html(await sitePage("index")));

  const latestFeedback = () =>
    database.rows<Feedback>("select kind, text, contact from feedback order by rowid desc limit 5");

  return { pages, latestFeedback };
}

/** The app itself, the styles of all other pages, and fonts for machines without Chinese or emoji. */
export function createWebApp(folder?: string) {
  const app = new Hono();
  app.use("/fonts/chinese/*", fontsOf("@fontsource-variable/noto-sans-sc"));
  app.use("/fonts/emoji/*", fontsOf("twemoji-colr-font"));
  app.use("/styles/*", serveStatic({ root: __dirname }));
  if (folder) app.use("/*", serveStatic({ root: folder, onFound: askAgainForPages }));
  return app;
}

/** Browsers see a new build at once. Its other files are named after their content. */
function askAgainForPages(path: string, { header }: Context) {
  if (path.endsWith(".html")) header("Cache-Control", "no-cache");
}

const fontsOf = (fontPackage: string) =>
  serveStatic({
    root: join(__dirname, "../../node_modules", fontPackage),
    rewriteRequestPath: (path) => path.replace(/^\/fonts\/[^/]+/, ""),
  });
