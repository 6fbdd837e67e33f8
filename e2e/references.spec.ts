import { agree, choose, expect, send, test } from "./phone";

test("a user steps into an example, pays for the film, and finds it in the library", async ({
  phone,
}) => {
  test.slow();
  let page = await phone.start();
  const button = (name: string) => page.getByRole("button", { name, exact: true });
  const prompt = () => page.getByRole("textbox", { name: "创意描述" });
  const choosePhoto = async (place: string) => {
    await choose(button(place), "assets/orlim-apk/portrait/validate.png");
  };
  await button("主角是我").click();
  await phone.signIn(page, "13700000428");
  await page.getByRole("tab", { name: "奇幻冒险" }).click();
  await button("熊猫师父").click();
  await button("去试试").click();
  await expect(prompt()).toHaveValue(/熊猫把竹子扔给他/);
  await choosePhoto("上传参考图1");
  await expect(page.getByText("参考图1 · validate.png")).toBeVisible();
  await prompt().fill("镜头慢慢推近，人物露出微笑");

  await agree(page, "生成视频", "同意参考视频生成报价");
  await expect(page.getByText("15秒 · 720p · 9:16 · 1张参考图")).toBeVisible();
  await send(page, "确认报价并生成参考视频");

  page = await phone.start();
  await button("主角是我").click();
  await button("保存到团队素材").click();
  await expect(page.getByText(/^已保存到团队素材 · 人生剧场/)).toBeVisible();
  await button("继续创作").click();
  await page.getByRole("button", { name: /^参考视频记录 / }).click();
  await button("查看原参考图").click();
  await expect(page.getByRole("dialog").getByAltText("参考图1")).toBeVisible();
  await button("返回参考视频记录").click();
  await button("返回创作页面").click();
  await expect(prompt()).toHaveValue("镜头慢慢推近，人物露出微笑");
});
