// Prints what the first load costs beside an empty app on the same stack, how smoothly it scrolls, and how much
// memory the service needs for its heaviest works.
import { execFileSync } from "node:child_process";
import { mkdirSync, rmSync, symlinkSync, writeFileSync } from "node:fs";
import { join, resolve } from "node:path";
import { gzipSync } from "node:zlib";
import { type Browser, chromium, type Page } from "@playwright/test";
import { findBrowser } from "../e2e/browser";
import { startService } from "../e2e/service";
import { measureMemory } from "./memory";

const emptyApp = {
  "package.json": `{ "name": "empty", "version": "1.0.0", "main": "index.js" }`,
  "app.json": `{ "expo": { "name": "empty", "slug": "empty", "web": { "bundler": "metro" } } }`,
  "index.js": `
    import { registerRootComponent } from "expo";
    import { createElement } from "react";
    import { Text } from "react-native";
    registerRootComponent(() => createElement(Text, null, "首页"));`,
};

function buildEmptyApp(): string {
  const folder = resolve("build/empty");
  rmSync(folder, { recursive: true, force: true });
  mkdirSync(folder, { recursive: true });
  for (const [name, content] of Object.entries(emptyApp))
    writeFileSync(join(folder, name), content);
  symlinkSync(resolve("node_modules"), join(folder, "node_modules"));
  build(folder);
  return join(folder, "dist");
}

function build(folder: string, ...options: string[]) {
  const expo = resolve("node_modules/expo/bin/cli");
  const args = [expo, "export", "--platform", "web", ...options];
  execFileSync(process.execPath, args, { cwd: folder, stdio: ["ignore", "ignore", "inherit"] });
}

async function withService<T>(web: string, work: (address: string) => Promise<T>) {
  const { address, stop } = await startService(web);
  try {
    return await work(`${address}/`);
  } finally {
    await stop();
  }
}

const median = (values: number[]) =>
  values.sort((a, b) => a - b)[Math.floor(values.length / 2)] ?? 0;

/** Runs in the page. To ask from outside would take up to half a second more. */
const watchHome = `
  const eye = new MutationObserver(() => {
    if (!document.body?.textContent.includes("首页")) return;
    eye.disconnect();
    requestAnimationFrame(() => setTimeout(() => { window.usableAfter = performance.now(); }));
  });
  eye.observe(document, { childList: true, subtree: true, characterData: true });`;

/** Loads the page afresh some times; each counts the scripts that came until the home can be used. */
async function firstLoad(browser: Browser, address: string) {
  const times: number[] = [];
  let scripts = 0;
  for (let run = 0; run < 5; run++) {
    const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
    const sizes: Promise<number>[] = [];
    page.on("response", (reply) => {
      if (reply.request().resourceType() === "script") {
        sizes.push(reply.body().then((body) => gzipSync(body).length));
      }
    });
    await page.addInitScript(watchHome);
    await page.goto(address, { waitUntil: "commit" });
    const usableAfter = await page.waitForFunction("window.usableAfter");
    times.push(Number(await usableAfter.jsonValue()));
    scripts = (await Promise.all(sizes)).reduce((sum, size) => sum + size, 0);
    await page.close();
  }
  return { kilobytes: Math.round(scripts / 1000), milliseconds: Math.round(median(times)) };
}

/** How long the first tap on a tool takes to bring a page, for someone who looked around before. */
async function firstTap(browser: Browser, address: string): Promise<number> {
  const times: number[] = [];
  for (let run = 0; run < 5; run++) {
    const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
    await page.goto(address);
    const tool = page.getByRole("button", { name: "AI绘图", exact: true });
    await tool.waitFor();
    await page.waitForTimeout(3000);
    const start = performance.now();
    await tool.click();
    await page.getByLabel("手机号").waitFor();
    times.push(performance.now() - start);
    await page.close();
  }
  return Math.round(median(times));
}

/** Runs in the page. */
const watchFrames = `
  window.longestFrame = 0;
  let last = performance.now();
  const look = (now) => {
    window.longestFrame = Math.max(window.longestFrame, now - last);
    last = now;
    requestAnimationFrame(look);
  };
  requestAnimationFrame(look);`;

/** The longest time between two frames while a category of templates is scrolled to its end. */
async function longestFrame(page: Page, address: string): Promise<number> {
  await page.goto(address);
  await page.getByRole("tab", { name: "同款" }).click();
  await page.getByRole("tab", { name: "🔥热门" }).click();
  await page.waitForTimeout(3000);
  await page.evaluate(watchFrames);
  await page.mouse.move(195, 500);
  for (let step = 0; step < 120; step++) {
    await page.mouse.wheel(0, 160);
    await page.waitForTimeout(30);
  }
  return Math.round(Number(await page.evaluate("window.longestFrame")));
}

async function measure() {
  build(".", "--output-dir", "build/web");
  const emptyWeb = buildEmptyApp();
  const browser = await chromium.launch({ executablePath: findBrowser() });
  const empty = await withService(emptyWeb, (address) => firstLoad(browser, address));
  await withService("build/web", async (address) => {
    const app = await firstLoad(browser, address);
    console.log(`first load      app ${app.kilobytes} kB, empty app ${empty.kilobytes} kB`);
    console.log(`usable home     app ${app.milliseconds} ms, empty app ${empty.milliseconds} ms`);
    console.log(`first tap       ${await firstTap(browser, address)} ms until its page is open`);
    const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
    // As on a phone, which has fonts of its own and gets pictures that someone else has painted.
    await page.route("**/fonts/**", (route) => route.abort());
    await longestFrame(page, address);
    console.log(`longest frame   ${await longestFrame(page, address)} ms, scrolling 🔥热门`);
  });
  await browser.close();
  await measureMemory("build/web", "assets/orlim-apk/portrait/validate.png");
}

void measure();
