import type { Page } from "@playwright/test";
import { button, choose, expect, send, test } from "./phone";

/** Says yes to the price of a try-on and waits for its picture. */
async function wear(page: Page) {
  await button(page, "立即换装").click();
  await page.getByRole("checkbox", { name: "同意换装生成报价" }).click();
  await send(page, "确认报价并开始换装");
  await expect(page.getByText("换装已完成")).toBeVisible();
  await expect(page.getByAltText("换装生成结果")).toBeVisible();
  await button(page, "继续换装").click();
  await button(page, "返回服装商拍").click();
}

test("a garment from a photo is worn by a model of the catalog, then by a new one", async ({
  phone,
}) => {
  test.slow();
  const page = await phone.start();
  await button(page, "服装商拍").first().click();
  await phone.signIn(page, "13700000312");
  const address = new URL("/@assets.tarvo.test/fashion/clothes/sy1.jpeg", page.url());
  const photo = await (await page.request.get(address.href)).body();
  await button(page, "上传服装").click();
  await button(page, "上传服装").click();
  await choose(button(page, "相册选择"), {
    name: "短袖.jpg",
    mimeType: "image/jpeg",
    buffer: photo,
  });
  await expect(page.getByAltText("所选服装")).toBeVisible();
  await button(page, "预览模特mote2").click();
  await button(page, "去使用").click();
  await wear(page);

  await button(page, "替换模特").click();
  await button(page, "上传模特").click();
  await button(page, "AI生成模特").click();
  await button(page, "模特案例运动男模").click();
  await button(page, "生成同款").click();
  await button(page, "立即生成").click();
  await page.getByRole("checkbox", { name: "同意模特生成报价" }).click();
  await send(page, "确认报价并生成模特");
  await button(page, "去使用").click();
  await expect(page.getByRole("heading", { name: "服装商拍" })).toBeVisible();
  await wear(page);
  await button(page, "生成记录").click();
  await expect(button(page, /^换装记录 /)).toHaveCount(2);
});
