import { agree, choose, expect, send, test } from "./phone";

test("a photo gets a stronger body, through a restart, and its record can be hidden", async ({
  phone,
}) => {
  test.slow();
  let page = await phone.start();
  await page.getByRole("button", { name: "照片增肌" }).first().click();
  await phone.signIn(page, "13700000308");
  await page.getByRole("radio", { name: "健美冠军" }).click();
  await page.getByRole("button", { name: "立即生成" }).click();
  await expect(page.getByRole("alert")).toHaveText("请添加照片");
  await choose(
    page.getByRole("button", { name: "添加照片" }),
    "assets/orlim-apk/portrait/validate.png",
  );
  await page.getByAltText("增肌参考照片").waitFor();
  await agree(page, "立即生成", "同意增肌生成报价");
  await send(page, "确认报价并增肌图片");

  page = await phone.start();
  await page.getByRole("button", { name: "照片增肌" }).first().click();
  await expect(page.getByText("增肌已完成")).toBeVisible();
  await page.getByRole("button", { name: "保存到相册" }).click();
  await expect(page.getByText("已添加到系统相册。")).toBeVisible();
  await page.getByRole("button", { name: "继续增肌图片" }).click();

  await page.getByRole("button", { name: /^增肌记录 / }).click();
  await expect(page.getByAltText("增肌生成结果")).toBeVisible();
  await page.getByRole("button", { name: "返回增肌记录" }).click();
  await page.getByRole("button", { name: "管理生成记录" }).click();
  await page.getByRole("checkbox", { name: /^增肌记录 / }).click();
  await page.getByRole("button", { name: "删除选中记录" }).click();
  await page.getByRole("button", { name: "确认删除增肌记录" }).click();
  await expect(page.getByText("暂无内容")).toBeVisible();
});
