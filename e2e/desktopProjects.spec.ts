/*
 * Follows a project through two teams: its owner shares it by code, a guest receives and copies
 * it, and the owner withdraws the permission. Then the owner tries to rename it while the same
 * account has already done so elsewhere. `openProjects` brings each phone to its projects and
 * returns a function that sends requests with that user's session. `renameElsewhere` uses the
 * owner's function to change the name behind the open form.
 */
import { randomUUID } from "node:crypto";
import type { Page } from "@playwright/test";
import { button, expect, type Phone, test } from "./phone";
import { ticketFor } from "./service";

/** Signs in, connects the computer and opens the user's projects. */
async function openProjects(phone: Phone, page: Page, service: string, number: string) {
  await button(page, "全部").first().click();
  await button(page, "AI成片").click();
  // Set up before signing in, because the request goes out on its own afterwards. It supplies both
  // the root of the service's paths and the user's authorization.
  const read = page.waitForRequest(/desktop\/connection/);
  await phone.signIn(page, number);
  const request = await read;
  // An address with `desktop/connection` leaves the part up to and including `desktop/`, to which
  // later paths are attached.
  const [root] = request.url().split("connection");
  const headers = { Authorization: request.headers().authorization ?? "" };

  await button(page, "连接执行电脑").click();
  await page.getByLabel("电脑一次性连接链接").fill(await ticketFor(service, number));
  await button(page, "连接本人的电脑").click();
  await button(page, "选择创作项目").click();
  await expect(page.getByRole("radio", { name: "春茶上新短片" })).toBeVisible();

  /** What the same user does on another phone. */
  return async (path: string, data?: object) => {
    const method = data ? "POST" : "GET";
    const reply = await page.request.fetch(`${root}${path}`, { method, headers, data });
    expect(reply.ok()).toBe(true);
    return reply.json();
  };
}

test("a project is made, shared, copied by another team, and taken back", async ({
  phone,
  service,
}) => {
  const [owner, guest] = [await phone.start(), await phone.startOther()];
  const name = "夏日冰茶短片";
  const elsewhere = await openProjects(phone, owner, service, "13655550176");
  await button(owner, "手机新建项目").click();
  await owner.getByLabel("手机新建项目名称").fill(name);
  await button(owner, "创建项目").click();
  await button(owner, "使用这个项目").click();
  await button(owner, "选择成片项目").click();
  await button(owner, `共享工程 ${name}`).click();
  await button(owner, "生成工程共享码").click();
  await button(owner, "确认生成共享码").click();
  const code = (await owner.getByText(/^[0-9a-f]{48}$/).textContent()) ?? "";

  await openProjects(phone, guest, service, "13655550177");
  await button(guest, "接收共享工程").click();
  // The code is entered with words in front of it, so the form has to pick out the 48 digits
  // itself.
  await guest.getByLabel("工程共享码").fill(`共享码：${code}`);
  await button(guest, "核对共享工程").click();
  await button(guest, "接收到授权电脑").click();
  await button(guest, "确认接收共享工程").click();
  await button(guest, "创建可编辑副本").click();
  // By now two buttons bear this name. Counting starts at zero, so `nth(1)` takes the second, not
  // the one tapped before.
  await button(guest, "创建可编辑副本").nth(1).click();
  await button(guest, "确认创建可编辑副本").click();
  await guest.getByText("返回项目列表").click();
  await expect(guest.getByRole("radio", { name: `${name} 副本` })).toBeVisible();

  await button(owner, "管理已授权团队").click();
  // The team is named after the last four digits of the guest's number: 13655550177 gives 0177.
  await button(owner, `撤销授权 ${name} · 用户0177的团队`).click();
  await button(owner, "确认撤销这次授权").click();
  await button(owner, "返回授权列表").click();
  await expect(owner.getByText("暂无当前范围的共享授权")).toBeVisible();
  await button(guest, "接收共享工程").click();
  await expect(guest.getByText("原工程授权或归档当前不可用")).toBeVisible();

  await button(owner, "返回工程共享").click();
  await button(owner, "返回项目列表").click();
  await button(owner, `修改项目名称 ${name}`).click();
  await owner.getByLabel("新的项目名称").fill("冰茶一号");
  // The form must know the old name and version before the rename elsewhere. If it loaded them
  // later, the save would find nothing changed.
  await expect(button(owner, "保存项目名称")).toBeEnabled();
  const place = await renameElsewhere(elsewhere, name);
  await button(owner, "保存项目名称").click();
  await expect(owner.getByText("原项目名称或版本已有变化")).toBeVisible();
  await button(owner, "停止本次改名").click();
  await button(owner, "确认停止改名").click();
  await owner.getByText("返回项目列表").click();
  // After the owner gives up, the name set elsewhere stands, not the one typed here.
  await expect(owner.getByRole("radio", { name: place.to })).toBeVisible();
});

/**
 * Returns only when the rename is `ready`, so the owner's save is sure to meet a changed project.
 */
async function renameElsewhere(ask: Awaited<ReturnType<typeof openProjects>>, from: string) {
  // The two steps up lead out of `desktop/` and the folder above it.
  const { teamId } = await ask("../../commerce/workspace");
  const { items } = await ask(`project-settings?teamId=${teamId}&q=${encodeURIComponent(from)}`);
  const place = { teamId, capabilityId: "ai_compose", projectId: items[0].id };
  // The id is made here so that the poll can ask about this very rename. Revision 1 holds because
  // the project has not been changed since it was made.
  const wish = { ...place, requestId: randomUUID(), from, to: "冰茶二号", expectedRevision: 1 };
  await ask("project-renames", wish);
  // Accepting the request does not yet mean that the name has changed, so its status is polled.
  await expect
    .poll(async () => {
      const query = `teamId=${teamId}&capabilityId=ai_compose`;
      return (await ask(`project-renames/${wish.requestId}?${query}`)).status;
    })
    .toBe("ready");
  return wish;
}
