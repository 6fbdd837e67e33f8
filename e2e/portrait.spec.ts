import type { Page } from "@playwright/test";
import { agree, choose, expect, send, test } from "./phone";

const photo = "assets/orlim-apk/portrait/validate.png";

async function order(page: Page) {
  await page.getByRole("button", { name: "添加写真照片" }).click();
  await choose(page.getByRole("button", { name: "同意上传照片" }), photo);
  await page.getByAltText("写真原照片").waitFor();
  // The upload slides away.
  await expect(page.getByRole("button", { name: "返回写真页面" })).toBeHidden();
  await agree(page, "立即制作", "同意写真生成报价");
  await send(page, "确认报价并写真图片");
}

async function finish(page: Page) {
  await expect(page.getByText("写真已完成")).toBeVisible();
  await expect(page.getByAltText("写真生成结果")).toBeVisible();
  await page.getByRole("button", { name: "继续写真图片" }).click();
}

test("a portrait survives a restart in the middle, and a template makes the next one", async ({
  phone,
}) => {
  test.slow();
  let page = await phone.start();
  await page.getByRole("button", { name: "人像写真" }).first().click();
  await phone.signIn(page, "13700000307");
  await page.getByRole("button", { name: "大唐贵妃（130006）" }).first().click();
  await order(page);

  page = await phone.start();
  await page.getByRole("button", { name: "人像写真" }).first().click();
  await finish(page);
  await expect(page.getByText("大唐贵妃 · 已完成")).toBeVisible();

  page = await phone.start();
  await page.getByRole("tab", { name: "同款" }).click();
  await page.getByRole("button", { name: "展开全部同款频道" }).click();
  await page.getByRole("button", { name: "同款频道 仙侠国风写真" }).click();
  await page.getByRole("button", { name: "长安月下人" }).first().click();
  await page.getByRole("button", { name: "创作同款" }).click();
  await order(page);
  await finish(page);
  const records = page.getByRole("button", { name: /^写真记录 / });
  await expect(records).toHaveCount(2);
  await page.getByRole("button", { name: "管理写真记录" }).click();
  await page
    .getByRole("checkbox", { name: /^选择写真记录 / })
    .filter({ hasText: "大唐贵妃" })
    .click();
  await page.getByRole("button", { name: "删除选中写真记录" }).click();
  await expect(page.getByText("大唐贵妃 · 已完成")).toBeHidden();
});
