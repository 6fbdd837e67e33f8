import { button, expect, test } from "./phone";
import { changeDesktop, ticketFor } from "./service";

test("videos go to six accounts; one that failed is sent again, and one in doubt is not", async ({
  phone,
  service,
}) => {
  const number = "13655550322";
  const page = await phone.start();
  const accepted = page.getByText("平台已受理", { exact: true });
  const tick = (name: string) => page.getByRole("checkbox", { name, exact: true }).click();
  const order = (mishap: string) => changeDesktop(service, { mishap });

  async function chooseAccounts(...names: string[]) {
    await button(page, "发布账号").click();
    for (const name of names) await tick(name);
    await button(page, "完成").click();
  }
  async function publish() {
    await button(page, "核对发布方案").click();
    await tick("同意矩阵发布");
    await button(page, "确认并开始发布").click();
  }

  await button(page, "全部").first().click();
  await button(page, "矩阵分发").click();
  await phone.signIn(page, number);
  await page.getByLabel("矩阵电脑连接链接").fill(await ticketFor(service, number));
  await button(page, "连接本人电脑").click();
  await button(page, "所属矩阵项目").click();
  await page.getByRole("radio", { name: "春茶上新分发" }).click();
  await button(page, "发布视频").click();
  for (const name of ["冲泡特写", "茶山晨雾", "礼盒展示"]) await tick(`${name}.mp4`);
  await button(page, "完成").click();
  await page.getByLabel("矩阵视频标题").fill("春茶上新");

  await chooseAccounts("南巷茶馆", "采茶人老周", "茶山见闻");
  await order("publish_failed");
  await publish();
  await button(page, "重试视频 1").click();
  await button(page, "确认重试此视频").click();
  await expect(accepted).toHaveCount(4);
  await button(page, "配置新的发布方案").click();

  await page.getByRole("tab", { name: "快手" }).click();
  await chooseAccounts("南巷茶馆日常");
  await order("publish_unconfirmed");
  await publish();
  await expect(accepted).toHaveCount(2);
  await expect(page.getByText(/为避免重复发布/)).toBeVisible();
  await expect(page.getByRole("button", { name: /^重试视频/ })).toHaveCount(0);
  await button(page, "停止后续发布").click();
  await button(page, "配置新的发布方案").click();

  await page.getByRole("tab", { name: "小红书" }).click();
  await chooseAccounts("南巷喝茶笔记");
  await publish();
  await expect(accepted).toHaveCount(4);
  await button(page, "配置新的发布方案").click();

  await page.getByRole("tab", { name: "视频号" }).click();
  await chooseAccounts("南巷茶馆视频号");
  await page.getByLabel("视频号短标题").fill("春茶上新第一天");
  await publish();
  await expect(accepted).toHaveCount(4);
  await button(page, "发布记录").click();
  await expect(page.getByRole("button", { name: "春茶上新" })).toHaveCount(4);
});
