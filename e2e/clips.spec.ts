/*
 * Leads a clip from project and materials through a plan and a budget to the finished film. The
 * materials are one newly uploaded film and five pictures. The desktop is switched off once it is
 * seen working, so the interruption hits a task it already has. When it is back, the state of that
 * task is asked for and nothing is ordered twice.
 */
import { button, choose, expect, test } from "./phone";
import { changeDesktop, ticketFor } from "./service";

test("a clip goes from its plan to the team's files, with the computer off for a while", async ({
  phone,
  service,
}) => {
  const number = "13655550321";
  const page = await phone.start();
  const turn = (isOn: boolean) => changeDesktop(service, { isOn });
  await button(page, "全部").first().click();
  await button(page, "AI成片").click();
  await phone.signIn(page, number);

  await button(page, "连接执行电脑").click();
  await page.getByLabel("电脑一次性连接链接").fill(await ticketFor(service, number));
  await button(page, "连接本人的电脑").click();
  await button(page, "选择创作项目").click();
  await page.getByRole("radio", { name: "春茶上新短片" }).click();

  await button(page, "创作素材").click();
  await button(page, "从团队素材添加 ›").click();
  await button(page, "选择或上传团队素材").click();
  // Zero lifts the time limit of this request. The limit of the whole test still holds.
  const film = await page.request.get(`${service}/@assets.tarvo.test/avatars/1.mp4`, {
    timeout: 0,
  });
  const greeting = { name: "店长问好.mp4", mimeType: "video/mp4", buffer: await film.body() };
  await choose(button(page, "上传素材"), greeting);
  // The film was uploaded to the team's files, so the desktop's catalogue is refreshed before the
  // film is looked for there.
  await button(page, "更新电脑素材目录").click();
  await page.getByRole("checkbox", { name: "店长问好.mp4" }).click();
  for (const name of ["明前龙井", "茶席一角", "春茶礼盒", "茶点搭配", "采茶时节"])
    await page.getByRole("checkbox", { name: `${name}.jpg` }).click();
  await button(page, "完成").click();
  await page.getByLabel("成片文案要求").fill("介绍明前龙井，清明前手工采摘，回甘持久");
  await button(page, "配音音色").click();
  await page.getByRole("radio", { name: "温柔女声" }).click();
  await button(page, "生成成片方案").click();

  await page.getByLabel("普通算力预算上限").fill("5");
  await page.getByLabel("AIGC算力预算上限").fill("0");
  await button(page, "核对预算与团队余额").click();
  await button(page, "确认本次预算上限").click();
  await button(page, "按已确认预算开始成片").click();
  await expect(page.getByText("电脑正在处理")).toBeVisible();
  await turn(false);
  await expect(page.getByText(/当前离线/)).toBeVisible();
  await turn(true);
  await button(page, "核对原任务状态").click();
  // The wait of two minutes covers the rest of the work, as the button bears the name of the
  // finished film.
  await button(page, "预览 明前龙井成片.mp4").click({ timeout: 120_000 });
  await expect(button(page, "关闭预览")).toBeVisible();
});
