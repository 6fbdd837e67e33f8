import type { Page } from "@playwright/test";
import { expect, test } from "./phone";

const story = `腊月里，老魏在街边收摊，草把子上只剩最后一串糖葫芦。
一个小女孩站在对面看了很久，她的口袋里只有三块钱。老魏把糖葫芦递给她，笑着说：“正好三块。”`;

async function agree(page: Page) {
  const confirm = page.getByRole("button", { name: "确认报价并开始本阶段" });
  await expect(confirm).toBeDisabled();
  await page.getByRole("checkbox", { name: "同意故事阶段算力报价" }).click();
  await confirm.click();
}

test("a chapter becomes a film, one agreed step after the other", async ({ phone }) => {
  const page = await phone.start();
  await page
    .getByRole("button", { name: /小说推文视频/ })
    .first()
    .click();
  await phone.signIn(page, "13700000041");
  await page.getByRole("textbox", { name: "故事内容" }).fill(story);
  await page.getByRole("radio", { name: "画风 3D卡通" }).click();
  await page.getByRole("button", { name: "生成视频" }).click();
  await agree(page);

  await page.getByRole("button", { name: "绘制全部角色" }).click();
  await agree(page);
  await expect(page.getByText("本阶段已完成")).toBeVisible();
  await expect(page.getByRole("button", { name: "预览角色1" })).toBeVisible();

  // The app is closed and opened again: the story is where it was.
  const later = await phone.start();
  await later
    .getByRole("button", { name: /小说推文视频/ })
    .first()
    .click();
  await later.getByRole("button", { name: "下一步：分镜绘制" }).click();
  await later.getByRole("button", { name: "绘制全部分镜与配音" }).click();
  await agree(later);
  await expect(later.getByText("本阶段已完成")).toBeVisible();
  await later.getByRole("button", { name: "合成视频" }).click();
  await agree(later);
  await expect(later.getByText("视频已生成并保存到作品")).toBeVisible();
  await expect(later.locator("video")).toHaveJSProperty("readyState", 4);
});
