import { randomUUID } from "node:crypto";
import { setTimeout as wait } from "node:timers/promises";
import { guestMember } from "@/desktop/testing/guestMember";
import type { PairedMember } from "@/desktop/testing/pairedMember";
import { plannedClip } from "@/desktop/testing/plannedClip";
import { taskOf } from "@/desktop/testing/taskOf";
import { quickPainter } from "@/paid/testing/quickPainter";
import { readWorkPage } from "@/works/workRecords";
import { createService } from "../../service";
import { control } from "../../testing/signIn";

const service = createService({ now: Date.now, painter: quickPainter });
const turn = (isOn: boolean) => control(service, "desktop", { isOn });
const pass = (advanceMs: number) => control(service, "clock", { advanceMs });

async function openTask(someone?: PairedMember) {
  const member = await plannedClip(service, undefined, someone);
  return { ...member, ...(await taskOf(service, member, "ai_compose")) };
}

test("a clip is made while the computer is on, can be shared as a work, and be taken away again", async () => {
  const { accountId, call, start, look, until, ledger, teamId } = await openTask();
  async function works() {
    const { value } = await call(`mobile/works?teamId=${teamId}&page=1&size=20`);
    return readWorkPage(value, accountId, teamId, 1, 20).items;
  }
  await turn(false);
  await start();
  await pass(5000);
  expect(await look()).toMatchObject({ status: "submitting", computerOnline: false });
  await turn(true);
  await pass(1000);
  expect((await look()).status).toBe("queued");
  await pass(1000);
  const { files } = await until("ready");
  expect(files).toHaveLength(1);
  expect(await ledger()).toEqual({ charged: 4, open: 0 });
  const work = { model: "AI成片", status: "completed", fileId: files[0]?.id };
  expect(await works()).toMatchObject([work]);
  const wish = { name: "新品", validDays: 7, allowDownload: false, pin: "", shareConsent: true };
  const workIds = (await works()).map(({ id }) => id);
  const share = await call("mobile/work-shares", {
    teamId,
    requestId: randomUUID(),
    workIds,
    ...wish,
  });
  expect(share.value).toMatchObject({ videoCount: 1 });
  await call(`mobile/cloud-library/files/${files[0]?.id}/trash`, { workspaceId: teamId });
  expect((await look()).status).toBe("removed");
  expect(await works()).toMatchObject([{ ...work, status: "removed" }]);
});

test("nothing is paid beyond the ceiling; a higher one lets the work go on", async () => {
  const { agree, start, look, until, ledger } = await openTask();
  await agree(3);
  await start();
  await pass(2000);
  while (!/将超过本次上限/.test((await look()).job?.message ?? "")) await wait(10);
  expect(await ledger()).toEqual({ charged: 2, open: 0 });
  await agree(4);
  await until("ready");
  expect(await ledger()).toEqual({ charged: 4, open: 0 });
});

test("a task that waited for a higher ceiling says nothing of that once it is stopped", async () => {
  const { agree, start, look, stop } = await openTask();
  await agree(1);
  await start();
  await pass(2000);
  while (!(await look()).job?.message) await wait(10);
  await stop();
  await pass(1000);
  const { status, job, controlMessage } = await look();
  expect([status, job?.message, controlMessage]).toEqual(["cancelled", undefined, undefined]);
});

test("whoever has lost the right to create, or their place, spends nothing more of the team's", async () => {
  const { guest, allow, dismiss } = await guestMember(service);
  const [first, second] = [await openTask(guest), await openTask(guest)];
  await turn(false);
  await first.start();
  await second.start();
  await allow({ creator_auth: 0 });
  await turn(true);
  await pass(2000);
  await first.until("stopping");
  await pass(1000);
  expect(await first.look()).toMatchObject({
    status: "cancelled",
    budgetStopped: true,
    controlMessage: "当前团队未授予创作权限，请联系团队管理员",
  });
  await dismiss();
  await wait(50);
  expect(await second.ledger()).toEqual({ charged: 0, open: 0 });
});

test("what is stopped ends, and what was stopped first never begins", async () => {
  const running = await openTask();
  await running.start();
  await pass(1000);
  expect((await running.stop()).status).toBe("stopping");
  await pass(1000);
  expect(await running.look()).toMatchObject({ status: "cancelled", budgetStopped: true });

  const early = await openTask();
  expect((await early.stop()).status).toBe("cancelled");
  expect((await early.start()).status).toBe("cancelled");
  expect(await early.ledger()).toEqual({ charged: 0, open: 0 });
});

test("a plan is carried out once, whoever starts it", async () => {
  const { start, until, post, receipt } = await openTask();
  await start();
  await pass(2000);
  await until("ready");
  const second = await post("tasks", { ...receipt, requestId: randomUUID() });
  expect(second).toMatchObject({
    status: "cancelled",
    controlMessage: "此方案已有执行任务，可在任务记录中查看",
  });
});

test("a plan says what is missing instead of being refused", async () => {
  const { ask, input } = await plannedClip(service);
  const missing = async (changes: object, parameters = {}) => {
    const wish = { ...input, ...changes, parameters: { ...input.parameters, ...parameters } };
    const { status, value } = await ask({ action: "draft", input: wish });
    expect(status).toBe("completed");
    return value.draft.missing.join();
  };
  expect(await missing({})).toBe("");
  expect(await missing({ voiceId: "gone" })).toMatch("音色");
  expect(await missing({ assetIds: [...input.assetIds.slice(1), "gone"] })).toMatch("1 份素材");
  expect(await missing({}, { language: "法语" })).toMatch("没有法语配音");
  expect(await missing({ prompt: "好茶。" }, { copyMode: "exact", duration: "30-45秒" })).toMatch(
    "补充",
  );
  expect(await missing({ prompt: " " })).not.toBe("");
});
