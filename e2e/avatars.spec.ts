/*
 * Makes a talking film from a template, using its example video, a new text and a synthesised
 * voice. Voice and film each have a quote that is confirmed separately. After a restart the same
 * template is opened without signing in, and the film has to be found there.
 */
import { agree, expect, secondsOf, send, test } from "./phone";

test("a person on a film says what a template has written, also after a restart", async ({
  phone,
}) => {
  let page = await phone.start();
  // A string matches any button whose name contains it, and the first match is taken.
  const button = (name: string | RegExp) => page.getByRole("button", { name }).first();
  const openTemplate = async () => {
    await page.getByRole("tab", { name: "同款" }).click();
    await button("搜索同款").click();
    await page.getByRole("textbox", { name: "搜索同款" }).fill("茶叶怎么挑不踩坑");
    await page.keyboard.press("Enter");
    await button("茶叶怎么挑不踩坑").click();
    await button("创作同款").click();
  };
  await openTemplate();
  await phone.signIn(page, "13700000327");
  await button("立即制作").click();
  await button(/^使用示例视频/).click();
  await expect(page.getByText("职场女主播.mp4")).toBeVisible();
  await button("AI主播配音").click();
  const script = page.getByRole("textbox", { name: "配音文案" });
  // Waiting for the template's own text first keeps it from arriving late and replacing the words
  // filled in next.
  await expect(script).toHaveValue(/茶/);
  await script.fill("买茶先看干茶，再闻香气，最后尝一口。");
  await button("合成音频").click();
  await page.getByRole("checkbox").click();
  await button("确认报价并开始配音").click();
  await button("使用此配音").click();
  await agree(page, "立即生成", "同意口播数字人全部报价");
  await send(page, "确认报价并制作口播数字人");

  page = await phone.start();
  await openTemplate();
  await button("播放口播数字人成片").click();
  const film = page.locator("video[controls]");
  // A video element knows its length only once its metadata has loaded, so the value is polled.
  await expect.poll(() => secondsOf(film)).toBeGreaterThan(2);
  await button("关闭预览").click();
  await button("继续口播数字人").click();
  await expect(button(/^口播数字人记录/)).toBeVisible();
});
