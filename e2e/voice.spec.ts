import { execFileSync } from "node:child_process";
import { writeFileSync } from "node:fs";
import { ffmpeg } from "../studio/studio";
import { button, choose, expect, test } from "./phone";

test("a recording becomes a voice of the team, and speaks", async ({
  phone,
  service,
}, testInfo) => {
  // Someone who says the same thing again and again.
  const spoken = await fetch(`${service}/@voices.tarvo.test/voices/140.mp3`);
  const words = testInfo.outputPath("words.mp3");
  writeFileSync(words, Buffer.from(await spoken.arrayBuffer()));
  const path = testInfo.outputPath("我的声音.wav");
  execFileSync(ffmpeg, ["-v", "error", "-stream_loop", "9", "-i", words, "-t", "12", path]);
  const page = await phone.start();
  const tap = (name: string) => page.getByRole("button", { name, exact: true }).click();
  await page.getByRole("button", { name: "全部", exact: true }).first().click();
  await tap("声音克隆");
  await phone.signIn(page, "13700000147");

  await tap("选择声音样本");
  await choose(button(page, "上传素材"), path);
  await expect(page.getByText("选择声音样本", { exact: true })).toBeHidden();
  await page.getByLabel("音色名称").fill("阿南");
  await page.getByRole("checkbox").click();
  await tap("核验样本并获取算力报价");
  await page.getByRole("checkbox", { name: "我已核对音色创建与普通算力消耗" }).click();
  await tap("确认创建音色");

  await tap("试听与配音");
  await page.getByRole("textbox", { name: "配音文案" }).fill("大家好，欢迎来到南巷茶铺。");
  await tap("获取配音算力报价");
  await page.getByRole("checkbox", { name: "我已核对配音内容与普通算力消耗" }).click();
  await tap("确认生成配音");
  await expect(page.getByText("已保存到当前团队素材，可试听、下载或导出。")).toBeVisible();
  await tap("播放生成音频");
  await expect(page.getByText(/0:00 \/ 0:0[2-9]/)).toBeVisible();
});
