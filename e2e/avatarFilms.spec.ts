/*
 * Orders a film from a saved face, restarts the app while the desktop is offline, and opens the
 * finished film once the desktop is back. The desktop is switched off only after the task is seen
 * running, so the interruption hits work already begun. After the restart the same task is asked
 * for, and no second one is ordered.
 */
import { button, expect, secondsOf, test } from "./phone";
import { changeDesktop, ticketFor } from "./service";
import { letSpeak } from "./speakingFace";

test("a saved face speaks a finished sound, with the computer off for a while", async ({
  phone,
  service,
}) => {
  const number = "13655550324";
  let page = await phone.start();
  // Reads `page` at each call, so it also works on the page that replaces the first one after the
  // restart.
  const open = async () => {
    await button(page, "全部").first().click();
    await button(page, "分身成片").click();
  };
  const turn = (isOn: boolean) => changeDesktop(service, { isOn });
  await open();
  await phone.signIn(page, number);

  await button(page, "连接执行电脑").click();
  await page.getByLabel("分身执行电脑一次性链接").fill(await ticketFor(service, number));
  await button(page, "连接本人电脑").click();
  await expect(page.getByText(/· 在线/)).toBeVisible();
  await button(page, "返回分身配置").click();

  await letSpeak(page, "讲解员");
  await expect(page.getByText("电脑正在处理")).toBeVisible();
  await turn(false);
  await expect(page.getByText(/当前离线/)).toBeVisible();

  page = await phone.start();
  await open();
  await expect(page.getByText(/当前离线/)).toBeVisible();
  await turn(true);
  await button(page, "核对原任务状态").click();
  await button(page, "预览 春茶上新口播·讲解员·分身成片.mp4").click({ timeout: 120_000 });
  const film = page.locator("video");
  await expect.poll(() => secondsOf(film)).toBeGreaterThan(8);
});
