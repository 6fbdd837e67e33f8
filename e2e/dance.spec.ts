/*
 * Has a person dance and a pet sing, each from one photo. `perform` chooses the photo and orders
 * the film, and `lengthOf` is then polled until it gives the expected length. The first test
 * restarts the app between order and result, so the film must be found again without a new order.
 * The second begins at someone else's work and signs in only when it wants to make its own.
 */
import type { Page } from "@playwright/test";
import { agree, button, choose, expect, secondsOf, send, test } from "./phone";

const person = "assets/orlim-apk/portrait/validate.png";

/** Picks a photo for whoever is to perform, and orders the film. */
async function perform(page: Page, photo: Parameters<typeof choose>[1], making: string) {
  await choose(button(page, "上传图片"), photo);
  // The preview bears one of two names, depending on the form. The order waits for it, so that the
  // photo is in place.
  await page.getByAltText(/^(照片1|已选照片)$/).waitFor();
  await agree(page, making, "同意生成报价");
  await send(page, "确认报价并生成");
}

/** Seconds of the film, once it is there. After a read that failed, the page waits until its user asks again. */
async function lengthOf(page: Page) {
  const film = page.locator("video[controls]");
  // `count` and `isVisible` answer at once. A round without a film therefore returns 0 and leaves
  // the waiting to the poll, while waiting here would keep the failed read from being noticed.
  if (await film.count()) return secondsOf(film);
  if (await page.getByText("生成结果待核对").isVisible())
    await button(page, "核对原视频任务").click();
  return 0;
}

test("someone on a photo dances, and the film stays", async ({ phone }) => {
  test.slow();
  let page = await phone.start();
  await button(page, "AI唱歌跳舞").first().click();
  await phone.signIn(page, "13700000348");
  await page.getByRole("radio", { name: "踩点摇起来" }).click();
  await button(page, "制作同款").click();
  await perform(page, person, "立即生成");

  page = await phone.start();
  await button(page, "AI唱歌跳舞").first().click();
  // Zeros from rounds without a film just keep the poll going, for at most five minutes.
  await expect.poll(() => lengthOf(page), { timeout: 300_000 }).toBe(6);
  await button(page, "保存到团队素材").click();
  await expect(page.getByText(/^已保存到团队素材/)).toBeVisible();
  await button(page, "继续创作").click();
  await expect(page.getByText(/^已完成 · /)).toBeVisible();
});

test("a work of others lets the own pet sing", async ({ phone }) => {
  const page = await phone.start();
  await page.getByRole("tab", { name: "同款" }).click();
  await button(page, "展开全部同款频道").click();
  await button(page, "同款频道 萌宠").click();
  await button(page, "我家猫会说唱").first().click();
  await button(page, "创作同款").click();
  await phone.signIn(page, "13700000329");
  await expect(page.getByText("已选择 猫说唱")).toBeVisible();
  // A ratio of 1 asks for the whole option to be in view, so the list must have scrolled to the
  // chosen song.
  await expect(page.getByRole("radio", { name: "猫说唱" })).toBeInViewport({ ratio: 1 });
  const pet = await page.request.get(
    new URL("/@assets.tarvo.test/samples/91668.jpg", page.url()).href,
  );
  const photo = { name: "阿橘.jpg", mimeType: "image/jpeg", buffer: await pet.body() };
  await perform(page, photo, "制作同款");
  await expect.poll(() => lengthOf(page)).toBe(10);
});
