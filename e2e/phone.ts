import {
  type BrowserContext,
  test as base,
  chromium,
  type FileChooser,
  type Locator,
  type Page,
} from "@playwright/test";
import { findBrowser } from "./browser";
import { codeFor, startService, waitForNextCode } from "./service";

export interface Phone {
  /** Opens the app in a browser of its own; a second call starts that browser again. */
  start(options?: string[]): Promise<Page>;
  /** The same on the phone of someone else. */
  startOther(): Promise<Page>;
  /** Signs in on the page that asks for it. */
  signIn(page: Page, number?: string): Promise<void>;
}

/** A browser that keeps its data between starts, with a service of its own and a humming microphone. */
export const test = base.extend<{ phone: Phone }, { service: string }>({
  service: [
    // biome-ignore lint/correctness/noEmptyPattern: the test tool reads the needed fixtures from it
    async ({}, use) => {
      const { address, stop } = await startService("build/web");
      await use(address);
      await stop();
    },
    { scope: "worker" },
  ],
  phone: async ({ service, viewport }, use, testInfo) => {
    const browsers = new Map<string, BrowserContext>();
    async function start(profile: string, options: string[] = []) {
      await browsers.get(profile)?.close();
      const browser = await chromium.launchPersistentContext(testInfo.outputPath(profile), {
        executablePath: findBrowser(),
        viewport,
        args: ["--use-fake-ui-for-media-stream", "--use-fake-device-for-media-stream", ...options],
      });
      browsers.set(profile, browser);
      const page = browser.pages()[0] ?? (await browser.newPage());
      await page.goto(`${service}/`);
      return page;
    }
    await use({
      start: (options) => start("profile", options),
      startOther: () => start("other"),
      signIn: async (page, number = "13800000001") => {
        await waitForNextCode(service);
        await page.getByRole("checkbox").click();
        await page.getByLabel("手机号").fill(number);
        const sent = page.waitForResponse(/sms\/send$/);
        await page.getByRole("button", { name: "获取验证码" }).click();
        await sent;
        await page.getByLabel("短信验证码").fill(await codeFor(service, number));
        await page.getByRole("button", { name: "登录", exact: true }).click();
      },
    });
    for (const browser of browsers.values()) await browser.close();
  },
});

export const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: true });

/** How long a film is, as its player knows. */
export const secondsOf = (film: Locator) =>
  film.evaluate(({ duration }: HTMLVideoElement) => duration);

/** Taps what asks for a file, and chooses one. */
export async function choose(asking: Locator, file: Parameters<FileChooser["setFiles"]>[0]) {
  const choosing = asking.page().waitForEvent("filechooser");
  await asking.click();
  await (await choosing).setFiles(file);
}

/**
 * Asks for a price and ticks its box. A busy service may take longer than the app waits: then the page says
 * so, and its user taps again.
 */
export async function agree(page: Page, asking: string, consent: string): Promise<void> {
  const box = page.getByRole("checkbox", { name: consent });
  const late = page.getByText("连接超时，请重试");
  await button(page, asking).click();
  await box.or(late).first().waitFor();
  if (await late.isVisible()) return agree(page, asking, consent);
  await box.click();
}

/** Taps what sends an order. What the page says of it then may soon be over, so nothing waits for that. */
export async function send(page: Page, name: string) {
  const received = page.waitForResponse(/\/submit$/);
  await button(page, name).click();
  await received;
}

export { expect } from "@playwright/test";
