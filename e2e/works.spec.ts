import { randomUUID } from "node:crypto";
import { button, expect, test } from "./phone";
import { signIn } from "./service";

/** The one who signs in later has ordered a film on another phone. */
async function orderFilm(service: string) {
  // Whoever used the service before may have left the account in another team.
  await fetch(`${service}/_local/reset`, { method: "POST" });
  const { send } = await signIn(service);
  const film = { model: "tarvo_film_lite", duration: 5, resolution: "480p", ratio: "9:16" };
  const order = { ...film, teamId: 1, prompt: "海边日落", entryProfileId: 301 };
  const { quoteToken } = await send("mobile/video/quote", order);
  await send("mobile/video/submit", { teamId: 1, requestId: randomUUID(), quoteToken });
}

test("a film from another phone is found, shared behind a PIN, and withdrawn", async ({
  phone,
  service,
}) => {
  await orderFilm(service);
  const page = await phone.start();
  await page.getByRole("tab", { name: "消息" }).click();
  await button(page, "登录查看消息").click();
  await phone.signIn(page);
  await page.getByRole("tab", { name: "消息" }).click();
  await button(page, /^任务消息 海边日落/).click();
  const ask = button(page, "核对这条任务");
  await expect(async () => {
    if (await ask.isVisible()) await ask.click();
    await expect(ask).toBeHidden({ timeout: 2000 });
  }).toPass();
  await button(page, "查看原创作记录").click();
  await expect(page.getByText("视频生成记录")).toBeVisible();

  // From the film to the records, to the page that made it, and back to where all of that began.
  const home = page.getByRole("tab", { name: "首页" });
  await expect(async () => {
    await page.keyboard.press("Escape");
    await expect(home).toBeVisible({ timeout: 1000 });
  }).toPass();
  await home.click();
  await button(page, "全部").click();
  await button(page, "我的作品 ›").click();
  // The sheet of all tools slides away, and shows the newest works too.
  await expect(page.getByLabel("全部功能", { exact: true })).toBeHidden();
  await button(page, /^海边日落/).click();
  await button(page, "分享成片").click();
  await button(page, "保存原视频以便分享").click();
  const check = button(page, "核对原视频保存");
  const pin = page.getByRole("checkbox", { name: "设置成片访问密码" });
  await expect(async () => {
    if (await check.isVisible()) await check.click();
    await expect(pin).toBeVisible({ timeout: 1000 });
  }).toPass();
  await pin.click();
  await page.getByLabel("成片分享访问密码").fill("4821");
  await page.getByRole("checkbox", { name: /^我已核对成片/ }).click();
  await button(page, "创建分享链接").click();
  await page.context().grantPermissions(["clipboard-read", "clipboard-write"]);
  await button(page, "复制分享链接").click();
  await expect(page.getByText("分享链接已复制。")).toBeVisible();

  const friend = await page.context().newPage();
  await friend.goto(await page.evaluate(() => navigator.clipboard.readText()));
  await friend.getByLabel("访问密码").fill("4821");
  await button(friend, "查看作品").click();
  await expect(friend.getByRole("heading", { name: "海边日落" })).toBeVisible();
  await expect
    .poll(() => friend.locator("video").evaluate((film: HTMLVideoElement) => film.videoWidth))
    .toBe(480);

  await button(page, "撤销分享链接").click();
  await button(page, "确认撤销分享").click();
  await expect(page.getByText("分享链接已撤销")).toBeVisible();
  await friend.reload();
  await expect(friend.getByRole("heading", { name: "链接已失效" })).toBeVisible();
});
