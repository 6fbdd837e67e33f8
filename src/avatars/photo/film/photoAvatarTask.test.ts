import { readPhotoAvatarForm } from "./photoAvatarForm";
import { readPhotoAvatarQuote, readPhotoAvatarReceipt } from "./photoAvatarQuote";
import { acceptPhotoAvatarTask, readPhotoAvatarTask } from "./photoAvatarTask";

const requestId = "0b6d7d4e-58ab-4e25-9f64-9e6b1c2d3e4f";
const speechId = "1c7e8e5f-69bc-4f36-8a75-af7c2d3e4f50";
const hash = "a".repeat(64);
const file = { workspaceId: 1, parentId: 0, kind: "file", status: "ready" } as const;
const photo = { ...file, id: 1, name: "我.png", size: 4000, mime: "image/png" };
const audio = { ...file, id: 2, name: "配音.wav", size: 3000, mime: "audio/wav" };
const film = { ...file, id: 3, name: "成片.mp4", size: 5000, mime: "video/mp4" };
const script = { text: "你好", speakerId: 106, rate: 1.2, pitch: 0 };
const form = { mode: "text", ...script, textAudioRequestId: speechId, characterId: 1, audio };
const own = { mode: "audio", ...script, characterFile: photo, audio };

test.each<[string, object]>([
  ["原照片数字人草稿配置无效", { ...form, prompt: "" }],
  ["原照片数字人草稿配置无效", { ...form, rate: 0.95 }],
  ["原照片数字人草稿配置无效", { ...form, text: "字".repeat(501) }],
  ["原照片数字人草稿配置无效", { ...form, characterId: 999 }],
  ["原团队音色身份或名称无效", { ...form, teamVoiceName: "我的声音" }],
  ["原团队音色身份或名称无效", { ...form, teamVoiceId: speechId, teamVoiceName: " " }],
  ["原文字配音编号或声音尚未保存", { ...form, audio: undefined }],
  ["请选择当前团队10MB以内的角色照片", { ...form, characterFile: photo }],
  ["请选择当前团队10MB以内的角色照片", { ...own, characterFile: { ...photo, mime: "image/gif" } }],
  ["云素材信息不完整或不属于当前团队", { ...own, characterFile: { ...photo, workspaceId: 2 } }],
  ["请选择本团队50MB以内的完整音频", { ...own, audio: { ...audio, size: 52_428_801 } }],
])("a form is refused: %s", (message, refused) => {
  expect(() => readPhotoAvatarForm(refused, 1)).toThrow(message);
});

test("a speed is kept without the traces of its slider", () => {
  expect(readPhotoAvatarForm({ ...form, rate: 1.2 + 1e-10 }, 1)).toEqual(form);
});

const sound = (samples: number) => ({
  samples,
  duration: samples / 24_000,
  bytes: 2 * samples + 44,
  sha256: hash,
});

/** A voice that is cut where it is said. */
function voice(samples: number, ...cuts: number[]) {
  const ends = [...cuts, samples];
  const parts = ends.map((endSample, index) => {
    const startSample = ends[index - 1] ?? 0;
    return { index, startSample, endSample, ...sound(endSample - startSample) };
  });
  return { sampleRate: 24_000, channels: 1, format: "wav", ...sound(samples), parts };
}

const long = 432_001;
const prints = { sha256: hash, mime: "image/jpeg", width: 400, height: 7000, bytes: 9 };
const heard = { kind: "audio", fileId: 2, mime: audio.mime, bytes: audio.size, sha256: hash };
const source = {
  profileId: 346,
  mode: "text",
  character: { kind: "builtin", id: 1 },
  componentHash: hash,
  image: {
    kind: "image",
    fileId: 1,
    source: { kind: "photo-avatar", id: 1, index: 0 },
    ...prints,
  },
  audio: { ...heard, durationMs: 18_001 },
  originalCharacter: { id: 1, name: "新闻主播", speakerId: 106 },
  textSource: { requestId: speechId, ...script, componentHash: hash, sha256: hash },
  voice: voice(long, 216_000),
};
const totals = [
  { bucket: "basic", points: 2 },
  { bucket: "aigc", points: 37 },
];
const bought = { source, model: "wan2.2-s2v", totals, segmentsTotal: 2 };
const owner = { profileId: 346, teamId: 1, requestId };
const quote = { ...owner, ...bought, expiresAt: 1, quoteToken: "t" };

test.each<[string, object, number?]>([
  ["照片数字人的原角色或声音指纹无效", { image: { ...source.image, width: 399 } }],
  ["照片数字人的原角色或声音指纹无效", { character: { kind: "builtin", id: 2 } }],
  ["照片数字人的原角色或声音指纹无效", { audio: { ...source.audio, durationMs: 2000 } }],
  ["原素材角色名称或音色身份不同", { originalCharacter: { id: 1, name: "", speakerId: 106 } }],
  [
    "自己的角色照片不能冒充原素材角色",
    {
      character: { kind: "file", fileId: 1 },
      image: { ...source.image, source: undefined },
    },
  ],
  ["原数字人文案、音色或完整配音回执不同", { textSource: undefined }],
  [
    "原数字人文案、音色或完整配音回执不同",
    { textSource: { ...source.textSource, sha256: "b".repeat(64) } },
  ],
  ["上传声音不能冒充文案生成", { mode: "audio" }],
  ["完整驱动声音或分段计划无效", { voice: voice(long) }, 1],
  ["完整驱动声音或分段计划无效", { voice: voice(48_000) }, 1],
  ["原声音分段缺失或被截短", { voice: voice(long, 48_000) }],
  ["原声音分段缺失或被截短", { voice: voice(864_000, 431_999) }],
  [
    "原驱动声音尾部缺失",
    { voice: { ...voice(long, 216_000), parts: voice(long - 1, 216_000).parts } },
  ],
  ["报价使用了其他角色或声音", { audio: { ...source.audio, fileId: 9 } }],
  ["报价使用了其他角色或声音", { textSource: { ...source.textSource, text: " 你好" } }],
])("a price is refused: %s", (message, change, segmentsTotal = 2) => {
  const read = (reply: object) =>
    readPhotoAvatarQuote(reply, 1, requestId, readPhotoAvatarForm(form, 1));
  expect(read(quote)).toEqual(quote);
  const refused = { ...quote, segmentsTotal, source: { ...source, ...change } };
  // As it comes from the service, which leaves out what has no value.
  expect(() => read(JSON.parse(JSON.stringify(refused)))).toThrow(message);
});

test("both prices have to be there, each for its part", () => {
  const refused = { ...quote, totals: totals.toReversed() };
  expect(() => readPhotoAvatarQuote(refused, 1, requestId, readPhotoAvatarForm(form, 1))).toThrow(
    "人物检测与口型分段算力报价不完整",
  );
});

const receipt = readPhotoAvatarReceipt(
  JSON.stringify({ teamId: 1, requestId, quoteToken: "t", form, binding: bought }),
  1,
);
const reply = {
  ...owner,
  ...{ status: "processing", inFlight: true, createdAt: 1, message: "" },
  ...bought,
  ...{ segmentsReady: 1, billingReview: false, duration: source.voice.duration },
};
const made = { status: "ready", segmentsReady: 2, file: film };
const read = (change: object) => readPhotoAvatarTask({ ...reply, ...change }, 1, requestId);

test.each<[string, object]>([
  ["照片数字人结果不属于原账号、团队或请求", { status: "completed" }],
  ["原照片数字人缺少完整输入回执", { status: "failed", source: undefined }],
  ["原照片数字人完整时长或分段无效", { duration: 18 }],
  ["原照片数字人完整时长或分段无效", { segmentsReady: 3 }],
  ["原数字人成片尚未保存", { file: film }],
  ["原数字人成片仍有缺失分段", { ...made, segmentsReady: 1 }],
  ["原数字人成片仍有缺失分段", { ...made, file: undefined }],
])("a task is refused: %s", (message, change) => {
  expect(() => read(change)).toThrow(message);
});

test("a task goes on, and never becomes another one", () => {
  const [ready, removed] = [read(made), read({ status: "removed", segmentsReady: 0 })];
  const closed = read({ status: "cancelled", source: undefined });
  expect(acceptPhotoAvatarTask(read({}), ready, receipt)).toBe(ready);
  expect(acceptPhotoAvatarTask(ready, removed, receipt)).toBe(removed);
  expect(acceptPhotoAvatarTask(undefined, closed, receipt)).toMatchObject({ totals: [] });
  for (const [known, fresh] of [
    [removed, ready],
    [read({ status: "failed" }), read({})],
    [read({}), read({ segmentsReady: 0 })],
    [ready, read({ ...made, file: { ...film, id: 4 } })],
  ] as const)
    expect(() => acceptPhotoAvatarTask(known, fresh, receipt)).toThrow("已完成结果发生变化");
  const other = read({ source: { ...source, note: "" } });
  expect(() => acceptPhotoAvatarTask(undefined, other, receipt)).toThrow("算力发生变化");
});
