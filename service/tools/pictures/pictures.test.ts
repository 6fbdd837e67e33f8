import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { characterPurpose, characterTool } from "@/avatars/photo/character/characterTool";
import { newSession, picture } from "@/library/testing/member";
import { readImageModels } from "@/paid/imageModels";
import { readTaskPage } from "@/paid/taskHistory";
import { quickPainter } from "@/paid/testing/quickPainter";
import {
  defaultImageForm,
  type ImageForm,
  readImageForm,
  readImageQuote,
  readReference,
} from "@/pictures/drawing/drawingForm";
import { acceptImageTask, type ImageTask, readImageTask } from "@/pictures/drawing/drawingTask";
import type { Job } from "../../../studio/studio";
import { createService, type ServiceOptions } from "../../service";
import { addFile } from "../../testing/addFile";
import { caller, control, openSession } from "../../testing/signIn";

const unpaintable = "画不出来的东西";
const painter = {
  async draw(job: Job) {
    if ("text" in job && job.text === unpaintable && job.kind !== "portrayable")
      throw new Error("no paint");
    return Buffer.from(picture());
  },
};

/** A team that draws, and the app's own reading of all that the service tells it. */
async function openTeam(options: Partial<ServiceOptions> = {}) {
  const service = createService({ now: Date.now, painter, ...options });
  return memberOf(service, await newSession(service));
}

async function memberOf(service: ReturnType<typeof createService>, token: string) {
  const call = caller(service, token);
  const { teamId } = (await call("commerce/workspace")).value;
  const image = (path: string, body?: object) =>
    call(`mobile/image/${path}`, body && { teamId, ...body });
  const [model] = readImageModels((await image(`models?teamId=${teamId}`)).value, teamId);
  const ledger = async () => (await control(service, `ledger?teamId=${teamId}`)).entries;

  /** Orders a drawing as the app does, and reads every reply about it as the app does. */
  async function order(change: Partial<ImageForm> = {}) {
    const form = readImageForm(
      { ...defaultImageForm({ id: model?.id ?? "" }), prompt: "橘猫在窗台上晒太阳", ...change },
      teamId,
    );
    const { modelId, prompt, styleId, proportionId, reference, referenceMode } = form;
    const fields = { model: modelId, prompt, styleId, proportionId };
    const used = reference && { referenceId: reference.id, referenceMode };
    const priced = await image("quote", { ...fields, ...used });
    const { quoteToken, referenceSha256, points } = readImageQuote(priced.value, teamId, form);
    const requestId = crypto.randomUUID();
    const receipt = { teamId, requestId, quoteToken, referenceSha256, form };
    let known: ImageTask | undefined;
    const ask = async (path: string, body?: object) => {
      const reply = await image(path, body);
      if (reply.status !== 200) return reply.value;
      known = acceptImageTask(known, readImageTask(reply.value, teamId, requestId), receipt);
      return known;
    };
    return {
      requestId,
      quoteToken,
      points,
      submit: () => ask("submit", { requestId, quoteToken }),
      read: () => ask(`requests/${requestId}?teamId=${teamId}`),
      cancel: () => ask(`requests/${requestId}/cancel`, {}),
      archive: () => ask(`tasks/${known?.id}/archive`, {}),
    };
  }
  return { service, token, teamId, call, image, order, ledger };
}

type Team = Awaited<ReturnType<typeof openTeam>>;

const pass = (milliseconds: number) => jest.advanceTimersByTimeAsync(milliseconds);
const fault = ({ service }: Team, path: string, kind: string) =>
  control(service, "faults", { path, kind });
const addPhoto = ({ service, token, teamId }: Team) =>
  addFile(service, token, teamId, { name: "原图.png", content: picture() });
const kinds = async ({ ledger }: Team) =>
  (await ledger()).map(({ kind }: { kind: string }) => kind).join(" ");

test("a drawing after a picture ends in the team's library, and is charged on the way", async () => {
  const team = await openTeam();
  const photo = await addPhoto(team);
  const drawing = await team.order({ reference: readReference(photo, team.teamId) });
  expect(await drawing.submit()).toMatchObject({ status: "preparing", id: null, canCancel: true });
  await pass(1500);
  const running = { status: "processing", providerStatusVerified: true };
  expect(await drawing.read()).toMatchObject(running);
  await pass(1500);
  expect(await drawing.read()).toMatchObject({
    status: "completed",
    imageUrl: expect.stringMatching("^https://"),
    archive: { status: "copying", canRetry: false },
  });
  await pass(1000);
  const { archive } = await drawing.read();
  expect(archive).toMatchObject({ status: "ready", file: { mime: "image/png" } });
  expect(await team.ledger()).toEqual([
    { requestId: drawing.requestId, bucket: "aigc", points: drawing.points, kind: "reserve" },
    { requestId: drawing.requestId, bucket: "aigc", points: drawing.points, kind: "charge" },
  ]);

  const file = { workspaceId: team.teamId };
  await team.call(`mobile/cloud-library/files/${archive.file.id}/trash`, file);
  expect((await drawing.read()).archive.status).toBe("removed");
});

type Drawing = Awaited<ReturnType<Team["order"]>>;
type Act = (drawing: Drawing, team: Team, photoId: number) => Promise<unknown>;

test.each<[string, string, Act, object, string]>([
  [
    "breaks in the studio",
    unpaintable,
    (drawing) => drawing.submit(),
    { status: "failed", notSubmitted: false, message: expect.stringMatching("^生成失败：") },
    "reserve return",
  ],
  [
    "finds no studio",
    "橘猫",
    async (drawing, team) => {
      await fault(team, "studio/pictures", "lost");
      await drawing.submit();
    },
    { status: "failed", notSubmitted: true, message: "图片生成服务暂时不可用，请稍后重试。" },
    "reserve return",
  ],
  [
    "loses its reference",
    "橘猫",
    async (drawing, team, photoId) => {
      await drawing.submit();
      const file = { workspaceId: team.teamId };
      await team.call(`mobile/cloud-library/files/${photoId}/trash`, file);
    },
    { status: "failed", notSubmitted: true, message: "参考图片已被删除，请重新选图后生成。" },
    "reserve return",
  ],
  [
    "is cancelled in time",
    "橘猫",
    async (drawing) => {
      await drawing.submit();
      await drawing.cancel();
    },
    { status: "cancelled", notSubmitted: true, input: expect.anything() },
    "reserve return",
  ],
  [
    "arrives after it was closed",
    "橘猫",
    async (drawing) => {
      await drawing.cancel();
      await drawing.submit();
    },
    { status: "cancelled", notSubmitted: true },
    "",
  ],
])("a drawing that %s costs nothing", async (_, prompt, act, end, entries) => {
  jest.spyOn(console, "error").mockImplementation();
  const team = await openTeam();
  const photo = await addPhoto(team);
  const drawing = await team.order({ prompt, reference: readReference(photo, team.teamId) });
  await act(drawing, team, photo.id);
  await pass(3000);
  await drawing.read();
  await pass(3000);
  expect(await drawing.read()).toMatchObject(end);
  expect(await kinds(team)).toBe(entries);
});

test("a studio that does not answer leaves the drawing unconfirmed, until it is heard of again", async () => {
  const team = await openTeam();
  await fault(team, "studio/pictures", "reply-lost");
  const drawing = await team.order();
  expect((await drawing.submit()).status).toBe("unconfirmed");
  await pass(29_000);
  expect((await drawing.read()).status).toBe("unconfirmed");
  await pass(1000);
  expect((await drawing.read()).status).toBe("completed");
});

test.each<[string, (drawing: Drawing) => Promise<unknown>]>([
  ["when the user asks", (drawing) => drawing.archive()],
  ["by itself, when nobody does", () => pass(5 * 60_000)],
])("a picture that could not be saved is saved %s, once", async (_, saveIt) => {
  const team = await openTeam();
  await fault(team, "studio/save", "lost");
  const drawing = await team.order();
  await drawing.submit();
  await pass(3000);
  expect((await drawing.read()).archive).toMatchObject({ status: "retry", canRetry: true });
  await saveIt(drawing);
  const { archive } = await drawing.read();
  expect(archive.status).toBe("ready");
  expect((await drawing.archive()).archive).toEqual(archive);
});

test("a drawing is begun when nobody asks for it, even if the timer comes early", async () => {
  let behind = 0;
  const team = await openTeam({ now: () => Date.now() - behind });
  const reference = readReference(await addPhoto(team), team.teamId);
  await (await team.order({ reference })).submit();
  behind = 1;
  await pass(2000);
  const { value } = await team.image(`tasks?teamId=${team.teamId}`);
  expect(value.items[0].status).toBe("processing");
});

test("a service that was stopped in the middle goes on, with one charge and one picture", async () => {
  const folder = mkdtempSync(join(tmpdir(), "tarvo-"));
  const stuck: typeof quickPainter = {
    draw: (job) => (job.kind === "drawing" ? new Promise(() => {}) : quickPainter.draw(job, false)),
  };
  const team = await openTeam({ folder, painter: stuck });
  const drawing = await team.order();
  const { id } = await drawing.submit();
  const next = await memberOf(createService({ folder, now: Date.now, painter }), team.token);
  await pass(5000);
  const { value } = await next.image(`tasks/${id}?teamId=${team.teamId}`);
  expect(readImageTask(value, team.teamId, drawing.requestId).archive?.status).toBe("ready");
  expect(await kinds(next)).toBe("reserve charge");
  rmSync(folder, { recursive: true });
});

const speaker = { profileId: characterTool.profileId, purpose: characterPurpose };

test.each([
  ["一只麒麟踏着祥云", {}, "还画不了「麒麟」，换一种动物试试"],
  ["岩壁上攀岩的男孩", {}, "还画不了「攀岩、岩壁」，把它们换掉再试试"],
  [
    "山村小学，墙边一台纺车，门前一面红旗，一个老师带着孩子们做早操",
    {},
    "还画不了「纺车」，可以先画「山村小学，门前一面红旗，一个老师带着孩子们做早操」",
  ],
  ["一只麒麟踏着祥云，旁边是小猫", {}, "还画不了「麒麟」，换一种动物试试"],
  ["机器人客服，微笑", speaker, "「机器人」不是人物，换一个人物试试"],
])("“%s” is refused before it has a price", async (prompt, tool, error) => {
  const { image, teamId } = await openTeam();
  const [model] = (await image(`models?teamId=${teamId}`)).value.items;
  const { styleId, proportionId } = defaultImageForm(model);
  const form = {
    model: model.id,
    prompt,
    ...(tool === speaker ? tool : { styleId, proportionId }),
  };
  const { status, value } = await image("quote", form);
  expect([status, value.error]).toEqual([400, error]);
});

test("a quote is paid once, in time, by the one who got it", async () => {
  const team = await openTeam();
  const drawing = await team.order();
  const { quoteToken } = drawing;
  await drawing.submit();
  await drawing.submit();
  const submit = async (token: string, { image }: Team = team) => {
    const requestId = crypto.randomUUID();
    const refusal = (await image("submit", { requestId, quoteToken: token })).value;
    const later = await image(`requests/${requestId}?teamId=${team.teamId}`);
    return [refusal.error, refusal.requestState, later.value.error];
  };
  const unknown = "尚未查到原提交";
  expect(await submit(quoteToken)).toEqual([
    "此报价已经使用，请关闭此操作后重新报价",
    "not_applied",
    unknown,
  ]);
  const late = await team.order();
  await pass(11 * 60_000);
  expect(await submit(late.quoteToken)).toEqual([
    "报价已到期，请关闭此操作后重新报价",
    "not_applied",
    unknown,
  ]);
  await drawing.read();
  expect(await kinds(team)).toBe("reserve charge");
});

test("members see and touch their own drawings only, and those without the right make none", async () => {
  const service = createService({ now: Date.now, painter });
  const [owner, viewer] = await Promise.all(
    ["13800000001", "13900000104"].map(async (phone) =>
      memberOf(service, await openSession(service, phone)),
    ),
  );
  if (!owner || !viewer) throw new Error("nobody signed in");
  expect(viewer.teamId).toBe(owner.teamId);
  const drawing = await owner.order();
  const task = await drawing.submit();
  const scope = `teamId=${owner.teamId}`;
  const refusals = [
    viewer.image("quote", {}),
    viewer.image("submit", { requestId: drawing.requestId, quoteToken: drawing.quoteToken }),
    viewer.image(`requests/${drawing.requestId}?${scope}`),
    viewer.image(`requests/${drawing.requestId}/cancel`, {}),
    viewer.image(`tasks/${task.id}?${scope}`),
    viewer.image(`tasks/${task.id}/archive`, {}),
  ];
  const statuses = (await Promise.all(refusals)).map(({ status }) => status);
  expect(statuses).toEqual([403, 403, 409, 409, 404, 409]);
  expect((await viewer.image(`tasks?${scope}`)).value.items).toEqual([]);
});

test("the history comes in pages of twenty, without what its owner has hidden", async () => {
  const team = await openTeam();
  const ids: string[] = [];
  for (let count = 0; count < 21; count += 1) {
    const drawing = await team.order();
    await drawing.submit();
    ids.unshift(drawing.requestId);
  }
  const read = async (page: number) => {
    const { value } = await team.image(`tasks?teamId=${team.teamId}&page=${page}`);
    const { items, hasMore } = readTaskPage(
      value,
      { teamId: team.teamId, page },
      (row) => readImageTask(row, team.teamId),
      { otherPage: "another page", repeated: "repeated" },
    );
    return { ids: items.map(({ requestId }) => requestId), hasMore };
  };
  expect(await read(1)).toEqual({ ids: ids.slice(0, 20), hasMore: true });
  expect(await read(2)).toEqual({ ids: ids.slice(20), hasMore: false });
  const hidden = ids.splice(3, 2);
  const { value } = await team.image("history/hide", { requestIds: hidden });
  expect(value).toMatchObject({ removedFromHistory: true, requestIds: [...hidden].sort() });
  expect(await read(1)).toEqual({ ids, hasMore: false });
});
