import { expect, test } from "./phone";

test("a guest browses templates, keeps one by signing in, and starts a drawing from another", async ({
  phone,
}) => {
  const page = await phone.start();
  const button = (name: string) => page.getByRole("button", { name, exact: true });
  await page.getByRole("tab", { name: "同款" }).click();
  const cards = page.getByText(/^♡ \d+$/);
  await expect(cards).toHaveCount(12);
  await cards.last().scrollIntoViewIfNeeded();
  await expect(cards).toHaveCount(24);

  await button("搜索同款").click();
  await page.getByRole("textbox", { name: "搜索同款" }).fill("没有这样的同款");
  await expect(page.getByText("没有找到相关同款")).toBeVisible();
  await page.getByRole("textbox", { name: "搜索同款" }).fill("猫咪");
  await page.keyboard.press("Enter");
  await button("猫咪做饭").click();
  await expect(page.getByText(/橘猫歪着头看向镜头/)).toBeVisible();
  const film = page.locator("video");
  await expect
    .poll(() => film.evaluate(({ currentTime }: HTMLVideoElement) => currentTime))
    .toBeGreaterThan(0);

  await button("收藏同款").click();
  await phone.signIn(page, "13700000500");
  await button("取消收藏同款").click();
  await expect(button("收藏同款")).toBeEnabled();
  await page.keyboard.press("Escape");
  await button("返回同款列表").click();

  await page.getByRole("tab", { name: "卡通精灵" }).click();
  await button("云朵邮差").click();
  await button("创作同款").click();
  await expect(page.getByText(/小邮差自己就是一朵软乎乎的云/).first()).toBeVisible();
});
