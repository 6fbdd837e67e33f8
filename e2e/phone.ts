import { spawn } from "node:child_process";
import { once } from "node:events";
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { type BrowserContext, test as base, chromium, type Page } from "@playwright/test";
import { findBrowser } from "./browser";

interface Phone {
  /** Opens the app in a browser of its own; a second call starts that browser again. */
  start(): Promise<Page>;
  /** Signs in on the page that asks for it. */
  signIn(page: Page, number?: string): Promise<void>;
}

/** A browser that keeps its data between starts, with a service of its own and a humming microphone. */
export const test = base.extend<{ phone: Phone }, { service: string }>({
  service: [
    // biome-ignore lint/correctness/noEmptyPattern: the test tool reads the needed fixtures from it
    async ({}, use, { workerIndex }) => {
      const port = String(8900 + workerIndex);
      const data = mkdtempSync(join(tmpdir(), "tarvo-"));
      const service = spawn("npx", ["tsx", "service/main.ts"], {
        env: { ...process.env, PORT: port, DATA: data, WEB: "build/web" },
        stdio: ["ignore", "pipe", "inherit"],
        detached: true,
      });
      await once(service.stdout, "data");
      await use(`http://127.0.0.1:${port}`);
      process.kill(-(service.pid ?? 0));
      await once(service, "exit");
      rmSync(data, { recursive: true, force: true });
    },
    { scope: "worker" },
  ],
  phone: async ({ service, viewport }, use, testInfo) => {
    let browser: BrowserContext | undefined;
    await use({
      start: async () => {
        await browser?.close();
        browser = await chromium.launchPersistentContext(testInfo.outputPath("profile"), {
          executablePath: findBrowser(),
          viewport,
          args: ["--use-fake-ui-for-media-stream", "--use-fake-device-for-media-stream"],
        });
        const page = browser.pages()[0] ?? (await browser.newPage());
        await page.goto(`${service}/`);
        return page;
      },
      signIn: async (page, number = "13800000001") => {
        await page.getByRole("checkbox").click();
        await page.getByLabel("手机号").fill(number);
        await page.getByRole("button", { name: "获取验证码" }).click();
        const codes = `${service}/_local/codes?phone=${number}`;
        let code = "";
        while (!code) code = (await (await fetch(codes)).json()).code ?? "";
        await page.getByLabel("短信验证码").fill(code);
        await page.getByRole("button", { name: "登录", exact: true }).click();
      },
    });
    await browser?.close();
  },
});

export { expect } from "@playwright/test";
