import { html } from "hono/html";
import type { Item } from "../library/items";
import { type Html, webPage } from "../pages/webPage";
import type { Share } from "./shares";

const frame = (title: string, content: Html) =>
  webPage({
    title,
    look: "share",
    body: html`<header><span class="mark">T</span>Tarvo AI</header>
      <main>${content}</main>
      <footer>作品由分享者提供 · <a href="feedback.html">举报内容</a></footer>`,
  });

const reasons = {
  revoked: ["链接已失效", "分享者已撤销这个链接，或者链接不完整。"],
  expired: ["分享已过期", "请分享者延长有效期，这个链接就能重新打开。"],
  empty: ["作品已被移除", "分享者已经删除了这里的作品。"],
} as const;

export function gonePage(reason: keyof typeof reasons) {
  const [title, note] = reasons[reason];
  return frame(
    title,
    html`<section class="card">
      <h1>${title}</h1>
      <p>${note}</p>
    </section>`,
  );
}

export const pinPage = (error = "") =>
  frame(
    "输入访问密码",
    html`<form class="card" method="post">
      <h1>输入访问密码</h1>
      <p>分享者为这些作品设置了4位数字密码。</p>
      <input
        name="pin"
        type="password"
        inputmode="numeric"
        pattern="[0-9]{4}"
        maxlength="4"
        autocomplete="off"
        aria-label="访问密码"
        required
        autofocus
      />
      ${error && html`<p class="error" role="alert">${error}</p>`}
      <button type="submit">查看作品</button>
    </form>`,
  );

/** The date in China. */
const dateOf = (time: number) =>
  new Date(time).toLocaleDateString("zh-CN", { timeZone: "Asia/Shanghai" });

export function worksPage(share: Share, files: Item[]) {
  const { name, expiresAt } = share;
  const end = expiresAt === 0 ? "长期有效" : `有效期至 ${dateOf(expiresAt)}`;
  return frame(
    name,
    html`<h1>${name}</h1>
      <p class="note">${files.length} 件作品 · ${end}</p>
      ${files.map((file) => work(share, file))}`,
  );
}

function work({ code, allowDownload }: Share, file: Item) {
  const address = `shareVideo/${file.id}?link_code=${code}`;
  return html`<article>
    ${media(file, address, allowDownload === 1)}
    ${
      allowDownload === 1 &&
      html`<a class="button" href="${address}&amp;download" download>下载原文件</a>`
    }
  </article>`;
}

function media({ mime, name, width, height }: Item, address: string, canKeep: boolean) {
  const controls = canKeep ? "" : "nodownload";
  if (mime.startsWith("image/"))
    return html`<img src="${address}" alt="${name}" width="${width}" height="${height}" />`;
  if (mime.startsWith("audio/"))
    return html`<audio src="${address}" controls controlslist="${controls}" preload="metadata"></audio>`;
  // Phones show a first picture only of a film that is to begin somewhere.
  return html`<video
    src="${address}#t=0.1"
    width="${width}"
    height="${height}"
    controls
    controlslist="${controls}"
    playsinline
    preload="metadata"
  ></video>`;
}
