import type { Page } from "@playwright/test";
import { button, expect, type Phone, test } from "./phone";

/** The account page leads guests to the sign-in first. */
async function openPage({ signIn }: Phone, page: Page, name: string, number?: string) {
  await page.getByRole("tab", { name: "我的" }).click();
  await button(page, name).click();
  await signIn(page, number);
  await button(page, name).click();
}

test("someone joins by a code, loses the right to create while at it, and is taken out", async ({
  phone,
  service,
}) => {
  // Whoever used the service before may have left the account in another team.
  await fetch(`${service}/_local/reset`, { method: "POST" });
  const owner = await phone.start();
  await openPage(phone, owner, "成员管理");
  await button(owner, "邀请成员").click();
  await button(owner, "生成邀请码").click();
  const code = await owner.getByText(/^[0-9a-f]{48}$/).textContent();
  await button(owner, "关闭团队邀请码").click();

  const guest = await phone.startOther();
  await openPage(phone, guest, "团队管理", "13655550188");
  await button(guest, "加入团队").click();
  await guest.getByLabel("团队邀请码").fill(code ?? "");
  await button(guest, "验证并加入").click();
  await expect(guest.getByText("已加入团队")).toBeVisible();
  await button(guest, "切换到南巷茶铺电商部").click();
  await expect(guest.getByText("用户0188")).toBeVisible();

  await guest.getByRole("tab", { name: "首页" }).click();
  await button(guest, "AI绘图").click();
  await button(guest, "展开图片描述").click();
  await guest.getByRole("textbox", { name: "输入图片描述" }).fill("雪山下的湖边木屋");
  await button(guest, "生成").click();
  await guest.getByRole("checkbox", { name: "同意图片生成报价" }).click();

  const openGuest = async () => {
    await button(owner, "搜索成员").click();
    await owner.getByLabel("成员搜索词").fill("0188");
    await button(owner, "查找").click();
    await button(owner, "管理成员用户0188").click();
  };
  await openGuest();
  await owner.getByRole("radio", { name: "只读成员" }).click();
  await button(owner, "保存角色与权限").click();
  await expect(owner.getByText("成员权限已保存")).toBeVisible();
  await button(guest, "确认报价并生成").click();
  await expect(guest.getByText("当前团队未授予创作权限，请联系团队管理员")).toBeVisible();

  await openGuest();
  await button(owner, "移出团队").click();
  await button(owner, "确认移出 用户0188").click();
  await expect(owner.getByText("成员已移出")).toBeVisible();
  await guest.reload();
  await guest.getByRole("tab", { name: "我的" }).click();
  await expect(button(guest, "切换团队")).toHaveText(/用户0188的团队/);
});
