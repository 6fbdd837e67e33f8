import type { Page } from "@playwright/test";
import { button, expect, test } from "./phone";

const portrait = "assets/orlim-apk/portrait/validate.png";
const oldPhoto = "assets/orlim-apk/repair/ic_repair_before.jpg";

async function choose(page: Page, name: string, file: string) {
  const choosing = page.waitForEvent("filechooser");
  await button(page, name).click();
  await (await choosing).setFiles(file);
}

async function agree(page: Page, consent: string, confirm: string) {
  await page.getByRole("checkbox", { name: consent }).click();
  await button(page, confirm).click();
}

test("someone is cut out of a photo and taken into a poster", async ({ phone }, testInfo) => {
  let page = await phone.start();
  await button(page, "AI抠图").first().click();
  await phone.signIn(page, "13900000316");
  await choose(page, "添加图片", portrait);
  await expect(page.getByAltText("抠图原图")).toBeVisible();
  await button(page, "开始抠图").click();
  await agree(page, "同意原照片抠图确认", "确认并开始抠图");
  await expect(page.getByRole("heading", { name: "抠图已完成" })).toBeVisible();
  const saving = page.waitForEvent("download");
  await button(page, "保存到相册").click();
  const cutout = testInfo.outputPath("cutout.png");
  await (await saving).saveAs(cutout);
  await button(page, "继续抠图").click();
  await expect(button(page, /^抠图记录 /)).toBeVisible();

  page = await phone.start();
  await button(page, "创意海报").first().click();
  await choose(page, "添加海报图片", cutout);
  await button(page, "完成参考图选择").click();
  await page.getByRole("textbox", { name: "海报描述" }).fill("新品海报，标题“日常之外”");
  await button(page, "生成海报").click();
  await agree(page, "同意海报生成报价", "确认报价并生成海报");
  await expect(page.getByRole("img", { name: "生成的海报" })).toBeVisible();
});

test("a photo gets more around it, where the user wants it", async ({ phone }) => {
  const page = await phone.start();
  await button(page, "AI扩图").first().click();
  await phone.signIn(page, "13900000317");
  await choose(page, "添加图片", portrait);
  await page.getByRole("tab", { name: "自由扩图" }).click();
  await page.getByRole("radio", { name: "扩图比例 16:9" }).click();
  const canvas = await page.getByLabel("拖动原图位置").boundingBox();
  const { x = 0, y = 0, width = 0, height = 0 } = canvas ?? {};
  await page.mouse.move(x + width / 2, y + height / 2);
  await page.mouse.down();
  await page.mouse.move(x, y + height / 2, { steps: 4 });
  await page.mouse.up();
  await button(page, "开始扩图").click();
  await expect(page.getByText("自由扩图 · 16:9 · 原图位置(-1,0)")).toBeVisible();
  await agree(page, "同意扩图生成报价", "确认报价并开始扩图");
  await expect(page.getByRole("heading", { name: "扩图已完成" })).toBeVisible();
  await button(page, "继续扩图").click();
  await button(page, /^扩图记录 /).click();
  await expect(page.getByAltText("扩图生成结果")).toBeVisible();
});

test("an old photo is repaired, and another one takes its place", async ({ phone }) => {
  const page = await phone.start();
  await button(page, "老照片修复").first().click();
  await phone.signIn(page, "13900000309");
  await choose(page, "立即体验", oldPhoto);
  await agree(page, "同意修复生成报价", "确认报价并修复图片");
  await expect(page.getByRole("heading", { name: "修复已完成" })).toBeVisible();
  await button(page, "继续修复图片").click();
  await button(page, "返回创作页面").click();
  // The page that slides out still holds the focus.
  await expect(button(page, "返回创作页面")).toBeHidden();
  await choose(page, "更换修复原图", portrait);
  await expect(page.getByText("原图：validate.png")).toBeVisible();
});
