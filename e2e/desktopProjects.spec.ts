import type { Page } from "@playwright/test";
import { button, expect, type Phone, test } from "./phone";

const place = { capabilityId: "ai_compose", projectId: "project-sample-1-ai_compose-1" };

/** Signs in, and gives a way to ask the service as this page does. */
async function enter({ signIn }: Phone, page: Page, number?: string) {
  await page.getByRole("tab", { name: "我的" }).click();
  await button(page, "团队管理").click();
  const read = page.waitForRequest(/commerce\/workspace$/);
  await signIn(page, number);
  const request = await read;
  const headers = { Authorization: request.headers().authorization ?? "" };
  const root = request.url().replace("commerce/workspace", "");
  const { teamId } = await (await page.request.get(request.url(), { headers })).json();
  return async (path: string, fields: object) => {
    const data = { teamId, ...place, ...fields };
    const reply = await page.request.post(`${root}mobile/desktop/${path}`, { headers, data });
    expect(reply.ok()).toBe(true);
  };
}

async function openSettings(page: Page, section: string) {
  await button(page, "设置").first().click();
  await button(page, section).click();
}

test("a project is shared with another team, and taken back", async ({ phone, service }) => {
  const pair = async (ask: Awaited<ReturnType<typeof enter>>, number: string) => {
    const reply = await fetch(`${service}/_local/desktop/ticket?phone=${number}`);
    await ask("pair", await reply.json());
  };
  const owner = await phone.start();
  const askForOwner = await enter(phone, owner);
  await pair(askForOwner, "13800000001");
  await askForOwner("project-shares", { requestId: "0b1f6a52-6a5e-4c1b-9d1f-0d4b0a3f6c11" });
  await openSettings(owner, "工程共享记录");
  await button(owner, "查看AI成片工程共享记录").click();
  await button(owner, "核对项目工程共享 春茶上新短片").click();
  const code = await owner.getByText(/^[0-9a-f]{48}$/).textContent();
  await button(owner, "返回共享记录").click();
  await button(owner, "返回").click();

  const guest = await phone.startOther();
  const askForGuest = await enter(phone, guest, "13655550177");
  await pair(askForGuest, "13655550177");
  const requestId = "7c1f6a52-6a5e-4c1b-9d1f-0d4b0a3f6c11";
  await askForGuest("project-receives", { requestId, code });
  await openSettings(guest, "工程接收记录");
  await button(guest, "查看AI成片工程接收记录").click();
  await button(guest, "核对项目工程接收 春茶上新短片").click();
  await expect(guest.getByText("工程已接收到原电脑")).toBeVisible();

  await button(owner, "工程共享授权").click();
  await button(owner, "发出的授权").click();
  await button(owner, "撤销授权 春茶上新短片 · 用户0177的团队").click();
  await button(owner, "确认撤销这次授权").click();
  await expect(owner.getByText("已撤销这次团队授权")).toBeVisible();
  await button(owner, "返回授权列表").click();
  await expect(owner.getByText("暂无当前范围的共享授权")).toBeVisible();
  await button(guest, "核对原接收进度").click();
  await expect(guest.getByText("原工程授权或归档当前不可用")).toBeVisible();
});
