import { html } from "hono/html";

export type Html = ReturnType<typeof html>;

/** What browsers colour around a page. Each look has a style sheet of the same name. */
const looks = { site: "#f4f5f7", share: "#111315", control: "#111315" };

interface WebPage {
  title: string;
  look: keyof typeof looks;
  body: Html;
}

/** A page for browsers, as they want it written. */
export const webPage = ({ title, look, body }: WebPage): Html => html`<!doctype html>
<html lang="zh-CN">
  <head>
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width, initial-scale=1" />
    <meta name="theme-color" content="${looks[look]}" />
    <title>${title} · Tarvo AI</title>
    <link rel="icon" href="data:," />
    <link rel="stylesheet" href="/fonts/chinese/index.css" />
    <link rel="stylesheet" href="/styles/base.css" />
    <link rel="stylesheet" href="/styles/${look}.css" />
  </head>
  <body>
    ${body}
  </body>
</html>`;
