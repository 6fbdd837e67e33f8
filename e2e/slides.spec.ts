import { readFileSync } from "node:fs";
import JSZip from "jszip";
import { expect, test } from "./phone";

test("a topic becomes an outline, is corrected, and opens as a presentation", async ({ phone }) => {
  const page = await phone.start();
  await page.getByRole("button", { name: "PPT创作" }).first().click();
  await phone.signIn(page, "13700000323");
  const agree = async () => {
    await page.getByRole("checkbox", { name: "同意PPT方案报价" }).click();
    await page.getByRole("button", { name: "确认报价并生成" }).click();
  };
  await page.getByRole("button", { name: "年终述职报告" }).click();
  await agree();
  await page.getByRole("button", { name: "修改大纲" }).click();
  const topic = page.getByLabel("输入PPT主题");
  await topic.fill((await topic.inputValue()).replaceAll("年终述职报告", "我的这一年"));
  await page.getByRole("button", { name: "发送PPT主题" }).click();
  await agree();
  const downloads = page.getByRole("button", { name: "下载PPT" });
  await expect(downloads).toHaveCount(2);

  const download = page.waitForEvent("download");
  await downloads.last().click();
  const file = await download;
  expect(file.suggestedFilename()).toBe("我的这一年.pptx");
  const presentation = await JSZip.loadAsync(readFileSync(await file.path()));
  const cover = await presentation.file("ppt/slides/slide1.xml")?.async("string");
  expect(cover).toContain("我的这一年");
});
