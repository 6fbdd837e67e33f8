import { expect, send, test } from "./phone";

test("a song is written, sung and played, and is in the library after a restart", async ({
  phone,
}) => {
  test.slow();
  let page = await phone.start();
  await page.getByRole("button", { name: "主题写歌" }).first().click();
  await phone.signIn(page, "13700000318");
  await page.getByRole("radio", { name: "歌曲风格 民谣" }).click();
  await page.getByRole("radio", { name: "歌手性别 女声" }).click();
  await page.getByRole("textbox", { name: "歌曲主题" }).fill("写给十年后的自己");
  await page.getByRole("button", { name: "开始创作" }).click();
  await expect(page.getByText("民谣 · 女声")).toBeVisible();
  await page.getByRole("checkbox", { name: "同意音乐生成报价" }).click();
  await send(page, "确认并开始创作");

  page = await phone.start();
  await page.getByRole("button", { name: "主题写歌" }).first().click();
  await page.getByRole("button", { name: "播放音乐" }).click();
  await expect(page.getByRole("button", { name: "暂停音乐" })).toBeVisible();
  await expect(page.getByText("【主歌1】")).toBeVisible();
  await page.getByRole("button", { name: "继续创作" }).click();
  await expect(page.getByRole("button", { name: /^音乐记录/ })).toBeVisible();
  await page.getByRole("button", { name: "返回音乐创作" }).click();
  const restored = page.getByRole("textbox", { name: "歌曲主题" });
  await expect(restored).toHaveValue("写给十年后的自己");
  await expect(restored).toBeEditable();
});
