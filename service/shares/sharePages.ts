import { type Context, Hono } from "hono";
import { getCookie, setCookie } from "hono/cookie";
import type { MediaStore } from "../mediaStore";
import { readForm } from "../pages/readForm";
import { isPin, passOf } from "./pins";
import type { Share, Shares } from "./shares";
import { gonePage, pinPage, worksPage } from "./shareViews";

interface Parts {
  shares: Shares;
  media: MediaStore;
  now(): number;
}

const cookieOf = (code: string) => `share_${code.slice(0, 12)}`;

/** The pages behind shared links, for browsers that know nothing of the app. */
export function createSharePages({ shares, media, now }: Parts) {
  const pages = new Hono();
  pages.use("/shareVideo/*", async (context, next) => {
    await next();
    // Who has withdrawn a link finds it gone, also from caches and search engines.
    context.header("Cache-Control", "no-store");
    context.header("X-Robots-Tag", "noindex");
    context.header("Referrer-Policy", "same-origin");
  });

  const shareOf = ({ req }: Context) => shares.byCode(req.query("link_code") ?? "");

  const mayEnter = (context: Context, { pinHash, code }: Share) =>
    pinHash === "" || getCookie(context, cookieOf(code)) === passOf(pinHash, code);

  pages.get("/shareVideo", (context) => {
    const share = shareOf(context);
    if (!share) return context.html(gonePage("revoked"), 404);
    if (shares.isExpired(share)) return context.html(gonePage("expired"), 410);
    if (!mayEnter(context, share)) return context.html(pinPage());
    const files = shares.filesOf(share);
    return files.length > 0
      ? context.html(worksPage(share, files))
      : context.html(gonePage("empty"), 404);
  });

  pages.post("/shareVideo", async (context) => {
    const { pin } = await readForm(context);
    // Read after the wait: of many guesses at once each has to see the one before.
    const share = shareOf(context);
    if (!share || shares.isExpired(share)) return context.redirect(context.req.url, 303);
    const { code, pinHash, pinsFrom } = share;
    const wait = Math.ceil((pinsFrom - now()) / 1000);
    if (wait > 0) return context.html(pinPage(`输入错误次数过多，请 ${wait} 秒后再试`), 429);
    if (pinHash !== "") {
      shares.countPin(share);
      const isRight = typeof pin === "string" && (await isPin(pin, pinHash));
      if (!isRight) return context.html(pinPage("访问密码不正确，请重新输入"), 403);
      shares.uncountPin(share);
      const options = { httpOnly: true, sameSite: "Lax", path: "/" } as const;
      setCookie(context, cookieOf(code), passOf(pinHash, code), options);
    }
    return context.redirect(`?link_code=${code}`, 303);
  });

  /** Everything is checked anew for each file: a page may have been open for days. */
  pages.get("/shareVideo/:place", (context) => {
    const { req } = context;
    const share = shareOf(context);
    if (!share || shares.isExpired(share) || !mayEnter(context, share))
      return context.text("分享链接已失效", 403);
    const file = shares.filesOf(share).find(({ id }) => String(id) === req.param("place"));
    if (!file) return context.text("作品已被移除", 404);
    if (req.query("download") !== undefined) {
      if (!share.allowDownload) return context.text("分享者未开放下载", 403);
      const name = encodeURIComponent(file.name);
      context.header("Content-Disposition", `attachment; filename*=UTF-8''${name}`);
      shares.countDownload(share);
    }
    return media.send(context, file.content, file.mime);
  });

  return pages;
}
