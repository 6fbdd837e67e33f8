/*
 * Checks that the readers of writingTask rebuild good input and refuse altered input with the
 * right message. One valid quote, receipt and result serve as the base, and small helpers change a
 * field or two before reading them.
 */
import {
  readWritingHistory,
  readWritingModels,
  readWritingQuote,
  readWritingReceipt,
  readWritingResult,
  writingDraft,
} from "./writingTask";

const requestId = "0b1f6a52-6a5e-4c1b-9d1f-0d4b0a3f6c11";
const owner = { teamId: 7, profileId: 140 };
const price = { model: "qwen-plus", topic: "夏夜", points: 2, bucket: "basic" };
const quote = { ...owner, ...price, pricingVersion: "1", expiresAt: 1, quoteToken: "q" };
/**
 * Read while the module loads, so if this base receipt were refused, the file would fail before
 * its first test.
 */
const receipt = readWritingReceipt(JSON.stringify({ ...owner, requestId, quote }), 7, 140);
const result = {
  ...owner,
  requestId,
  ...price,
  status: "completed",
  content: "蝉鸣",
  retryable: false,
  message: "文案已完成",
};

/**
 * The topic is passed as typed, with white space, while the base quote holds it trimmed; the good
 * case therefore proves the trimming too. The helper returns a function because toThrow has to
 * make the call itself.
 */
const readQuote = (change: object) => () =>
  readWritingQuote({ ...quote, ...change }, 7, 140, "qwen-plus", " 夏夜\n");
/**
 * The change is spread last, so it can replace the owner, the id or the quote.
 */
const readReceipt = (change: object) => () =>
  readWritingReceipt(JSON.stringify({ ...owner, requestId, quote, ...change }), 7, 140);
const readResult = (change: object) => () => readWritingResult({ ...result, ...change }, receipt);
/**
 * The last argument is the page asked for. A change of { page: 2 } therefore stands for a reply to
 * another request.
 */
const readPage =
  (change: object, rows: object[] = [result]) =>
  () =>
    readWritingHistory({ ...owner, page: 1, hasMore: false, items: rows, ...change }, 7, 140, 1);

it("rebuilds what belongs to the request", () => {
  // Comparing JSON text also fixes the order of the keys, which toEqual would ignore, and shows
  // that the extra wallet is dropped.
  expect(JSON.stringify(readQuote({ wallet: {} })())).toBe(JSON.stringify(quote));
  expect(readResult({ other: 1 })()).toEqual(result);
  expect(readPage({})()).toEqual({ items: [result], hasMore: false });
  expect(readWritingModels({ ...owner, items: [] }, 7, 140)).toEqual([]);
  // An empty topic without a model is a valid draft; a model that is present but empty is refused
  // further down.
  expect(writingDraft({ profileId: 140, topic: "" }, 140)).toEqual({ profileId: 140, topic: "" });
});

/**
 * These repeat the readers' own messages, so a case fails when its input is refused by a different
 * check than the one meant.
 */
const otherQuote = "文字报价与原功能、本次输入或团队不一致";
const otherReceipt = "原文字回执不属于当前工具或团队";
const otherResult = "原文字结果与此次输入或回执不一致";

// The overlong text has 6001 characters, one more than readWritingResult allows.
it.each([
  ["a topic as it was typed", readQuote({ topic: " 夏夜\n" }), otherQuote],
  ["another model", readQuote({ model: "deepseek-v4-pro" }), otherQuote],
  ["a price below nothing", readQuote({ points: -1 }), otherQuote],
  [
    "a tool that can't write",
    () => readWritingQuote({ ...quote, profileId: 2 }, 7, 2, "qwen-plus", "夏夜"),
    otherQuote,
  ],
  [
    "an unknown tool",
    () => readWritingQuote(quote, 7, 999, "qwen-plus", "夏夜"),
    "原文字工具身份尚未核验",
  ],
  ["another team's receipt", readReceipt({ teamId: 8 }), otherReceipt],
  [
    "a receipt under a strange id",
    readReceipt({ requestId: requestId.toUpperCase() }),
    otherReceipt,
  ],
  ["a receipt that is no JSON", () => readWritingReceipt("{", 7, 140), otherReceipt],
  ["a finished text of white space", readResult({ content: " \n" }), otherResult],
  ["a failure with a text", readResult({ status: "failed" }), otherResult],
  ["a finished text to be sent again", readResult({ retryable: true }), otherResult],
  ["a text that is too long", readResult({ content: "字".repeat(6001) }), otherResult],
  ["another price", readResult({ points: 3 }), otherResult],
  ["another page", readPage({ page: 2 }), "文字记录分页或所属功能不一致"],
  ["the same record twice", readPage({}, [result, result]), "文字记录重复"],
  ["a record without a topic", readPage({}, [{ ...result, topic: "" }]), "文字记录输入无效"],
  ["a record of another team", readPage({}, [{ ...result, teamId: 8 }]), otherResult],
  [
    "a model twice",
    () =>
      readWritingModels(
        {
          ...owner,
          items: [
            { id: "qwen-plus", name: "甲" },
            { id: "qwen-plus", name: "乙" },
          ],
        },
        7,
        140,
      ),
    "文字模型规格无效",
  ],
  [
    "a draft with an empty model",
    () => writingDraft({ profileId: 140, topic: "", model: "" }, 140),
    "原文字草稿与当前工具不一致",
  ],
])("refuses %s", (_, read, message) => {
  // Given a string, toThrow looks for it within the error's message.
  expect(read).toThrow(message);
});
