import { expect, send, test } from "./phone";

test("a text is spoken over music, and is in the library after a restart", async ({ phone }) => {
  test.slow();
  let page = await phone.start();
  await page.getByRole("button", { name: "文案配音" }).first().click();
  await phone.signIn(page, "13700000324");
  await page.getByRole("textbox", { name: "配音文本" }).fill("清晨的第一缕阳光，落在窗台的花上。");
  await page.getByRole("button", { name: "一键配音" }).click();
  await page.getByRole("radio", { name: "文本配音员早安心语" }).click();
  await page.getByRole("radio", { name: "配音背景音乐悬疑解密" }).click();
  await page.getByRole("button", { name: "开始配音" }).click();
  await expect(page.getByText("早安心语 · 悬疑解密")).toBeVisible();
  await page.getByRole("checkbox", { name: "同意全部文案配音报价" }).click();
  await send(page, "确认报价并开始配音");

  page = await phone.start();
  await page.getByRole("button", { name: "文案配音" }).first().click();
  await expect(page.getByText("配音已完成")).toBeVisible();
  await page.getByRole("button", { name: "播放配音" }).click();
  await expect(page.getByText(/^清晨的第一缕阳光.*\.wav$/)).toBeVisible();
  await expect(page.getByRole("button", { name: "暂停" })).toBeVisible();
  await page.getByRole("button", { name: "继续文案配音" }).click();
  const restored = page.getByRole("textbox", { name: "配音文本" });
  await expect(restored).toHaveValue("清晨的第一缕阳光，落在窗台的花上。");
  await expect(restored).toBeEditable();
});
