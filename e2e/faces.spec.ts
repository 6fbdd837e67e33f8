import { button, choose, expect, test } from "./phone";
import { changeDesktop, ticketFor } from "./service";
import { letSpeak } from "./speakingFace";

test("a film of a face becomes a likeness, with the computer off during a restart, and speaks", async ({
  phone,
  service,
}) => {
  const number = "13655550325";
  let page = await phone.start();
  const turn = (isOn: boolean) => changeDesktop(service, { isOn });
  const openTool = async () => {
    await button(page, "全部").first().click();
    await button(page, "形象克隆").click();
  };
  await openTool();
  await phone.signIn(page, number);

  await button(page, "执行电脑").click();
  await page.getByLabel("形象执行电脑一次性链接").fill(await ticketFor(service, number));
  await button(page, "连接本人电脑").click();
  await button(page, "所属项目").click();
  await page.getByRole("radio", { name: "店长形象" }).click();

  await button(page, "选择形象素材").click();
  const film = await page.request.get(`${service}/@assets.tarvo.test/avatars/1.mp4`, {
    timeout: 0,
  });
  const face = { name: "店长.mp4", mimeType: "video/mp4", buffer: await film.body() };
  await choose(button(page, "上传素材"), face);
  await expect(button(page, "上传素材")).toBeHidden();
  await page.getByRole("checkbox").click();
  await page.getByLabel("参考形象名称").fill("店长小周");
  await turn(false);
  await button(page, "确认并保存参考形象").click();
  await expect(page.getByText("电脑当前离线，开机后自动继续")).toBeVisible();

  page = await phone.start();
  await openTool();
  await expect(page.getByText("电脑当前离线，开机后自动继续")).toBeVisible();
  await turn(true);
  await expect(page.getByText("参考形象已保存")).toBeVisible();
  await button(page, "创建另一个形象").click();
  await button(page, "项目形象").click();
  await expect(page.getByText("店长小周")).toBeVisible();

  page = await phone.start();
  await button(page, "全部").first().click();
  await button(page, "分身成片").click();
  await letSpeak(page, "店长小周");
  await expect(button(page, "预览 春茶上新口播·店长小周·分身成片.mp4")).toBeVisible();
});
