/*
 * Buys points from a service whose clock and payments the test steers through `_local`, then
 * spends some on a picture. A day's advance makes the chosen price outdated, and a further 31
 * minutes let the next order expire. The payment comes only after that and must still bring the
 * points. The list of entries at the end shows what was added and taken.
 */
import { button, expect, send, test } from "./phone";

test("points are bought at today's price, paid late, and spent", async ({ phone, service }) => {
  // `page` is declared further down, which works as long as nothing calls this before that line
  // has run.
  const control = async (path: string, data = {}) => {
    const reply = await page.request.post(`${service}/_local/${path}`, { data });
    expect(reply.ok()).toBe(true);
  };
  const page = await phone.start();
  await page.getByRole("tab", { name: "我的" }).click();
  await button(page, "充值 ›").click();
  await phone.signIn(page, "13900000517");
  await page.getByRole("tab", { name: "我的" }).click();
  await button(page, "充值 ›").click();

  const offer = page.getByRole("radio").filter({ hasText: "今日特价" });
  await offer.click();
  await page.getByRole("checkbox", { name: "同意购买规则" }).click();
  // The offer was chosen before the clock moved, so confirming it has to be refused and not
  // charged at another price.
  await control("clock", { advanceMs: 24 * 3600_000 });
  await button(page, "确认购买订单").click();
  await expect(page.getByText("商品价格已变化，请重新选择")).toBeVisible();

  await page.getByRole("radio", { name: "选择商品 AIGC 算力大容量包" }).click();
  await page.getByRole("checkbox", { name: "同意购买规则" }).click();
  await button(page, "确认购买订单").click();
  await expect(page.getByLabel("微信订单支付二维码")).toBeVisible();
  await control("clock", { advanceMs: 31 * 60_000 });
  await button(page, "查询支付与权益状态").click();
  await expect(page.getByText("订单详情 · 已过期")).toBeVisible();
  // The order is paid by its id, after the page has shown it as expired.
  const [order] = (await (await page.request.get(`${service}/_local/orders`)).json()).orders;
  await control(`orders/${order.id}/pay`);
  await button(page, "查询支付与权益状态").click();
  await expect(page.getByText(/^权益发放于/)).toBeVisible();
  await button(page, "返回我的").click();
  await expect(button(page, "查看 AIGC 算力明细")).toContainText("40,000");

  await page.getByRole("tab", { name: "首页" }).click();
  await button(page, "AI绘图").click();
  await button(page, "展开图片描述").click();
  await page.getByRole("textbox", { name: "输入图片描述" }).fill("雪山下的湖边木屋");
  await button(page, "生成").click();
  await page.getByRole("checkbox", { name: "同意图片生成报价" }).click();
  await send(page, "确认报价并生成");
  await expect(page.getByRole("heading", { name: "生成完成" })).toBeVisible();
  await page.keyboard.press("Escape");
  await page.getByRole("tab", { name: "我的" }).click();
  await button(page, "查看 AIGC 算力明细").click();
  // The check accepts one matching element only, so a second deduction would fail it.
  await expect(page.getByText(/^-\d+ 点$/)).toBeVisible();
  // Two entries of 20,000 make up the 40,000 seen above. A repeated grant would add a third.
  await expect(page.getByText("+20,000 点")).toHaveCount(2);
});
