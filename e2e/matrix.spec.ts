import { button, expect, test } from "./phone";

test("two videos go to an account, and one that failed is sent again", async ({
  phone,
  service,
}) => {
  const number = "13655550322";
  const page = await phone.start();
  await button(page, "全部").first().click();
  await button(page, "矩阵分发").click();
  await phone.signIn(page, number);

  const { ticket } = await (await fetch(`${service}/_local/desktop/ticket?phone=${number}`)).json();
  await page.getByLabel("电脑一次性连接链接").fill(ticket);
  await button(page, "连接本人的电脑").click();
  await button(page, "所属矩阵项目").click();
  await page.getByRole("radio", { name: "春茶上新分发" }).click();
  await button(page, "发布视频").click();
  for (const name of ["冲泡特写", "茶山晨雾"])
    await page.getByRole("checkbox", { name: `${name}.mp4` }).click();
  await button(page, "完成").click();
  await button(page, "发布账号").click();
  await page.getByRole("checkbox", { name: "南巷茶馆", exact: true }).click();
  await button(page, "完成").click();
  await page.getByLabel("矩阵视频标题").fill("春茶上新");
  await button(page, "核对发布方案").click();
  await page.getByRole("checkbox", { name: "同意矩阵发布" }).click();
  await fetch(`${service}/_local/desktop`, {
    method: "POST",
    body: JSON.stringify({ mishap: "publish_failed" }),
  });
  await button(page, "确认并开始发布").click();
  await button(page, "重试视频 1").click();
  await button(page, "确认重试此视频").click();
  await expect(page.getByText("平台已受理")).toHaveCount(3);
});
