/*
 * Checks the readers of voice files, forms, quotes, receipts, results and options against one
 * valid example of each. The tables name a reader and the fields to change in its example, so a
 * row shows just what makes the difference. One table lists changes that must still be read, the
 * other those that must be refused, with the message expected. The last tests cover how two states
 * of a task are merged and how pasted text is cleaned.
 */
import { cloneOptions, speechOptions } from "./teamVoices";
import { typedName, typedScript } from "./voiceFields";
import { readCloneForm, readSpeechForm, voiceFile } from "./voiceForms";
import {
  cloneResult,
  readCloneQuote,
  readCloneReceipt,
  readSpeechQuote,
  readSpeechReceipt,
  sameVoiceTask,
  speechResult,
} from "./voiceRequests";

const id = "0b1f6a52-6a5e-4c1b-9d1f-0d4b0a3f6c11";
/**
 * Differs from the first in its last digit alone, so a comparison has to look at the whole id.
 */
const otherId = "0b1f6a52-6a5e-4c1b-9d1f-0d4b0a3f6c12";
const asked = { teamId: 7, requestId: id };
const megabyte = 1024 * 1024;
const voice = { id, teamId: 7, name: "阿南", language: "中文" };
const place = { id: 3, workspaceId: 7, parentId: 1, kind: "file", status: "ready" };
/**
 * Exactly at the limit of 50 megabytes; one byte more is refused below. The sound that follows
 * sits at its own limit of 20.
 */
const sample = { ...place, name: "我.m4a", size: 50 * megabyte, mime: "audio/mp4" };
const sound = { ...place, name: "说.wav", size: 20 * megabyte, mime: "audio/wav" };
/**
 * The spaces around the name are deliberate: the receipt below says "旁白" and still has to match
 * this form.
 */
const form = { name: " 旁白 ", language: "中文", authorized: true, sample };
/**
 * Counts as 3 + 2 + 3 = 8 characters, line break and tab included, which is the number the speech
 * quote is read with.
 */
const spoken = { voiceId: id, text: "第一行\n\t第二行", language: "中文" };
const price = { quoteToken: "q", points: 0, bucket: "basic", expiresAt: 1 };
const clone = { ...asked, id, status: "processing", name: "阿南", language: "中文", fileId: 3 };
const speech = { ...asked, id, status: "save_pending", duration: 600, ...spoken };
const options = { accountId: "a1", teamId: 7, ready: true, languages: ["中文"] };
const limits = { minSeconds: 10, maxSeconds: 60, maxBytes: 50 * megabyte, canManage: false };

/**
 * The change is spread last, so it wins over the example, and a field set to undefined counts as
 * missing.
 */
const readers = {
  sample: (value: object) => voiceFile({ ...sample, ...value }, 7, "sample"),
  sound: (value: object) => voiceFile({ ...sound, ...value }, 7, "speech"),
  cloneForm: (value: object) => readCloneForm({ ...form, ...value }, 7),
  speechForm: (value: object) => readSpeechForm({ ...spoken, ...value }),
  // 60.05 seconds is the longest duration tried that passes; 60.06 is refused below.
  cloneQuote: (value: object) =>
    readCloneQuote({ ...asked, ...price, duration: 60.05, ...value }, asked),
  speechQuote: (value: object) =>
    readSpeechQuote({ ...asked, ...price, characters: 8, ...value }, asked, 8),
  // Receipts are read from their stored text. JSON.stringify drops undefined fields, so such a
  // change yields a receipt without that field.
  cloneReceipt: (value: object) =>
    readCloneReceipt(
      JSON.stringify({ ...asked, quoteToken: "q", name: "旁白", form, ...value }),
      7,
    ),
  speechReceipt: (value: object) =>
    readSpeechReceipt(
      JSON.stringify({ ...asked, quoteToken: "q", voiceName: "阿南", form: spoken, ...value }),
      7,
    ),
  clone: (value: object) => cloneResult({ ...clone, ...value }, 7, id),
  speech: (value: object) => speechResult({ ...speech, ...value }, 7, id),
  cloneOptions: (value: object) => cloneOptions({ ...options, ...limits, ...value }, "a1", 7),
  speechOptions: (value: object) =>
    speechOptions({ ...options, maxCharacters: 600, items: [voice], ...value }, "a1", 7),
};
type Kind = keyof typeof readers;

// Many rows sit on a border: twenty faces are 40 UTF-16 units but count as 20 characters, and a
// form may still be empty where a receipt may not. A cancelled clone may lack its id, name and
// file.
test.each<[Kind, object]>([
  ["sample", {}],
  ["sound", {}],
  ["cloneForm", { name: "  " }],
  ["cloneForm", { name: "😀".repeat(20), sample: undefined }],
  ["speechForm", { voiceId: "", text: "" }],
  ["cloneQuote", {}],
  ["speechQuote", {}],
  ["cloneReceipt", {}],
  ["cloneReceipt", { id, form: undefined }],
  ["speechReceipt", {}],
  ["speechReceipt", { quoteToken: "q".repeat(16_000), form: undefined }],
  ["clone", {}],
  ["clone", { status: "ready", voice }],
  ["clone", { status: "cancelled", id: undefined, name: "", language: "", fileId: 0 }],
  ["speech", {}],
  ["speech", { status: "ready", file: sound }],
  ["speech", { status: "not_submitted", id: undefined }],
  ["cloneOptions", {}],
  ["speechOptions", {}],
])("%s with %j is read", (kind, change) => {
  expect(readers[kind](change)).toBeDefined();
});

const files = "声音素材不属于当前团队或尚未就绪";
const quotes = "声音报价与当前配置不一致";
const states = "声音结果不属于原账号、团队或提交";

// The message tells which check refused. A sample of another team fails with the message for
// files, not the one for forms, because the nested reader throws first. A vertical tab is refused
// here, although typedScript would turn it into a line break.
test.each<[Kind, object, string]>([
  ["sample", { size: 50 * megabyte + 1 }, files],
  ["sample", { mime: "image/png" }, files],
  ["sample", { status: "pending" }, files],
  ["sound", { mime: "audio/mpeg" }, files],
  ["cloneForm", { name: "长".repeat(21) }, "原声音配置无效"],
  ["cloneForm", { name: "两\n行" }, "原声音配置无效"],
  ["cloneForm", { sample: { ...sample, workspaceId: 8 } }, files],
  ["speechForm", { text: "\v" }, "原配音配置无效"],
  ["speechForm", { voiceId: id.toUpperCase() }, "原配音配置无效"],
  ["cloneQuote", { duration: 60.06 }, quotes],
  ["cloneQuote", { bucket: "aigc" }, quotes],
  ["cloneQuote", { requestId: otherId }, quotes],
  ["speechQuote", { characters: 9 }, quotes],
  ["cloneReceipt", { teamId: 8 }, "原声音提交回执无效，已暂停新提交"],
  ["cloneReceipt", { name: " " }, "原声音名称记录无效"],
  ["cloneReceipt", { name: undefined }, "原声音名称记录无效"],
  ["cloneReceipt", { form: { ...form, authorized: false } }, "原声音回执与配置不一致"],
  ["speechReceipt", { form: { ...spoken, text: " " } }, "原配音回执与配置不一致"],
  ["clone", { id: undefined }, states],
  ["clone", { status: "not_submitted" }, states],
  ["clone", { status: "ready" }, "音色尚未审核可用，不能接受团队音色"],
  ["clone", { voice }, "音色尚未审核可用，不能接受团队音色"],
  ["clone", { status: "failed", fileId: 0 }, "声音创建配置回执无效"],
  ["speech", { duration: undefined }, "配音结果缺少有效音频回执"],
  ["speech", { status: "ready" }, "配音结果缺少有效音频回执"],
  ["speech", { voiceId: undefined }, "原配音配置无效"],
  ["speech", { text: " " }, "原配音内容回执无效"],
  ["cloneOptions", { languages: ["中文", "中文"] }, "声音配置不属于当前账号或团队"],
  ["cloneOptions", { maxBytes: 50 * megabyte + 1 }, "声音样本限制无效"],
  ["speechOptions", { items: [voice, voice] }, "团队音色目录重复"],
])("%s with %j is refused: %s", (kind, change, message) => {
  expect(() => readers[kind](change)).toThrow(message);
});

test("what has failed or was closed stays so, and no request becomes another one", () => {
  const task = (status: string, taskId?: string) => ({ requestId: id, status, id: taskId });
  const other = { ...task("processing", otherId), requestId: otherId };
  // Both states carry the same request and task, so the status alone decides.
  const merge = (known: string, fresh: string) =>
    sameVoiceTask(task(known, id), task(fresh, id)).status;
  // A failure outlasts a later "processing", whereas "ready" gives way to it.
  expect([merge("failed", "processing"), merge("ready", "processing")]).toEqual([
    "failed",
    "processing",
  ]);
  // Another request isn't merged: the fresh object itself comes back, even after a failure.
  expect(sameVoiceTask(task("failed", id), other)).toBe(other);
  const foreign = "原声音提交返回了不同任务";
  // A task that had an id can't lose it, and in the next case one cancelled without an id can't
  // gain one.
  expect(() => sameVoiceTask(task("processing", id), task("processing"))).toThrow(foreign);
  expect(() => sameVoiceTask(task("cancelled"), task("processing", id))).toThrow(foreign);
});

test("what is pasted is kept as far as it can be", () => {
  // The text has nine characters before the escape sign is removed and eight after. Cutting it
  // first would lose the full stop.
  expect(typedScript("第一行\v第二行\u001b。", 8)).toBe("第一行\n第二行。");
  expect(typedName("两\n行", 20)).toBe("两 行");
  // 700 faces are 1400 UTF-16 units; the cut counts faces, so it leaves 600 whole ones and splits
  // none.
  expect(typedScript("😀".repeat(700), 600)).toBe("😀".repeat(600));
});
