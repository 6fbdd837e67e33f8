import { randomUUID } from "node:crypto";
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { guestMember } from "@/desktop/testing/guestMember";
import { type PairedMember, pairedMember } from "@/desktop/testing/pairedMember";
import {
  canPlanMatrixContinuation,
  type MatrixContinuePending,
  readMatrixContinueValue,
} from "@/matrix/continuationRecords";
import { matrixAccountUsable } from "@/matrix/matrixAccounts";
import { matrixInput } from "@/matrix/matrixInput";
import type { MatrixPlatform } from "@/matrix/matrixPlatforms";
import { readMatrixCatalogue, readMatrixPlan, readMatrixRetry } from "@/matrix/matrixRecords";
import { readMatrixTask, type SubmittedMatrixTask } from "@/matrix/matrixTask";
import { quickPainter } from "@/paid/testing/quickPainter";
import { createService } from "../../service";
import { caller, control, openSession } from "../../testing/signIn";

type Service = ReturnType<typeof createService>;

const service = createService({ now: Date.now, painter: quickPainter });
const pass = (advanceMs: number, on = service) => control(on, "clock", { advanceMs });
const fail = (mishap: string) => control(service, "desktop", { mishap });
const root = "mobile/matrix/tasks";

const accounts: Record<MatrixPlatform, string> = {
  douyin: "101",
  kuaishou: "102",
  xiaohongshu: "103",
  tencent: "104",
};

/** Someone with a plan to publish all three videos of a project, and what their phone reads. */
async function openPlan(
  platform: MatrixPlatform = "douyin",
  parameters = {},
  on: Service = service,
  someone?: PairedMember,
) {
  const member = someone ?? (await pairedMember(on));
  const { call, teamId } = member;
  const post = async (path: string, body = {}) => call(path, { teamId, ...body });
  const get = async (path: string) => call(`${path}?teamId=${teamId}`);

  async function ask(wish: object) {
    const requestId = randomUUID();
    const capabilityId = "matrix_publishing";
    await post("mobile/desktop/requests", { requestId, capabilityId, ...wish });
    await pass(1000, on);
    const { value } = await get(`mobile/desktop/requests/${requestId}`);
    return { requestId, value: value.value };
  }

  const all = readMatrixCatalogue((await ask({ action: "catalogue" })).value);
  const projectId = all.projects.at(-1)?.id ?? "";
  const found = await ask({ action: "catalogue", projectId });
  const catalogue = readMatrixCatalogue(found.value, projectId);
  const input = matrixInput({
    capabilityId: "matrix_publishing",
    projectId,
    assetIds: catalogue.media.map(({ id }) => id),
    parameters: {
      publishPlatform: platform,
      publishAccountIds: [accounts[platform]],
      publishTitle: "春茶上新",
      publishTags: ["春茶"],
      publishDeclaration: "",
      ...(platform === "tencent" && { publishShortTitle: "春茶上新第一天" }),
      ...parameters,
    },
  });
  const draft = await ask({ action: "draft", input });
  const draftRequestId = draft.requestId;
  const requestId = randomUUID();
  const read = ({ value }: { value: unknown }) =>
    readMatrixTask(value, teamId, { draftRequestId, input });
  const submitted = (reply: { value: unknown }): SubmittedMatrixTask => {
    const task = read(reply);
    if (task.notSubmitted) throw new Error("never submitted");
    return task;
  };
  const wish = { requestId, draftRequestId, publishConsent: true };
  const path = `${root}/${requestId}`;
  return {
    ...{ ...member, post, get, catalogue, draftRequestId, requestId, read, path, wish },
    plan: readMatrixPlan(draft.value),
    submit: async (changes = {}) => read(await post(root, { ...wish, ...changes })),
    look: async () => submitted(await get(path)),
    stop: async () => read(await post(`${path}/cancel`, { draftRequestId })),
  };
}

const states = ({ items }: Pick<SubmittedMatrixTask, "items">) => items.map(({ status }) => status);

test("the catalogue has accounts to choose on each platform, and plans say what is missing", async () => {
  const { catalogue, plan } = await openPlan();
  expect(catalogue).toMatchObject({ matrixImportReady: true, computerTimeZone: "Asia/Shanghai" });
  expect(catalogue.publishingAccounts).toHaveLength(10);
  const usable = catalogue.publishingAccounts.filter(matrixAccountUsable);
  expect(usable).toHaveLength(6);
  expect(new Set(usable.map(({ platform }) => platform)).size).toBe(4);
  expect(plan).toMatchObject({ ready: true, missing: [] });
  const bad = { publishAccountIds: ["105"], publishSchedule: "2020-01-01T08:00" };
  expect((await openPlan("douyin", bad)).plan.missing).toHaveLength(2);
});

test.each(Object.keys(accounts) as MatrixPlatform[])(
  "%s takes each video once, also when the reply was lost",
  async (platform) => {
    const { submit, look, get, draftRequestId, requestId, teamId } = await openPlan(platform);
    const ofDraft = `${root}/by-draft/${draftRequestId}`;
    expect((await get(ofDraft)).status).toBe(404);
    expect(await submit()).toMatchObject({ status: "preparing", items: [] });
    expect((await submit({ requestId: randomUUID() })).requestId).toBe(requestId);
    await pass(800);
    expect(states(await look())).toEqual(["queued", "queued", "queued"]);
    await pass(1000);
    expect(await look()).toMatchObject({
      status: "running",
      items: [{ status: "uploading" }, {}, {}],
    });
    await pass(5000);
    const done = await submit();
    expect(done).toMatchObject({ status: "accepted", requestId });
    expect(await look()).toEqual(done);
    expect((await get(ofDraft)).value).toMatchObject({ status: "accepted" });
    const { items, hasMore } = (await get(root)).value;
    expect(hasMore).toBe(false);
    expect(items.map((item: unknown) => readMatrixTask(item, teamId))).toEqual([done]);
  },
);

test("what was stopped first never begins", async () => {
  const { stop, submit, get, draftRequestId, read } = await openPlan();
  expect(await stop()).toMatchObject({ notSubmitted: true, status: "stopped" });
  expect(await submit()).toMatchObject({ notSubmitted: true });
  await pass(9000);
  expect(read(await get(`${root}/by-draft/${draftRequestId}`)).items).toEqual([]);
});

test("a failed video is sent again once for each agreement", async () => {
  const { submit, look, post, get, path } = await openPlan();
  await submit();
  await fail("publish_failed");
  await pass(9000);
  const task = await look();
  expect(task.status).toBe("partial");
  expect(states(task)).toEqual(["failed", "accepted", "accepted"]);
  const { teamId, requestId: taskRequestId } = task;
  const wish = { requestId: randomUUID(), itemId: task.items[0]?.id ?? "", expectedAttempt: 1 };
  const pending = { ...wish, teamId, taskRequestId, registered: false };
  const read = ({ value }: { value: unknown }) => readMatrixRetry(value, task, pending);
  const one = `${path}/retries/${wish.requestId}`;

  await control(service, "desktop", { isOn: false });
  const send = () => post(`${path}/retries`, { ...wish, publishConsent: true });
  expect(read(await send()).status).toBe("unconfirmed");
  await control(service, "desktop", { isOn: true });
  expect(read(await get(one)).status).toBe("unconfirmed");
  expect(read(await post(`${one}/confirm`)).status).toBe("applied");
  await fail("publish_failed");
  await pass(4000);
  for (const reply of [await send(), await post(`${one}/confirm`), await get(one)])
    expect(read(reply)).toMatchObject({
      status: "applied",
      task: { items: [{ attempt: 2 }, {}, {}] },
    });
});

test("a video in doubt stays so, and nothing is sent again beside it", async () => {
  const { submit, look, stop } = await openPlan();
  await submit();
  await fail("publish_unconfirmed");
  await pass(3500);
  expect(states(await look())).toEqual(["unknown", "uploading", "queued"]);
  await fail("publish_failed");
  await pass(6000);
  const task = await look();
  expect(task).toMatchObject({ status: "unknown", retryReady: false });
  expect(states(task)).toEqual(["unknown", "failed", "accepted"]);
  expect(await stop()).toMatchObject({ stopRequested: true });
});

test("the rest of a stopped batch goes on after an agreement, unless that comes after a stop", async () => {
  const { submit, look, stop, post, get, path, teamId, requestId: taskId } = await openPlan();
  await submit();
  await pass(2000);
  expect(states(await stop())).toEqual(["uploading", "stopped", "stopped"]);
  await pass(2000);

  async function send(pending: MatrixContinuePending) {
    const known = await look();
    const agreed = pending.kind === "continue" && { publishConsent: true };
    const reply = await post(`${path}/continuations`, { ...pending, ...agreed });
    const read = (value: unknown, isSubmit: boolean) =>
      readMatrixContinueValue(value, known, pending, isSubmit);
    const first = read(reply.value, true);
    await pass(1000);
    const next = await get(`${path}/continuations/${pending.requestId}`);
    return [first.status, read(next.value, false).status];
  }
  const step = () => ({ teamId, taskId, requestId: randomUUID() });
  const makePlan = async () => {
    const pending = { ...step(), kind: "plan" as const };
    expect(await send(pending)).toEqual(["pending", "ready"]);
    return { ...step(), kind: "continue" as const, planId: pending.requestId };
  };

  expect(canPlanMatrixContinuation(await look())).toBe(true);
  const late = await makePlan();
  await stop();
  expect(await send(late)).toEqual(["stopped", "stopped"]);
  const agreed = await makePlan();
  expect(await send(agreed)).toEqual(["applied", "applied"]);
  await pass(9000);
  expect(await send(agreed)).toEqual(["applied", "applied"]);
  const task = await look();
  expect(task).toMatchObject({
    status: "accepted",
    stopRequested: false,
    grantId: agreed.requestId,
  });
  expect(task.items.map(({ attempt }) => attempt)).toEqual([1, 1, 1]);
});

test("the right to publish counts at each agreement, and a refusal can be left", async () => {
  const { guest, allow } = await guestMember(service);
  const first = await openPlan("douyin", {}, service, guest);
  const second = await openPlan("douyin", {}, service, guest);
  expect(first.plan.missing).toEqual([]);
  await first.submit();
  await fail("publish_failed");
  await pass(9000);
  const itemId = (await first.look()).items[0]?.id;
  await allow({ publish_video: 0 });
  await second.submit();
  const refused = { message: expect.stringMatching("未授予视频发布权限") };
  const stopped = { status: "stopped", stopRequested: true, items: [] };
  expect(await second.look()).toMatchObject({ ...stopped, ...refused });
  const wish = { requestId: randomUUID(), itemId, expectedAttempt: 1, publishConsent: true };
  const { value } = await first.post(`${first.path}/retries`, wish);
  expect(value).toMatchObject({ status: "unconfirmed", ...refused });
});

test("whoever may no longer publish has the rest of a batch stopped, until they may again", async () => {
  const { guest, allow } = await guestMember(service);
  const { submit, look } = await openPlan("douyin", {}, service, guest);
  await submit();
  await pass(2000);
  expect(states(await look())).toEqual(["uploading", "queued", "queued"]);
  await allow({ publish_video: 0 });
  await pass(9000);
  const task = await look();
  expect(task).toMatchObject({ stopRequested: true, message: expect.stringMatching("发布权限") });
  expect(states(task)).toEqual(["accepted", "stopped", "stopped"]);
  expect(canPlanMatrixContinuation(task)).toBe(true);
});

test("a plan says what an account has no room for today", async () => {
  const member = await pairedMember(service);
  for (let time = 0; time < 6; time += 1) {
    const { submit } = await openPlan("douyin", {}, service, member);
    await submit();
    await pass(9000);
  }
  const { plan } = await openPlan("douyin", {}, service, member);
  expect(plan.missing.join()).toMatch("今日还可发布 2 个视频，本次分到 3 个");
});

test("a batch that can't be made says why, and is made when asked for again", async () => {
  const soon = new Date(Date.now() + 8 * 3600_000 + 30 * 24 * 3600_000).toISOString().slice(0, 16);
  const { submit, look, post, path, read } = await openPlan("douyin", { publishSchedule: soon });
  await control(service, "desktop", { isOn: false });
  await submit();
  await pass(31 * 24 * 3600_000);
  await control(service, "desktop", { isOn: true });
  await pass(1000);
  expect(await look()).toMatchObject({ status: "failed", message: "发送时间已过，请重新选择" });
  const again = await post(`${path}/retry`, { requestId: randomUUID() });
  expect(read(again)).toMatchObject({ status: "preparing", items: [] });
});

test("a restart changes nothing", async () => {
  const folder = mkdtempSync(join(tmpdir(), "matrix-"));
  const options = { folder, now: Date.now, painter: quickPainter };
  const first = createService(options);
  const { submit, phone, path, teamId, read } = await openPlan("douyin", {}, first);
  await submit();
  await pass(2000, first);
  const next = createService(options);
  await pass(60_000, next);
  const call = caller(next, await openSession(next, phone));
  expect(read(await call(`${path}?teamId=${teamId}`)).status).toBe("accepted");
  rmSync(folder, { recursive: true });
});
