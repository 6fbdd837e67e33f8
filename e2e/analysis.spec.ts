/*
 * Takes a generated film through upload, budget, analysis and scene playback. The film is built so
 * that the expected result is known beforehand: three scenes and six seconds. The desktop goes
 * offline just before the analysis is started and comes back afterwards, so the waiting task has
 * to be picked up by asking for its state.
 */
import { execFileSync } from "node:child_process";
import { ffmpeg } from "../studio/studio";
import { button, choose, expect, test } from "./phone";
import { changeDesktop, ticketFor } from "./service";

/** Three colours, each for two seconds. */
function film(): Buffer {
  const colours = ["red", "blue", "green"].map((name) => `-f lavfi -i color=${name}:s=90x160:d=2`);
  const joined = "-filter_complex [0][1][2]concat=n=3,format=yuv420p";
  // An ordinary MP4 needs an output that can seek, which a pipe cannot. Fragments with an empty
  // index at the front can be written straight through.
  const written = "-c:v libx264 -movflags frag_keyframe+empty_moov -f mp4 pipe:1";
  // The parts are joined and split again at each space, so no single argument may contain one.
  return execFileSync(ffmpeg, ["-v error", ...colours, joined, written].join(" ").split(" "));
}

test("a film of the team is taken apart, and its scenes are played from the list", async ({
  phone,
  service,
}) => {
  const number = "13655550323";
  const page = await phone.start();
  const turn = (isOn: boolean) => changeDesktop(service, { isOn });
  await button(page, "智能解析").first().click();
  await phone.signIn(page, number);

  await page.getByLabel("解析电脑连接链接").fill(await ticketFor(service, number));
  await button(page, "连接本人电脑").click();
  await button(page, "所属解析项目").click();
  await page.getByRole("radio", { name: "热门短片拆解" }).click();
  await page.getByText("选择或上传参考视频").click();
  await choose(button(page, "上传素材"), {
    name: "探店.mp4",
    mimeType: "video/mp4",
    buffer: film(),
  });
  await expect(page.getByText("点击更换视频")).toBeVisible({ timeout: 30_000 });
  await button(page, "智能解析").click();

  await page.getByLabel("普通算力预算上限").fill("5");
  await page.getByLabel("AIGC算力预算上限").fill("0");
  await button(page, "核对预算与团队余额").click();
  await button(page, "确认本次预算上限").click();
  await turn(false);
  await button(page, "按已确认预算开始解析").click();
  await expect(page.getByText(/当前离线/)).toBeVisible();
  await turn(true);
  await button(page, "核对原任务状态").click();
  await button(page, "查看分镜与口播").click({ timeout: 120_000 });
  await expect(page.getByText("3 个分镜 · 00:06")).toBeVisible();

  await button(page, "预览分镜 2").click();
  await button(page, "准备原视频预览").click();
  await page.getByRole("radio", { name: "播放分镜 3" }).click({ timeout: 60_000 });
  const second = () =>
    page.locator("video").evaluate((video: HTMLVideoElement) => video.currentTime);
  // The third colour starts after 2 + 2 = 4 seconds, so a position above 4 lies in scene 3.
  await expect.poll(second).toBeGreaterThan(4);
});
