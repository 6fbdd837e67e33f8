import type { Page } from "@playwright/test";
import { agree, button, expect, send, test } from "./phone";

async function openTool(page: Page) {
  await button(page, "全部").click();
  await page
    .getByLabel("全部功能", { exact: true })
    .getByRole("button", { name: "AI短剧" })
    .click();
}

test("writes the words of a film, makes it through a restart, and keeps it", async ({ phone }) => {
  test.slow();
  let page = await phone.start();
  await openTool(page);
  await phone.signIn(page, "13900000405");
  await button(page, "👉点击让AI根据主题撰写剧本").click();
  await page.getByRole("textbox", { name: "短剧主题和风格" }).fill("外卖员其实是集团继承人");
  await agree(page, "生成", "同意创意描述报价");
  await button(page, "确认报价并生成文案").click();
  await button(page, "去使用").click();
  await expect(page.getByRole("textbox", { name: "视频提示词" })).toHaveValue(/外卖员/);

  await agree(page, "生成视频", "同意视频生成报价");
  await send(page, "确认报价并生成");

  page = await phone.start();
  await openTool(page);
  await button(page, "保存到团队素材").click();
  await button(page, "保存到相册").click();
  await expect(page.getByText("已添加到系统相册。")).toBeVisible();
  await button(page, "继续创作").click();
  await expect(page.getByRole("textbox", { name: "视频提示词" })).toHaveValue("");
});
