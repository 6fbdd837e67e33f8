import { textSpeechTool } from "../speech/textSpeechTool";
import { readSynthesisForm } from "./synthesisForm";
import { synthesisOrders } from "./synthesisOrders";
import { acceptSynthesisTask, readSynthesisTask } from "./synthesisTask";

const { readQuote, readReceipt } = synthesisOrders(textSpeechTool);
const requestId = "0b1f6a52-6a5e-4c1b-9d1f-0d4b0a3f6c11";
const order = { teamId: 1, requestId };
const form = { text: "春天", speakerId: 106, bgmId: 2 };
const output = { format: "wav", sampleRate: 24000, channels: 1, rate: 1, bgmVolume: 0.3 };
const binding = {
  source: { profileId: 324, ...form },
  model: "qwen-audio-3.1-tts-next",
  output,
  componentHash: "a".repeat(64),
  segmentsTotal: 3,
};
const price = { points: 10, bucket: "basic", quoteToken: "token" };
const declared = {
  reconstruction: true,
  originalVoiceExact: false,
  originalOutputSpecVerified: false,
};
const quote = { profileId: 324, ...order, ...price, expiresAt: 1, ...declared, ...binding };

test.each<[string, object]>([
  ["原文案配音草稿无效", { text: "长".repeat(1501) }],
  ["原文案配音草稿无效", { pitch: 0 }],
  ["原配音员或背景音乐配置无效", { speakerId: 2 }],
  ["原配音员或背景音乐配置无效", { speakerId: "106" }],
  ["原配音员或背景音乐配置无效", { bgmId: 106 }],
])("a form is refused: %s", (message, change) => {
  const readForm = readSynthesisForm(textSpeechTool);
  expect(readForm({ ...form, text: "长".repeat(1500), bgmId: 0 }).bgmId).toBe(0);
  expect(() => readForm({ ...form, ...change })).toThrow(message);
});

const wrong = "原模版配音模型、分段或输出规格已变化";
test.each<[string, object]>([
  ["原文案配音报价身份或费用无效", { originalVoiceExact: true }],
  ["原文案配音报价身份或费用无效", { points: -1 }],
  ["原文案配音来源无效", { source: { ...binding.source, pitch: 0 } }],
  ["配音报价改变了原文、配音员或背景音乐", { source: { ...binding.source, speakerId: 171 } }],
  [wrong, { source: { ...binding.source, text: "\u3000" } }],
  [wrong, { output: { ...output, bgmVolume: 0 } }],
  [wrong, { output: { ...output, pitch: 0 } }],
  [wrong, { segmentsTotal: 21 }],
  [wrong, { componentHash: "A".repeat(64) }],
])("a price is refused: %s", (message, change) => {
  const read = (reply: object) => readQuote(reply, 1, requestId, form);
  expect(read(quote)).toMatchObject(binding);
  expect(() => read({ ...quote, ...change })).toThrow(message);
});

const file = {
  id: 5,
  workspaceId: 1,
  parentId: 1,
  kind: "file",
  name: "配音.wav",
  size: 9,
  mime: "audio/wav",
  status: "ready",
};
const spent = { settledPoints: 5, reservedPoints: 5.0005, billingReview: false };
const running = {
  profileId: 324,
  ...order,
  status: "processing",
  inFlight: true,
  createdAt: 1,
  message: "",
  segmentsReady: 2,
  ...price,
  ...spent,
  ...binding,
};
const ready = { ...running, status: "ready", segmentsReady: 3, file, duration: 600 };
const readTask = (reply: object) => readSynthesisTask(reply, textSpeechTool, order);

const incomplete = "原配音时长、完整分段或归档待核对";
test.each<[string, object]>([
  ["配音结果不属于原功能、账号、团队或请求", { status: "done" }],
  ["原文案配音输入尚未核对", { source: undefined, status: "failed" }],
  ["原配音分段或算力回执无效", { reservedPoints: 5.002 }],
  ["原配音云文件未完成或格式不一致", { status: "processing" }],
  ["原配音云文件未完成或格式不一致", { file: { ...file, mime: "audio/mpeg" } }],
  [incomplete, { file: undefined }],
  [incomplete, { segmentsReady: 2 }],
  [incomplete, { duration: 600.01 }],
  [incomplete, { duration: undefined }],
])("a task is refused: %s", (message, change) => {
  const sent = (record: object) => JSON.parse(JSON.stringify(record));
  expect(readTask(sent(ready))).toMatchObject({ file, duration: 600 });
  expect(() => readTask(sent({ ...ready, ...change }))).toThrow(message);
});

test("a task follows what was agreed to, and never steps back", () => {
  const receipt = readReceipt(JSON.stringify({ ...order, ...price, form, binding }), 1);
  const follow = (known: object, fresh: object) => () =>
    acceptSynthesisTask(readTask(known), readTask(fresh), receipt);
  const stepsBack = "原配音任务或归档状态已变化";
  const { file: _, duration, ...gone } = { ...ready, status: "removed", segmentsReady: 0 };
  expect(follow(running, ready)).not.toThrow();
  expect(follow(ready, gone)).not.toThrow();
  expect(follow(running, { ...running, segmentsReady: 1 })).toThrow(stepsBack);
  expect(follow({ ...running, status: "failed" }, running)).toThrow(stepsBack);
  expect(follow(ready, { ...ready, file: { ...file, id: 6 } })).toThrow(stepsBack);
  const turned = Object.fromEntries(Object.entries(output).reverse());
  expect(follow(running, { ...running, output: turned })).toThrow(
    "原配音模型、分段、音乐或算力已变化",
  );
});
