import { readVideoEntryProfiles, type VideoEntry, videoEntryProfiles } from "@/films/videoEntry";
import { videoQuoteFunds } from "@/films/videoFunds";
import { readVideoModels } from "@/films/videoModels";
import { readVideoTask, type VideoTask } from "@/films/videoTask";
import { newSession, picture } from "@/library/testing/member";
import { quickPainter } from "@/paid/testing/quickPainter";
import { restoreFailedVideoInput } from "@/videos/generation/records/restoreFailedVideoInput";
import { readVideoHistory } from "@/videos/generation/records/videoHistory";
import { readOrlimPreset } from "@/videos/profiles/orlimPreset";
import { readScriptImage } from "@/videos/scripts/scriptTask";
import { validateVideoForm } from "@/videos/validateVideoForm";
import { readVideoForm, type VideoForm } from "@/videos/videoForm";
import { readVideoQuote } from "@/videos/videoQuote";
import { acceptFormVideo } from "@/videos/videoReceipts";
import { createService } from "../../service";
import { addFile } from "../../testing/addFile";
import { caller, control } from "../../testing/signIn";

/** A team that makes films, and the app's own reading of all that the service tells it. */
async function openTeam() {
  const service = createService({ now: Date.now, painter: quickPainter });
  const token = await newSession(service);
  const call = caller(service, token);
  const { teamId, accountId } = (await call("commerce/workspace")).value;
  const video = (path: string, body?: object) =>
    call(`mobile/video/${path}`, body && { teamId, ...body });
  const catalogue = (await video(`models?teamId=${teamId}`)).value;
  const [model, lite, closed] = readVideoModels(catalogue, teamId);
  if (!model || !lite || !closed) throw new Error("a model is missing");
  const files = await Promise.all(
    [1, 2].map((mark) =>
      addFile(service, token, teamId, { name: `图${mark}.png`, content: picture(mark) }),
    ),
  );

  /** Orders a film as the app does, and reads every reply about it as the app does. */
  async function order(entryProfileId: VideoEntry | undefined, change: Partial<VideoForm>) {
    const form = readVideoForm(
      {
        modelId: model?.id,
        prompt: " 镜头推近一只橘猫 ",
        duration: 10,
        resolution: "720p",
        ratio: "9:16",
        mode: "reference",
        references: [],
        ...change,
      },
      teamId,
    );
    if (model && form.modelId === model.id) validateVideoForm(form, model, teamId);
    const { modelId, frames, references, scriptImage, preset, template, frameMode } = form;
    const priced = await video("quote", {
      entryProfileId,
      model: modelId,
      prompt: form.prompt,
      duration: form.duration,
      resolution: form.resolution,
      ratio: form.ratio,
      count: 1,
      frameMode,
      frames: frames?.map((slot) => {
        if (!slot) return null;
        return slot.kind === "file" ? { fileId: slot.id } : { preset: slot };
      }),
      ...(!frames && { references: references.map(({ id }) => id) }),
      preset,
      referenceHash: scriptImage?.sha256,
      template,
    });
    const quote = readVideoQuote(priced.value, teamId, form, entryProfileId);
    expect(videoQuoteFunds(priced.value.wallet, accountId, quote).shortfall).toBe(0);
    const { quoteToken, binding } = quote;
    const requestId = crypto.randomUUID();
    const receipt = {
      teamId,
      requestId,
      quoteToken,
      binding,
      form,
      ...(entryProfileId && { profileId: entryProfileId, entryProfileId }),
    };
    let known: VideoTask | undefined;
    const ask = async (path: string, body?: object) => {
      const { status, value } = await video(path, body);
      if (status !== 200) return value;
      known = acceptFormVideo(known, readVideoTask(value, teamId, requestId), receipt);
      return known;
    };
    return {
      requestId,
      form,
      submit: () => ask("submit", { requestId, quoteToken }),
      read: () => ask(`requests/${requestId}?teamId=${teamId}`),
      readById: () => ask(`tasks/${known?.id}?teamId=${teamId}`),
      cancel: () => ask(`requests/${requestId}/cancel`, { entryProfileId }),
      archive: () => ask(`tasks/${known?.id}/archive`, {}),
    };
  }

  const ledger = async () =>
    (await control(service, `ledger?teamId=${teamId}`)).entries
      .map(({ kind }: { kind: string }) => kind)
      .join(" ");
  return { teamId, video, catalogue, closed, files, order, ledger };
}

type Team = Awaited<ReturnType<typeof openTeam>>;
type Fill = (files: Team["files"]) => Partial<VideoForm>;

type Film = Awaited<ReturnType<Team["order"]>>;

/** Files are written in their own time, whatever the clock says. */
async function made(film: Film): Promise<VideoTask> {
  const task = await film.read();
  return task.status === "processing" ? made(film) : task;
}

const pass = (milliseconds: number) => jest.advanceTimersByTimeAsync(milliseconds);
const ofCase = (id: number, index = 0) => readOrlimPreset({ kind: "case", id, index });

const forms: [string, VideoEntry | undefined, Fill][] = [
  ["words", undefined, () => ({ mode: "text" })],
  ["words on their page", 301, () => ({ mode: "text", prompt: "橘猫睡觉" })],
  ["a photo", 408, ([file]) => ({ references: file ? [file] : [] })],
  ["a catalog's product", 348, () => ({ preset: ofCase(46506) })],
  ["two pictures", 302, ([first, last]) => ({ frames: [first ?? null, last ?? null] })],
  [
    "pictures in some of four places",
    303,
    ([file]) => ({ frames: [null, file ?? null, null, ofCase(46301, 1)], frameMode: "all" }),
  ],
];

test.each(forms)("a film from %s goes from its price to the library", async (_, entry, fill) => {
  const { files, order, ledger } = await openTeam();
  const film = await order(entry, fill(files));
  expect((await film.submit()).entryProfileId).toBe(entry);
  await pass(3000);
  const task = await made(film);
  expect(task).toMatchObject({ status: "completed", videoUrl: expect.stringMatching("^https:") });
  // Nobody has asked for a copy yet.
  expect(task.archive).toBeUndefined();
  expect((await film.archive()).archive).toEqual({
    status: "copying",
    canRetry: false,
    message: expect.any(String),
  });
  await pass(1000);
  expect((await film.readById()).archive).toMatchObject({
    status: "ready",
    file: { mime: "video/mp4" },
  });
  expect(await ledger()).toBe("reserve charge");
});

test("a film of a script is priced with the picture that the script was written for", async () => {
  const { order, video, teamId } = await openTeam();
  const preset = ofCase(46506);
  const film = await order(348, { preset });
  await film.submit();
  const { value } = await video(`requests/${film.requestId}?teamId=${teamId}`);
  const scriptImage = readScriptImage(value.input.references[0]);
  const { form } = await order(348, { preset, scriptImage });
  expect(form.scriptImage).toEqual(scriptImage);
});

test("a request that was closed runs nothing, whether it was known or comes later", async () => {
  const { order, ledger, files } = await openTeam();
  const [file] = files;
  const known = await order(408, { references: file ? [file] : [] });
  await known.submit();
  const cancelled = { status: "cancelled", notSubmitted: true, entryProfileId: 408 };
  expect(await known.cancel()).toMatchObject({
    ...cancelled,
    input: { prompt: "镜头推近一只橘猫" },
  });
  const late = await order(301, { mode: "text" });
  expect(await late.read()).toMatchObject({ error: "尚未查到原提交" });
  expect(await late.cancel()).toMatchObject({ ...cancelled, entryProfileId: 301 });
  expect(await late.submit()).toMatchObject({ status: "cancelled", id: null });
  await pass(5000);
  expect(await ledger()).toBe("reserve return");
});

test("what a model could not make goes back into the form, with its pictures in their places", async () => {
  const { order, closed, files, video, teamId, ledger } = await openTeam();
  const [file = null] = files;
  const frames = [null, ofCase(46301, 1), null, file];
  const film = await order(303, { modelId: closed.id, frames, frameMode: "all" });
  await film.submit();
  await pass(5000);
  const failed = await made(film);
  expect(failed).toMatchObject({
    message: "生成失败：模型不存在或暂未开放",
    frameSlots: [1, 3],
    creditLedger: { reservedMilli: 120_000, returnedMilli: 120_000 },
  });
  const { value } = await video(`requests/${film.requestId}?teamId=${teamId}`);
  const readFile = async () => file ?? Promise.reject(new Error("no file"));
  const restored = await restoreFailedVideoInput(failed, 303, value, readFile);
  expect(restored.frames).toEqual(film.form.frames);
  expect(await ledger()).toBe("reserve return");
});

test("the history comes in pages, of one tool or of all", async () => {
  const { catalogue, order, video, teamId } = await openTeam();
  expect(readVideoEntryProfiles(catalogue.entryProfiles)).toEqual(videoEntryProfiles);
  for (let count = 0; count < 21; count += 1)
    await (await order(count === 0 ? undefined : 301, { mode: "text" })).submit();
  const read = async (page: number, entry?: VideoEntry) => {
    const scope = entry ? `&entryProfileId=${entry}` : "";
    const { value } = await video(`tasks?teamId=${teamId}&page=${page}${scope}`);
    const { items, hasMore } = readVideoHistory(value, { teamId, page, entry, scoped: true });
    return [items.length, hasMore];
  };
  expect(await read(1)).toEqual([20, true]);
  expect(await read(2)).toEqual([1, false]);
  expect(await read(1, 301)).toEqual([20, false]);
  expect(await read(1, 302)).toEqual([0, false]);
});
