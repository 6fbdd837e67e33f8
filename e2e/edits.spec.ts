import type { Page } from "@playwright/test";
import { agree, button, choose, expect, send, test } from "./phone";

const portrait = "assets/orlim-apk/portrait/validate.png";
const oldPhoto = "assets/orlim-apk/repair/ic_repair_before.jpg";

/** For tools that ask for the price by themselves once there is a photo. */
async function confirm(page: Page, consent: string, name: string) {
  await page.getByRole("checkbox", { name: consent }).click();
  await send(page, name);
}

test("someone is cut out of a photo and taken into a poster", async ({ phone }, testInfo) => {
  let page = await phone.start();
  await button(page, "AI抠图").first().click();
  await phone.signIn(page, "13900000316");
  await choose(button(page, "添加图片"), portrait);
  await expect(page.getByAltText("抠图原图")).toBeVisible();
  await agree(page, "开始抠图", "同意原照片抠图确认");
  await send(page, "确认并开始抠图");
  await expect(page.getByRole("heading", { name: "抠图已完成" })).toBeVisible();
  const saving = page.waitForEvent("download");
  await button(page, "保存到相册").click();
  const cutout = testInfo.outputPath("cutout.png");
  await (await saving).saveAs(cutout);
  await button(page, "继续抠图").click();
  await expect(button(page, /^抠图记录 /)).toBeVisible();

  page = await phone.start();
  await button(page, "创意海报").first().click();
  await choose(button(page, "添加海报图片"), cutout);
  await button(page, "完成参考图选择").click();
  await page.getByRole("textbox", { name: "海报描述" }).fill("新品海报，标题“日常之外”");
  await agree(page, "生成海报", "同意海报生成报价");
  await send(page, "确认报价并生成海报");
  await expect(page.getByRole("img", { name: "生成的海报" })).toBeVisible();
});

test("a photo gets more around it, where the user wants it", async ({ phone }) => {
  const page = await phone.start();
  await button(page, "AI扩图").first().click();
  await phone.signIn(page, "13900000317");
  // The address of a photo can run out.
  const media = /@team\.media/;
  await page.route(media, (route) => route.abort());
  await choose(button(page, "添加图片"), portrait);
  await button(page, "重新读取原图").waitFor();
  await page.unroute(media);
  await button(page, "重新读取原图").click();
  await page.getByRole("tab", { name: "自由扩图" }).click();
  await page.getByRole("radio", { name: "扩图比例 16:9" }).click();
  const canvas = await page.getByLabel("拖动原图位置").boundingBox();
  const { x = 0, y = 0, width = 0, height = 0 } = canvas ?? {};
  await page.mouse.move(x + width / 2, y + height / 2);
  await page.mouse.down();
  await page.mouse.move(x, y + height / 2, { steps: 4 });
  await page.mouse.up();
  await agree(page, "开始扩图", "同意扩图生成报价");
  await expect(page.getByText("自由扩图 · 16:9 · 原图位置(-1,0)")).toBeVisible();
  await send(page, "确认报价并开始扩图");
  await expect(page.getByRole("heading", { name: "扩图已完成" })).toBeVisible();
  await button(page, "继续扩图").click();
  await button(page, /^扩图记录 /).click();
  await expect(page.getByAltText("扩图生成结果")).toBeVisible();
});

test("an old photo is repaired, and one without damage has no price", async ({ phone }) => {
  const page = await phone.start();
  await button(page, "老照片修复").first().click();
  await phone.signIn(page, "13900000309");
  await choose(button(page, "立即体验"), oldPhoto);
  await confirm(page, "同意修复生成报价", "确认报价并修复图片");
  await expect(page.getByRole("heading", { name: "修复已完成" })).toBeVisible();
  await button(page, "继续修复图片").click();
  await button(page, "返回创作页面").click();
  // The page that slides out still holds the focus.
  await expect(button(page, "返回创作页面")).toBeHidden();
  await choose(button(page, "更换修复原图"), portrait);
  await expect(page.getByText(/修复后几乎没有变化/)).toBeVisible();
});

test("a photo is changed after an example", async ({ phone }) => {
  const page = await phone.start();
  await button(page, "AI修图").first().click();
  await phone.signIn(page, "13900000311");
  await button(page, /^指令示例 修改背景/).click();
  await button(page, "创作同款").click();
  await choose(button(page, "上传图片"), portrait);
  await agree(page, "开始改图", "同意改图生成报价");
  await send(page, "确认报价并开始改图");
  await expect(page.getByRole("heading", { name: "改图已完成" })).toBeVisible();
  // Whoever leaves the tool finds its task where it was.
  await button(page, "返回首页并保留改图任务").click();
  await button(page, "AI修图").first().click();
  await button(page, "继续改图").click();
  await button(page, "返回改图页面").click();
  // The records slide away, and say what the page says.
  await expect(page.getByRole("dialog")).toBeHidden();

  const instruction = page.getByRole("textbox", { name: "修图指令" });
  await instruction.fill("让人物抬起右手打招呼");
  await button(page, "开始改图").click();
  await expect(page.getByText(/^还不懂“抬起”.*人的动作改不了/)).toBeVisible();
  await instruction.fill("长".repeat(10_001));
  await expect(page.getByText("修图指令最多10000个字")).toBeVisible();
  await expect(instruction).toHaveValue("让人物抬起右手打招呼");
});

test("a menu is translated where its words stand", async ({ phone, service }) => {
  const page = await phone.start();
  await button(page, "AI翻译").first().click();
  await phone.signIn(page, "13900000336");
  await button(page, "拍照翻译").click();
  await choose(button(page, "从相册选择翻译图片"), "e2e/files/menu.jpg");
  const faults = `${service}/_local/faults`;
  const unsaved = JSON.stringify({ method: "POST", path: "studio/save", kind: "lost", times: 99 });
  await fetch(faults, { method: "POST", body: unsaved });
  await confirm(page, "同意翻译生成报价", "确认报价并开始翻译");
  await button(page, "查看翻译记录").click();
  await fetch(faults, { method: "DELETE" });
  await button(page, "重试保存原翻译").click();
  await button(page, "返回拍照翻译").click();
  await expect(page.getByRole("img", { name: "翻译结果图片" })).toBeVisible();
});

test("an empty room is furnished in the style that the user chose", async ({ phone }) => {
  const page = await phone.start();
  await button(page, "AI装修").first().click();
  await phone.signIn(page, "13900000338");
  await button(page, "开始设计").click();
  await button(page, "客厅").click();
  const style = page.getByRole("radio", { name: "装修风格 北欧风" });
  await style.click();
  await button(page, /家装场景/).click();
  await button(page, "去设计").click();
  await expect(style).toBeChecked();
  await button(page, "上传装修照片").click();
  await choose(button(page, "相册选择"), "e2e/files/room.jpg");
  await expect(page.getByRole("img", { name: "装修照片" })).toBeVisible();
  await agree(page, "生成效果图", "同意装修生成报价");
  await send(page, "确认报价并开始装修");
  await expect(page.getByRole("heading", { name: "装修已完成" })).toBeVisible();
});
