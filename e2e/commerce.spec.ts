/*
 * Films an actor with a product, once starting from a photo and once from a favourite template.
 * `bring` and `write` act on whatever place or form is open, so the caller has to tap the right
 * one first. Both tests end in `shoot`, which accepts the quote and waits for a film of more than
 * eight seconds. Each test signs in with its own number, so neither sees the other's favourites or
 * films.
 */
import type { Page } from "@playwright/test";
import { button, choose, expect, type Phone, secondsOf, send, test } from "./phone";

/** The front of the commerce edition, for someone who has just signed in. */
async function openEdition(phone: Phone, number: string): Promise<Page> {
  const page = await phone.start();
  await page.getByRole("tab", { name: "我的" }).click();
  await button(page, /去登录/).click();
  await phone.signIn(page, number);
  await button(page, /切换到电商版/).click();
  return page;
}

/** Takes a photo of the phone into the place that was tapped. */
async function bring(page: Page, name: string, picture: string) {
  // A path that starts with a slash keeps only the origin of the page's address, so the photo
  // comes from the server that delivers the app.
  const address = new URL(`/@assets.tarvo.test/uploads/${picture}`, page.url());
  const buffer = await (await page.request.get(address.href)).body();
  await choose(button(page, "上传素材"), { name, mimeType: "image/jpeg", buffer });
}

/** Has a text written, and takes it into the form. */
async function write(page: Page) {
  // The written text reaches the form only with the second tap.
  await button(page, "确认算力并生成").click();
  await button(page, "填入当前表单").click();
}

async function shoot(page: Page) {
  await button(page, "查看生成报价").click();
  await send(page, "确认报价并生成");
  // Making the film may take up to five minutes. Its length is polled afterwards, because the
  // heading can appear before the video has loaded its metadata.
  await expect(page.getByRole("heading", { name: "生成完成" })).toBeVisible({ timeout: 300_000 });
  const film = page.locator("video").first();
  await expect.poll(() => secondsOf(film)).toBeGreaterThan(8);
}

test("a product of a photo is written about, then filmed with an actor", async ({ phone }) => {
  // Triples the time limit of the test, since `shoot` alone may wait for minutes.
  test.slow();
  const page = await openEdition(phone, "13700000161");
  await button(page, "带货视频").first().click();
  await button(page, "选择或上传商品图片").click();
  await bring(page, "保温杯.jpg", "goods/thermos.jpg");
  await button(page, "下一步").click();
  await write(page);
  await expect(page.getByRole("textbox", { name: "商品卖点" })).toHaveValue(/保温杯/);
  await button(page, "下一步").click();
  await page
    .getByRole("radio", { name: /^选择模特/ })
    .first()
    .click();
  await button(page, "生成脚本").click();
  await write(page);
  // The dot does not match a line break, so the product has to be named in the spoken line itself.
  await expect(page.getByRole("textbox", { name: "带货脚本" })).toHaveValue(/口播：.*保温杯/);
  await shoot(page);
});

test("a favourite leads to its form, where an actor plays a part", async ({ phone }) => {
  test.slow();
  const page = await openEdition(phone, "13700000162");
  await button(page, "带货模版").click();
  await button(page, "看着镜头说跑鞋").click();
  await button(page, "收藏同款").click();
  await expect(button(page, "取消收藏")).toBeVisible();
  await button(page, "返回电商版").click();
  // Then the page below takes taps again.
  await expect(button(page, "看着镜头说跑鞋")).toBeFocused();
  await page.getByRole("tab", { name: "我的" }).click();
  // Anchored at the start, so that a button named 取消收藏 does not match.
  await button(page, /^收藏/).click();
  await button(page, "看着镜头说跑鞋").click();
  await button(page, "做同款").click();
  await page
    .getByRole("radio", { name: /^选择模特/ })
    .first()
    .click();
  await button(page, "选择或上传产品").click();
  await bring(page, "运动鞋.jpg", "goods/sneaker.jpg");
  await button(page, "✦ AI生成").click();
  await write(page);
  await shoot(page);
});
