import { writeFileSync } from "node:fs";
import { gzipSync } from "node:zlib";
import { chromium } from "@playwright/test";
import { findBrowser } from "./browser";
import { expect, test } from "./phone";

test("a guest signs in on the way to a tool, and is still signed in after a restart", async ({
  phone,
}) => {
  const page = await phone.start();
  await page.getByRole("button", { name: "AI情感视频" }).first().click();
  await phone.signIn(page);
  await expect(page.getByRole("textbox", { name: "故事内容" })).toBeVisible();
  await page.keyboard.press("Escape");
  await page.getByRole("tab", { name: "我的" }).click();
  await expect(page.getByText("林小满")).toBeVisible();

  const again = await phone.start();
  await again.getByRole("tab", { name: "我的" }).click();
  await expect(again.getByText("林小满")).toBeVisible();

  // The second of two quick taps opens nothing on the page that the first one leads to.
  const team = again.getByRole("button", { name: "切换团队" });
  await team.click();
  await again.getByRole("radio", { name: "棉花糖童装直播间" }).dblclick();
  await expect(team).toHaveText(/棉花糖童装直播间/);
});

test("each page opens as the first thing after a start", async ({ phone }) => {
  const page = await phone.start();
  const firstWords = { 消息: "登录后查看任务消息", 同款: "带货视频", 我的: "去登录" };
  for (const [tab, words] of Object.entries(firstWords)) {
    await page.reload();
    await page.getByRole("tab", { name: tab }).click();
    await expect(page.getByText(words).first()).toBeVisible();
  }
});

test("the home waits for no code that opens later", async ({ service }) => {
  const page = await (await fetch(service)).text();
  const scripts = [...page.matchAll(/src="([^"]+\.js)"/g)].map(([, path]) => `${service}${path}`);
  const contents = await Promise.all(scripts.map(async (url) => (await fetch(url)).text()));
  // An empty app has 97 kB.
  expect(gzipSync(contents.join("")).length).toBeLessThan(247_000);
  expect(scripts).not.toHaveLength(0);
});

test("shows Chinese and emoji on a machine without such fonts", async ({ service }, info) => {
  test.skip(process.platform !== "linux", "fonts can be hidden on Linux only");
  const fonts = info.outputPath("fonts.conf");
  writeFileSync(
    fonts,
    `<fontconfig>
      <include>/etc/fonts/fonts.conf</include>
      <selectfont><rejectfont>
        <glob>*CJK*</glob><glob>*Emoji*</glob><glob>*droid*</glob><glob>*wqy*</glob>
      </rejectfont></selectfont>
    </fontconfig>`,
  );
  const env = { ...process.env, FONTCONFIG_FILE: fonts };
  const browser = await chromium.launch({ executablePath: findBrowser(), env });
  const page = await browser.newPage();
  await page.goto(service);
  await page.getByRole("tab", { name: "同款" }).click();
  const loadedFonts = () =>
    page.evaluate(() =>
      [...document.fonts].filter(({ status }) => status === "loaded").map(({ family }) => family),
    );
  await expect.poll(loadedFonts).toContain("Noto Sans SC Variable");
  await expect.poll(loadedFonts).toContain("Twemoji");
  await browser.close();
});
