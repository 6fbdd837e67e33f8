import { readFileSync } from "node:fs";
import JSZip from "jszip";
import { expect, test } from "./phone";

test("a topic becomes an outline, and opens as a presentation", async ({ phone }) => {
  const page = await phone.start();
  await page.getByRole("button", { name: "PPT创作" }).first().click();
  await phone.signIn(page, "13700000323");
  await page.getByRole("button", { name: "年终述职报告" }).click();
  await page.getByRole("checkbox", { name: "同意PPT方案报价" }).click();
  await page.getByRole("button", { name: "确认报价并生成" }).click();

  const download = page.waitForEvent("download");
  await page.getByRole("button", { name: "下载PPT" }).click();
  const file = await download;
  expect(file.suggestedFilename()).toBe("年终述职报告.pptx");
  const presentation = await JSZip.loadAsync(readFileSync(await file.path()));
  const cover = await presentation.file("ppt/slides/slide1.xml")?.async("string");
  expect(cover).toContain("年终述职报告");
});
