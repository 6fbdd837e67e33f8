import { agree, choose, expect, secondsOf, send, test } from "./phone";

test("a photo of the phone says what was written", async ({ phone }) => {
  let page = await phone.start();
  const button = (name: string | RegExp) => page.getByRole("button", { name }).first();
  await button("照片数字人").click();
  await phone.signIn(page, "13700000346");
  await button("添加数字人照片").click();
  await button("添加角色").click();
  await button("选择照片").click();
  const face = await page.request.get(
    new URL("/@assets.tarvo.test/characters/3.jpg", page.url()).href,
  );
  const photo = { name: "阿南.jpg", mimeType: "image/jpeg", buffer: await face.body() };
  await choose(button("确定"), photo);
  await button("保存角色").click();
  await expect(page.getByRole("radio", { name: "角色 阿南.jpg" })).toBeChecked();

  await page
    .getByRole("textbox", { name: "数字人口播文案" })
    .fill("大家好，新茶到了，进来喝一杯吧。");
  await agree(page, "立即生成", "同意全部文案配音报价");
  await button("确认报价并开始配音").click();
  await agree(page, "继续生成照片数字人", "同意照片数字人全部报价");
  await send(page, "确认报价并制作数字人");

  page = await phone.start();
  await button("照片数字人").click();
  await button("播放数字人成片").click();
  const film = page.locator("video[controls]");
  await expect.poll(() => secondsOf(film)).toBeGreaterThan(2);
  await button("关闭预览").click();
  await button("继续照片数字人").click();
  await expect(button(/^照片数字人记录/)).toBeVisible();
});
