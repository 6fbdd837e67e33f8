/*
 * Gives the readers of both kinds of voice one valid record and many altered copies, and expects
 * each altered one to be refused with its own message. A case names only the fields it changes, so
 * a refusal points at them. The last test fixes which changes a finished team speech may still go
 * through.
 */
import { synthesisOrders } from "@/sounds/synthesis/synthesisOrders";
import { readSynthesisTask } from "@/sounds/synthesis/synthesisTask";
import { anchorSpeechTool } from "./anchorSpeechTool";
import { checkTeamSpeechChange } from "./teamSpeechFlow";
import { teamSpeechRecords } from "./teamSpeechRecords";

const requestId = "0b1f6a52-6a5e-4c1b-9d1f-0d4b0a3f6c11";
const voiceId = "0b1f6a52-6a5e-4c1b-9d1f-0d4b0a3f6c12";
const order = { teamId: 1, requestId };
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
/**
 * JSON drops undefined fields, so `rate: undefined` in a case reaches the reader as a missing
 * field, as in a real reply.
 */
const sent = (record: object) => JSON.parse(JSON.stringify(record));

const form = { text: "春天", speakerId: 106, bgmId: 0, rate: 1.2 };
const output = {
  format: "wav",
  sampleRate: 24000,
  channels: 1,
  rate: 1.2,
  bgmVolume: 0,
  minimumDuration: 3,
};
const anchorQuote = {
  profileId: 346,
  ...order,
  points: 2,
  bucket: "basic",
  quoteToken: "token",
  expiresAt: 1,
  reconstruction: true,
  originalVoiceExact: false,
  originalOutputSpecVerified: false,
  source: { profileId: 346, ...form },
  model: "qwen-audio-3.1-tts-next",
  output,
  componentHash: "a".repeat(64),
  segmentsTotal: 2,
};

const wrong = "原模版配音模型、分段或输出规格已变化";
const otherVoice = "原照片数字人音色或配音参数不同";
// A rate of 1.25 fails because ten times it, 12.5, isn't whole. In the last case source and output
// agree on pitch -100, but the form asked for none, so the comparison with the form has to catch
// it.
test.each<[string, object]>([
  [wrong, { output: { ...output, rate: 1 } }],
  [wrong, { output: { ...output, pitch: 10 } }],
  [wrong, { output: { ...output, minimumDuration: 2 } }],
  [otherVoice, { source: { ...anchorQuote.source, bgmId: 2 } }],
  [otherVoice, { source: { ...anchorQuote.source, rate: 1.25 } }],
  [
    "配音报价改变了原文、配音员或背景音乐",
    { source: { ...anchorQuote.source, pitch: -100 }, output: { ...output, pitch: -100 } },
  ],
])("a price of a catalog's voice is refused: %s", (message, change) => {
  const { readQuote } = synthesisOrders(anchorSpeechTool);
  const read = (reply: object) => readQuote(reply, 1, requestId, form);
  // A pitch of 0 in the output says the same as no pitch in the source, so this quote must pass.
  expect(read({ ...anchorQuote, output: { ...output, pitch: 0 } }).source).toEqual(
    anchorQuote.source,
  );
  expect(() => read({ ...anchorQuote, ...change })).toThrow(message);
});

// The limit itself counts as long enough: 3 seconds pass and 2.9 don't.
test("a finished speech is long enough for lips", () => {
  const spent = { settledPoints: 1, reservedPoints: 0, billingReview: false, segmentsReady: 2 };
  const state = { status: "ready", inFlight: false, createdAt: 1, message: "", file };
  const read = (duration: number) => () =>
    readSynthesisTask({ ...anchorQuote, ...spent, ...state, duration }, anchorSpeechTool, order);
  expect(read(3)).not.toThrow();
  expect(read(2.9)).toThrow("原配音时长、完整分段或归档待核对");
});

const { readQuote, readReceipt, readResult, checkResult } = teamSpeechRecords;
/**
 * The text has 7 characters with its full stop, which is why a quote that counts 8 is refused
 * below.
 */
const script = { voiceId, text: "今天的茶很香。", language: "中文", rate: 0.8, pitch: 200 };
const teamQuote = {
  ...order,
  quoteToken: "token",
  points: 1,
  bucket: "basic",
  expiresAt: 1,
  characters: 7,
  profileId: 346,
  source: script,
};
const receipt = {
  ...order,
  quoteToken: "token",
  voiceName: "阿南",
  form: script,
  quote: teamQuote,
};
const result = { ...order, id: requestId, profileId: 346, status: "ready", ...script, file };
const finished = { ...result, duration: 5 };

const teamReaders = {
  quote: (change: object) => readQuote({ ...teamQuote, ...change }, order, script),
  receipt: (change: object) => readReceipt(JSON.stringify({ ...receipt, ...change }), 1),
  // A result is checked against the receipt it belongs to. That receipt is returned, so the
  // unchanged case can be compared with `receipt` just as in the reader above.
  result(change: object) {
    const known = readReceipt(JSON.stringify(receipt), 1);
    checkResult(readResult(sent({ ...finished, ...change }), 1, requestId), known);
    return known;
  },
};

const otherQuote = "照片数字人的原团队音色或文案与报价不同";
const otherResult = "照片数字人的完整团队配音结果与原文案不同";
// The receipt's rate of 1 is the usual one and drops out on reading, so it no longer matches the
// quoted 0.8. A pitch of 501 is just past the limit of 500 and fails earlier, with the message for
// voice settings.
test.each<[keyof typeof teamReaders, string, object]>([
  ["quote", otherQuote, { profileId: 327 }],
  ["quote", otherQuote, { source: { ...script, rate: undefined } }],
  ["quote", otherQuote, { source: { ...script, pitch: 0 } }],
  ["quote", "声音报价与当前配置不一致", { characters: 8 }],
  ["receipt", "照片数字人团队音色回执不完整", { quoteToken: "other" }],
  ["receipt", otherQuote, { form: { ...script, rate: 1 } }],
  ["receipt", otherVoice, { form: { ...script, pitch: 501 } }],
  ["result", otherResult, { profileId: undefined }],
  ["result", otherResult, { rate: undefined }],
  ["result", otherResult, { text: "今天的茶" }],
])("a %s of a team's voice is refused: %s", (kind, message, change) => {
  // The unchanged record must pass first; otherwise a refusal would say nothing about the change.
  expect(teamReaders[kind]({})).toMatchObject(kind === "quote" ? teamQuote : receipt);
  expect(() => teamReaders[kind](change)).toThrow(message);
});

test("a speech that is over can only be removed", () => {
  const read = (change: object) => readResult(sent({ ...finished, ...change }), 1, requestId);
  // Returns a function, so that `expect` can run the check and catch what it throws.
  const change = (known: object, fresh: object) => () =>
    checkTeamSpeechChange(read(known), read(fresh));
  const changed = "原团队音色已完成结果发生变化";
  const removed = { status: "removed", file: undefined };
  expect(change({}, removed)).not.toThrow();
  // The way back is closed: a removed speech can't become ready again.
  expect(change(removed, {})).toThrow(changed);
  expect(change({}, { status: "failed", file: undefined })).toThrow(changed);
  expect(change({}, { file: { ...file, id: 6 } })).toThrow(changed);
  // The base lasts 5 seconds, and two known lengths that differ are refused even though status and
  // file agree.
  expect(change({}, { duration: 6 })).toThrow(changed);
});
