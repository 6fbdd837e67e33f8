/*
 * Uploads a film of more than 200 MB, restarts the app partway, resumes the upload and exports the
 * film, while sampling the memory of the restarted page. The upload is slowed down so that the
 * restart can fall in its middle. The memory limit of 150 MB is below the size of the film, so a
 * page that held all of it at once would exceed it.
 */
import { execFileSync } from "node:child_process";
import { appendFileSync } from "node:fs";
import type { Page } from "@playwright/test";
import { ffmpeg } from "../studio/studio";
import { choose, expect, test } from "./phone";

const megabyte = 1024 ** 2;

/** A short film with 200 MB of filling, which players skip. */
function makeFilm(path: string) {
  const film = ["-f", "lavfi", "-i", "testsrc2=s=320x240:d=3", "-pix_fmt", "yuv420p", path];
  execFileSync(ffmpeg, ["-v", "error", ...film]);
  // An MP4 box begins with four bytes for its length, header included, and four for its type. The
  // length here is 200 × 1,048,576 = 209,715,200, which fits into 32 bits.
  const filling = Buffer.alloc(200 * megabyte);
  filling.writeUInt32BE(filling.length);
  filling.write("free", 4);
  appendFileSync(path, filling);
}

/** The most that the page's scripts hold at any time from now on. */
async function watchMemory(page: Page): Promise<() => number> {
  const session = await page.context().newCDPSession(page);
  let most = 0;
  async function look() {
    const { usedSize, backingStorageSize = 0 } = await session.send("Runtime.getHeapUsage");
    // Array buffers lie outside the script heap, so `usedSize` alone would miss pieces of the film
    // held in them.
    most = Math.max(most, usedSize + backingStorageSize);
  }
  // Once the page is gone the request fails, and the timer ends itself. Peaks shorter than 50 ms
  // can fall between two samples.
  const timer = setInterval(() => look().catch(() => clearInterval(timer)), 50);
  return () => most / megabyte;
}

test("a film of 200 MB goes up, is taken up again after a restart, and comes down", async ({
  phone,
}, testInfo) => {
  test.slow();
  const path = testInfo.outputPath("大片.mp4");
  makeFilm(path);
  let page = await phone.start();

  async function openLibrary() {
    await page.getByText("全部", { exact: true }).first().click();
    await page.getByText("云空间素材").click();
  }
  const slowDown = async () => {
    const session = await page.context().newCDPSession(page);
    const conditions = { offline: false, latency: 0, downloadThroughput: -1 };
    // At 20 MB a second the film needs about ten seconds. The value -1 leaves downloads unlimited.
    await session.send("Network.emulateNetworkConditions", {
      ...conditions,
      uploadThroughput: 20 * megabyte,
    });
  };

  await openLibrary();
  await page.getByRole("button", { name: "手机验证码登录" }).click();
  await phone.signIn(page, "13700000200");
  await slowDown();
  await choose(page.getByLabel("上传素材"), path);
  // Matches 10% to 99%, but neither 5% nor 100%.
  await page.getByText(/[1-9]\d% · 等待服务端确认/).waitFor();

  page = await phone.start();
  const mostMemory = await watchMemory(page);
  await openLibrary();
  await page.getByRole("button", { name: "未确认的上传" }).click();
  await page.getByRole("button", { name: "继续原上传" }).click();
  await expect(page.getByText(/^已确认原上传完成/)).toBeVisible();

  await page.getByLabel("大片.mp4", { exact: true }).click();
  // Listening starts before the click, so that the download event cannot be missed.
  const coming = page.waitForEvent("download");
  await page.getByText("导出到文件或分享").click();
  expect((await coming).suggestedFilename()).toBe("大片.mp4");
  expect(mostMemory()).toBeLessThan(150);
});
