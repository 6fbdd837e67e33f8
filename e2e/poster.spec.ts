import type { Page } from "@playwright/test";
import { agree, button, choose, expect, send, test } from "./phone";

const consent = "同意海报生成报价";
const confirm = "确认报价并生成海报";

test("makes a poster around a picture of the phone, and the next one like an example", async ({
  phone,
}) => {
  const page = await phone.start();
  await button(page, "创意海报").first().click();
  await phone.signIn(page, "13900000314");
  await choose(button(page, "添加海报图片"), "assets/icon.png");
  await button(page, "完成参考图选择").click();
  await page.getByRole("textbox", { name: "海报描述" }).fill("新品海报，标题“日常之外”");
  await agree(page, "生成海报", consent);
  await expect(page.getByText("海报设计 · 3:4 · 1张 · 1张参考图")).toBeVisible();
  await send(page, confirm);
  await expect(page.getByRole("img", { name: "生成的海报" })).toBeVisible();
  await button(page, "继续创作海报").click();

  await button(page, "海报示例 音乐节 31003").click();
  await button(page, "创作同款").click();
  await page.getByRole("checkbox", { name: consent }).click();
  await send(page, confirm);
  await expect(page.getByText("音乐节 · ")).toBeVisible();
  await expect(button(page, "继续创作海报")).toBeEnabled();
});

test("takes up the poster of a template after a restart", async ({ phone }) => {
  async function openTemplate(page: Page) {
    await page.getByRole("tab", { name: "同款" }).click();
    await button(page, "搜索同款").click();
    await page.getByRole("textbox").fill("桃花宴");
    await page.keyboard.press("Enter");
    await button(page, "桃花宴").click();
    await button(page, "创作同款").click();
  }
  let page = await phone.start();
  await openTemplate(page);
  await phone.signIn(page, "13900000315");
  await agree(page, "发送海报描述", consent);
  await send(page, confirm);

  page = await phone.start();
  await openTemplate(page);
  await expect(page.getByRole("heading", { name: "海报已生成" })).toBeVisible();
  await button(page, "继续创作海报").click();
  await expect(button(page, "编辑海报描述")).toBeEnabled();
});
