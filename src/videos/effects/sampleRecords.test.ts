import { ids, teamId, teamPicture, videoModel, videoTask } from "@/films/testing/videoFixtures";
import { defaultDanceForm } from "../dance/danceForm";
import { danceRecordTool } from "../dance/danceRecords";
import { effectRecordTool, readEffectTask } from "./effectRecords";
import { createSampleRecords } from "./sampleRecords";

const measures = { sha256: "a".repeat(64), width: 720, height: 1280 };
const photo = { fileId: 9, kind: "image", mime: "image/png", bytes: 1000, ...measures };
const film = {
  fileId: 61,
  kind: "video",
  mime: "video/mp4",
  bytes: 5000,
  ...measures,
  durationMs: 5000,
  hasAudio: true,
  source: { kind: "native-effect-video", id: 61, index: 0 },
};
const effect = {
  id: 61,
  title: "飞向花花世界",
  originalRecordInsId: 277,
  executionMode: "whole-sample-reference-reconstruction",
  originalPrivateExecutionRecovered: false,
};
const input = {
  profileId: 305,
  effect,
  model: "model",
  prompt: "跟着样片表演",
  duration: 5,
  resolution: "720p",
  aspect_ratio: "9:16",
  count: 1,
  references: [photo, film],
};
const effects = createSampleRecords(effectRecordTool(305), teamId);

test.each<[string, object]>([
  ["原特效名称、用途或生成规格无效", { effect: { ...effect, title: "别的模版" } }],
  ["原特效名称、用途或生成规格无效", { profileId: 304 }],
  ["原特效名称、用途或生成规格无效", { references: [film] }],
  ["原特效名称、用途或生成规格无效", { watermark: true }],
  ["原特效模板编号无效", { effect: undefined }],
  ["原特效素材指纹或尺寸无效", { references: [{ ...photo, sha256: "A".repeat(64) }, film] }],
  ["原特效素材字段无效", { references: [{ ...photo, source: film.source }, film] }],
  ["原主体照片格式不同", { references: [{ ...photo, mime: "image/webp" }, film] }],
  [
    "原特效完整样片身份或时长不同",
    { references: [photo, { ...film, source: { ...film.source, id: 62 } }] },
  ],
  ["原特效样片被截短或画幅方向不一致", { references: [photo, { ...film, durationMs: 5001 }] }],
  ["原特效样片被截短或画幅方向不一致", { aspect_ratio: "16:9" }],
])("what an effect was made from is refused: %s", (message, change) => {
  expect(effects.readInput(input)).toMatchObject(input);
  expect(() => effects.readInput({ ...input, ...change })).toThrow(message);
});

test("two people need two photos, each in its place", () => {
  const dances = createSampleRecords(danceRecordTool, teamId);
  const { sampleOf } = danceRecordTool;
  const { named, source } = sampleOf(91_930);
  const shown = { ...film, fileId: 91_930, source };
  const other = { ...photo, fileId: 10 };
  const { effect: _, ...settings } = input;
  const dance = { ...settings, profileId: 347, ...named, references: [photo, other, shown] };
  expect(dances.readInput(dance).references).toHaveLength(3);
  expect(() => dances.readInput({ ...dance, references: [photo, photo, shown] })).toThrow(
    "原样片被截短或画幅、独立照片数量不同",
  );
  expect(() => dances.readInput({ ...dance, references: [photo, shown] })).toThrow(
    "原唱歌跳舞名称、用途或生成规格不同",
  );
  const swapped = {
    ...defaultDanceForm(teamId),
    templateId: 91_930,
    photos: [teamPicture(10), teamPicture(9)] as const,
  };
  expect(() =>
    dances.readQuote({ ...quote, referenceCount: 3, binding: dance }, swapped, []),
  ).toThrow("原报价或回执与照片位置不同");
});

const form = { effectId: 61, photo: teamPicture(9) };
const model = videoModel({ maxVideos: 1, maxVideoBytes: 6000, maxVideoSeconds: 60 });
const quote = {
  teamId,
  model: "model",
  points: 25,
  bucket: "aigc",
  expiresAt: 1,
  quoteToken: "token",
  referenceCount: 2,
  binding: input,
};

test.each<[string, object, object]>([
  ["of another photo", { photo: teamPicture(10) }, {}],
  ["of another template", { effectId: 62 }, {}],
  ["of a file that has changed", { photo: teamPicture(9, { size: 1001 }) }, {}],
  ["from a model that takes no films", {}, { maxVideos: 0 }],
  ["from a model that takes only smaller films", {}, { maxVideoBytes: 4999 }],
])("a price %s is refused", (_, formChange, modelChange) => {
  expect(effects.readQuote(quote, form, [model])).toMatchObject({ points: 25 });
  expect(() =>
    effects.readQuote(quote, { ...form, ...formChange }, [{ ...model, ...modelChange }]),
  ).toThrow("原特效报价与照片、整段样片或当前模型能力不同");
});

const record = { ...videoTask, profileId: 305, points: 25, bucket: "aigc", input };
const receipt = effects.readReceipt(
  JSON.stringify({
    teamId,
    profileId: 305,
    requestId: ids.request,
    id: ids.task,
    quoteToken: "token",
    form,
    binding: input,
    points: 25,
    bucket: "aigc",
  }),
);

test.each<[string, object]>([
  ["another task", { id: ids.otherTask }],
  ["another price", { points: 26 }],
  ["other settings", { input: { ...input, prompt: "别的" } }],
])("the service can't answer with %s than was agreed to", (_, change) => {
  const known = effects.readTask(record);
  expect(effects.acceptTask(undefined, known, receipt)).toEqual(known);
  expect(() =>
    effects.acceptTask(known, effects.readTask({ ...record, ...change }), receipt),
  ).toThrow("原特效任务与付费回执不同");
});

test("an earlier film stays what it was", () => {
  const known = effects.readTask(record);
  expect(effects.acceptRow(known, known)).toEqual(known);
  expect(() => effects.acceptRow(known, { ...known, id: ids.otherTask })).toThrow(
    "原特效记录编号或确认内容已变化",
  );
});

test("a list of all films tells these tools apart", () => {
  expect(readEffectTask(record, teamId, ids.request, 305).profileId).toBe(305);
  expect(() => readEffectTask(record, teamId, ids.request, 304)).toThrow("原任务不属于创意特效");
  expect(() => readEffectTask({ ...record, input: undefined }, teamId, undefined, 305)).toThrow(
    "已受理的原特效任务缺少确认输入",
  );
});
