import { expect, test } from "./phone";

test("a text is written, kept as a script through a restart, and worked on", async ({ phone }) => {
  let page = await phone.start();
  await page.getByRole("button", { name: "更多功能" }).first().click();
  await page.getByRole("button", { name: "朋友圈文案创作" }).click();
  await phone.signIn(page, "13700000146");
  await page.getByLabel("朋友圈文案创作输入内容").fill("周末去露营，看到了满天星星");
  await page.getByRole("button", { name: "使用", exact: true }).click();
  await expect(page.getByLabel("每行的开头")).toContainText("露营");
  await page.getByRole("checkbox", { name: "同意文字创作报价" }).click();
  await page.getByRole("button", { name: "确认报价并生成文案" }).click();
  await expect(page.getByText("已保存到本账号与团队的脚本草稿")).toBeVisible();
  await page.getByRole("button", { name: "生成记录" }).click();
  await page.getByRole("button", { name: /^文字记录 / }).click();
  await expect(page.getByLabel("历史文字结果")).toContainText("满天星星");

  page = await phone.start();
  await page.getByRole("button", { name: "全部", exact: true }).first().click();
  await page.getByRole("button", { name: "脚本草稿" }).click();
  await page.getByRole("button", { name: "编辑草稿 朋友圈文案创作" }).click();
  await expect(page.getByLabel("脚本正文")).toHaveValue(/满天星星/);
  await page.getByLabel("脚本标题").fill("露营短片");
  await page.getByRole("button", { name: "保存修改" }).click();
  await expect(page.getByRole("button", { name: "编辑草稿 露营短片" })).toBeVisible();
  await expect(page.getByText("我的草稿 · 1")).toBeVisible();
});
