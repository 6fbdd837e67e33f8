/*
 * Sends instructions to the assistant, changes its model, voice and nickname, and starts the app
 * again to find the three choices kept. The notices it expects are those of task and voice
 * services that are unavailable. Signing in happens once, so the second start relies on what the
 * first one stored.
 */
import { choose, expect, test } from "./phone";

test("the assistant takes an instruction with a picture, and keeps its settings over a restart", async ({
  phone,
}) => {
  const page = await phone.start();
  const button = (name: string) => page.getByRole("button", { name, exact: true });
  // The locator has to match a single alert and its whole text, so a second alert left on the page
  // fails the check too.
  const notice = (text: string) => expect(page.getByRole("alert")).toHaveText(text);
  await button("Tarvo AI 助手").click();
  await phone.signIn(page, "13700000300");

  await button("视频创作").click();
  await button("写一个三十秒的反转小剧场脚本").click();
  await button("发送指令").click();
  await notice("当前助手任务服务暂不可用，请稍后再试");

  await button("助手指令").click();
  const editor = page.getByLabel("编辑助手指令");
  await expect(editor).toBeFocused();
  await button("添加编辑器附件").click();
  await choose(button("相册"), "assets/home/drama.jpg");
  // Two spaces beside an attached picture: neither blank text nor the picture alone counts as an
  // instruction.
  await editor.fill("  ");
  await button("发送编辑器指令").click();
  await notice("请输入指令");

  await button("编辑器模型设置").click();
  await page.getByRole("radio", { name: "联网模型" }).click();
  await button("返回助手设置").click();
  await expect(page.getByText("模型：联网模型")).toBeVisible();
  await page.keyboard.press("Escape");
  await button("移除助手附件").click();
  await expect(button("移除助手附件")).toBeHidden();

  await button("任务列表").click();
  await button("助手设置").click();
  await button("声音").click();
  await button("试听元气少女").click();
  await notice("当前声音试听服务暂不可用，请稍后再试");
  // Trying a voice must not select it. The former voice stays checked until the other radio button
  // is tapped.
  await expect(page.getByRole("radio", { name: "柔美女友" })).toBeChecked();
  await page.getByRole("radio", { name: "元气少女" }).click();
  await button("返回助手设置").click();
  await button("AI昵称").click();
  await page.getByLabel("助手昵称").fill(" 小塔 ");
  await button("确定").click();
  await button("返回助手").click();
  await expect(page.getByText("小塔", { exact: true })).toBeVisible();

  const again = await phone.start();
  await again.getByRole("button", { name: "Tarvo AI 助手" }).click();
  await expect(again.getByText("小塔", { exact: true })).toBeVisible();
  await again.getByRole("button", { name: "任务列表" }).click();
  await again.getByRole("button", { name: "助手设置" }).click();
  await expect(again.getByText("元气少女")).toBeVisible();
  await expect(again.getByText("联网模型")).toBeVisible();
});
