import { setTimeout as wait } from "node:timers/promises";
import { createService } from "@service/service";
import { caller, control } from "@service/testing/signIn";
import { newSession, openApp, signedInDevice } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import { startPhone } from "@/platform/testing/phone";
import { defaultNovelForm } from "../novelForm";
import type { NovelPipeline } from "./novelPipeline";
import type { StageKind } from "./pipelineStage";

/** The next pictures fail, or wait until they are let through. */
let painting = Promise.resolve();
const painter: typeof quickPainter = {
  async draw(job) {
    if (job.kind === "drawing") await painting;
    return quickPainter.draw(job);
  },
};
const service = createService({ now: Date.now, painter });
const content =
  "小狐狸抱着月亮睡着了，一夜都没有醒来，梦里全是亮晶晶的星星和软绵绵的云。\n小熊提着灯笼来找它，敲了三下门，又在门口放下一罐刚刚酿好的蜂蜜，小熊才回家。";
const story = { ...defaultNovelForm(339), content };

const pages: NovelPipeline[] = [];
afterEach(() => {
  painting = Promise.resolve();
  for (const page of pages.splice(0)) page.close();
  return control(service, "faults", { method: "GET", path: "none", times: 1, kind: "lost" });
});

const fail = (path: string, fault: object, method = "POST") =>
  control(service, "faults", { method, path: `mobile/${path}`, times: 1, ...fault });

/** Lets time pass until something has come about. Files are measured by a program with its own clock. */
async function until(hasHappened: () => unknown) {
  for (let step = 0; step < 60 && !hasHappened(); step += 1) {
    await wait(20);
    await jest.advanceTimersByTimeAsync(2000);
  }
  expect(hasHappened()).toBeTruthy();
}

/** A phone on which a story is made into a film; it can be started again. */
async function openStory() {
  const token = await newSession(service);
  const device = signedInDevice(service, token);

  async function start() {
    for (const page of pages.splice(0)) page.close();
    startPhone(device);
    const { accountId, teamId } = await openApp();
    const { createNovelPipeline } = await import("./novelPipeline");
    const scope = { accountId, teamId, root: 339, profileId: 340 } as const;
    const flow = createNovelPipeline(scope, () => story);
    pages.push(flow);
    await flow.open();
    const state = () => ({ ...flow.store.getState(), ...flow.steps.state.getState() });

    async function agree() {
      flow.setConsent(true);
      return flow.confirm();
    }

    async function order(kind: StageKind) {
      await flow.issueStage(kind);
      return agree();
    }

    async function finish(kind: StageKind) {
      await order(kind);
      await until(() => state().operation?.status === "ready");
    }

    return { ...flow, state, agree, order, finish, teamId };
  }

  return { device, start, call: caller(service, token) };
}

async function openDivided() {
  const phone = await openStory();
  const page = await phone.start();
  await page.start();
  await page.agree();
  return { ...phone, page };
}

const ledger = async (teamId: number) =>
  (await control(service, `ledger?teamId=${teamId}`)).entries;

test("a price that was declined is never paid, whatever cannot be read later", async () => {
  const { page, start } = await openDivided();
  await page.issueStage("characters");
  page.cancelQuote();
  const before = await ledger(page.teamId);
  await fail("novel-workflows/read", { kind: "lost" });
  const later = await start();
  expect(later.state().workflow).toBeUndefined();
  await later.retryOriginal();
  await later.retryOriginal();
  expect(later.state().workflow).toBeDefined();
  expect(await ledger(page.teamId)).toEqual(before);
});

test("a plan that was refused without a word of its state can be given up", async () => {
  const page = await (await openStory()).start();
  await page.start();
  await fail("novel-plan/submit", { kind: "status", status: 402, body: { error: "算力不足" } });
  await page.agree();
  await page.newCreation();
  const error = expect.stringContaining("原请求可能仍在途中");
  expect(page.state()).toMatchObject({ error, state: expect.anything() });
  await jest.advanceTimersByTimeAsync(12 * 60_000);
  await page.newCreation();
  expect(page.state()).toMatchObject({ error: "", state: undefined, active: false });
  await page.start();
  await page.agree();
  expect(page.state().workflow).toBeDefined();
});

test("a price that ran out gives way to a new one, with a consent of its own", async () => {
  const page = await (await openStory()).start();
  const error = "报价已更新，请重新核对";
  await page.start();
  await jest.advanceTimersByTimeAsync(11 * 60_000);
  await page.agree();
  expect(page.state()).toMatchObject({ error, consent: false, state: undefined });
  await page.agree();
  expect(page.state().workflow).toBeDefined();

  await page.issueStage("characters");
  await jest.advanceTimersByTimeAsync(11 * 60_000);
  await page.agree();
  expect(page.state()).toMatchObject({ error, consent: false, operation: undefined });
  await page.agree();
  expect(page.state()).toMatchObject({ error: "", approval: undefined });
  expect(page.isPending()).toBe(true);
});

test("a story that was begun in another window isn't overwritten", async () => {
  const { start } = await openStory();
  const page = await start();
  const { createNovelPipeline } = await import("./novelPipeline");
  const scope = { ...(await openApp()), root: 339, profileId: 340 } as const;
  const other = createNovelPipeline(scope, () => story);
  pages.push(other);
  await other.open();
  await page.start();
  await page.agree();
  await other.start();
  other.setConsent(true);
  await other.confirm();
  expect(other.steps.state.getState().error).toContain("另一窗口有更新的记录");
  const { workflow } = page.state();
  expect((await start()).state().workflow?.workflowId).toBe(workflow?.workflowId);
  expect(await ledger(page.teamId)).toHaveLength(2);
});

test("a plan that is tried again is open again, until its end is known", async () => {
  const page = await (await openStory()).start();
  await page.start();
  await fail("novel-plan/submit", { kind: "lost" });
  await page.agree();
  page.store.setState({ planStatus: { status: "failed", retryable: true, message: "" } });
  expect(page.canStartAnew()).toBe(true);
  await fail("novel-plan/submit", { kind: "reply-lost" });
  await page.retryOriginal();
  // It was made after all, and is shown before another story begins.
  await page.newCreation();
  expect(page.state()).toMatchObject({ error: "", workflow: expect.anything() });
});

test("a film whose order was lost can be sent again under its id", async () => {
  const { page, start } = await openDivided();
  await page.finish("scenes");
  await fail("novel-workflows/compose-submit", { kind: "lost" });
  await page.order("compose");
  const later = await start();
  expect(later.isPending()).toBe(true);
  expect(await later.newCreation()).toBe(false);
  await later.retryOriginal();
  await until(() => later.state().state?.stage === "result");
  const films = (await ledger(page.teamId)).filter(
    ({ points }: { points: number }) => points === 12,
  );
  expect(films.map(({ kind }: { kind: string }) => kind)).toEqual(["reserve", "charge"]);
});

test.each<StageKind>(["characters", "compose"])(
  "an order for the %s that comes a day late costs nothing and locks nothing",
  async (kind) => {
    const { page, start } = await openDivided();
    if (kind === "compose") await page.finish("scenes");
    const before = await ledger(page.teamId);
    const way = kind === "compose" ? "compose" : "batch";
    await fail(`novel-workflows/${way}-submit`, { kind: "lost" });
    await page.order(kind);
    await control(service, "clock", { advanceMs: 24 * 3600_000 });
    const later = await start();
    await later.retryOriginal();
    expect(later.isPending()).toBe(false);
    expect(await ledger(page.teamId)).toEqual(before);
    await later.finish(kind);
  },
);

test("a change that the service refuses is given up, with its reason", async () => {
  const { page, start } = await openDivided();
  await fail("novel-workflows/update", {
    kind: "status",
    status: 409,
    body: { error: "设置已变化" },
  });
  expect(await page.editDescription("character", 1, "白色的小狐狸")).toBe(false);
  expect(page.state()).toMatchObject({ error: "设置已变化", state: { mutation: undefined } });
  await fail("novel-workflows/update", { kind: "reply-lost" });
  expect(await page.editDescription("character", 1, "白色的小狐狸")).toBe(false);
  const later = await start();
  expect(later.state().workflow).toMatchObject({
    revision: 2,
    plan: { characterList: [{ paintingPrompt: "白色的小狐狸" }, {}] },
  });
});

test("a change whose answer was lost doesn't stand in the way of the next", async () => {
  const { page } = await openDivided();
  await fail("novel-workflows/update", { kind: "reply-lost" });
  expect(await page.editDescription("character", 1, "白色的小狐狸")).toBe(false);
  expect(await page.editDescription("character", 2, "戴围巾的小熊")).toBe(true);
  await page.openVoices();
  await fail("novel-workflows/audio-configure", { kind: "reply-lost" });
  expect(await page.selectVoice({ mode: "none" })).toBe(false);
  const [voice] = page.state().voiceOptions?.voices ?? [];
  expect(await page.selectVoice({ mode: "system", voiceId: voice?.id ?? "" })).toBe(true);
  expect(page.state().workflow).toMatchObject({
    revision: 5,
    audio: { mode: "system" },
    plan: {
      characterList: [{ paintingPrompt: "白色的小狐狸" }, { paintingPrompt: "戴围巾的小熊" }],
    },
  });
});

test("drawing stops, goes on, and charges what was drawn", async () => {
  const { page } = await openDivided();
  let open = () => {};
  painting = new Promise((resolve) => {
    open = resolve;
  });
  await page.order("characters");
  await page.stop();
  expect(page.state().operation?.status).toBe("stopped");
  await fail("novel-workflows/batch-resume", { kind: "reply-lost" });
  await page.resume();
  expect(await page.issueStage("characters")).toBe(false);
  expect(page.state().approval).toBeUndefined();
  open();
  await page.query();
  await until(() => page.state().operation?.status === "ready");
  // Only what was described anew is painted again.
  await page.editDescription("character", 1, "白色的小狐狸");
  await page.issueStage("characters");
  expect(page.state().approval).toMatchObject({ aigc: 8 });
});

test("a picture that was deleted from the library can be drawn again", async () => {
  const { page, call } = await openDivided();
  await page.finish("characters");
  const { pictureOf } = await import("./pipelineWorkflow");
  const { workflow } = page.state();
  const file = workflow && pictureOf(workflow, "character", 2);
  const place = { workspaceId: page.teamId };
  await call(`mobile/cloud-library/files/${file?.id}/trash`, place);
  await page.issueStage("characters");
  expect(page.state().approval).toMatchObject({ kind: "characters", aigc: 8 });
});

test("a painter who cannot go on is asked again, or the points come back", async () => {
  const { page } = await openDivided();
  const errors = jest.spyOn(console, "error").mockImplementation(() => {});
  painting = Promise.reject(new Error("no paint"));
  painting.catch(() => {});
  await page.order("characters");
  await until(() => page.state().operation?.status === "awaiting_resume");
  await control(service, "clock", { advanceMs: 3600_000 });
  await page.query();
  await page.query();
  expect(page.isPending()).toBe(false);
  errors.mockRestore();
  expect((await ledger(page.teamId)).at(-1)).toMatchObject({ kind: "return", points: 16 });
  expect(page.canStartAnew()).toBe(true);
});

test("a record that makes no sense is set aside, and the page goes on", async () => {
  const { device, page, start } = await openDivided();
  const [key = ""] = [...device.storage.keys()].filter((name) => name.includes("novel-pipeline"));
  device.storage.set(key, "{");
  const later = await start();
  expect(later.state()).toMatchObject({ hydrated: true, error: expect.stringContaining("已另存") });
  expect(await later.start()).toBe(true);
  expect(page.teamId).toBe(later.teamId);
});
