import { agree, button, choose, expect, send, test } from "./phone";
import { readLedger } from "./service";

test("draws after a picture of the phone, through a restart, and goes on to the next", async ({
  phone,
}) => {
  let page = await phone.start();
  await button(page, "AI绘图").click();
  await phone.signIn(page);
  await button(page, "展开图片描述").click();
  await page.getByRole("textbox", { name: "输入图片描述" }).fill("雪山下的湖边木屋");
  await choose(button(page, "上传绘图参考图片"), "assets/icon.png");
  await expect(button(page, "移除绘图参考图片")).toBeVisible();
  await agree(page, "生成", "同意图片生成报价");
  await expect(page.getByRole("img", { name: "成品小样" })).toBeVisible();
  await send(page, "确认报价并生成");

  page = await phone.start();
  await button(page, "AI绘图").click();
  await expect(page.getByRole("img", { name: "已生成图片" })).toBeVisible();
  await button(page, "保存到相册").click();
  await expect(page.getByText("已添加到系统相册。")).toBeVisible();
  await button(page, "继续创作").click();
  await expect(page.getByRole("textbox", { name: "输入图片描述" })).toHaveValue("雪山下的湖边木屋");
});

test("charges once for an example whose order got no answer", async ({ phone, service }) => {
  const page = await phone.start();
  await button(page, "全部").click();
  await page.getByLabel("全部功能").getByRole("button", { name: "AI绘图" }).click();
  await phone.signIn(page, "13900000306");
  await button(page, "灵感示例 水晶桃子").click();
  await button(page, "创作同款").click();

  // A browser sends a request without an answer once more by itself.
  const fault = { method: "POST", path: "mobile/image/submit", kind: "reply-lost", times: 2 };
  await page.request.post(`${service}/_local/faults`, { data: fault });
  await agree(page, "生成", "同意图片生成报价");
  await button(page, "确认报价并生成").click();
  await expect(page.getByRole("heading", { name: "生成完成" })).toBeVisible();
  const { wallets } = await (await fetch(`${service}/_local/state`)).json();
  expect(await readLedger(service, wallets.at(-1).id)).toEqual(["reserve", "charge"]);
});
