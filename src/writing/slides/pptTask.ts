import * as v from "valibot";
import {
  amount,
  demand,
  isLegible,
  parseJson,
  type RecordOf,
  readBy,
  reader,
  uuid,
  wholeNumber,
} from "@/core/records";

export const pptProfileId = 323;
export const pptModel = "qwen-plus";
const mostEntries = 100;

const halfCharacter = /\p{Cs}/u;

/** Words of a presentation, at most so many characters as users count them. */
const words = (most: number) => {
  const isWhole = (value: string) => value.trim() !== "" && !halfCharacter.test(value);
  const isShort = (value: string) => [...value].length <= most;
  return v.pipe(v.string(), v.check(isLegible), v.check(isWhole), v.check(isShort));
};
const readWords = (most: number) => reader(words(most), "PPT方案文字不完整");
const text = (most: number) => readBy(readWords(most));

const readTopic = readWords(6000);
export const pptTopic = (topic: string) => readTopic(topic.trim());

const nothing = v.optional(v.never());
const list = <Item extends v.GenericSchema>(item: Item, most: number) =>
  v.pipe(v.array(item), v.minLength(1), v.maxLength(most));

const points = readBy(
  reader(v.strictObject({ subtitle: text(40), content: text(120) }), "PPT要点格式不同"),
);
const pages = readBy(
  reader(
    v.strictObject({
      chapter_detail_page_title: text(40),
      chapter_detail_content_title: list(points, 5),
    }),
    "PPT页面不完整",
  ),
);
const readChapter = (name: string) =>
  reader(
    v.strictObject({ chapter_title: v.literal(name), chapter_content: list(pages, 3) }),
    "PPT章节与原目录不同",
  );

const chapters = v.pipe(
  v.strictObject({
    title: v.unknown(),
    contents: list(v.unknown(), 6),
    textList: v.array(v.unknown()),
  }),
  v.check(({ contents, textList }) => contents.length === textList.length),
);
const readChapters = reader(chapters, "PPT目录与章节不完整");
const readTitle = readWords(80);
const readName = readWords(40);

/** A title, the names of the chapters, and the pages of each with their points. */
export function readPptOutline(json: string) {
  demand(typeof json === "string" && json.length <= 30_000, "PPT方案尚未完整返回");
  const { title, contents, textList } = readChapters(parseJson(json));
  const names = contents.map(readName);
  return {
    title: readTitle(title),
    contents: names,
    textList: names.map((name, index) => readChapter(name)(textList[index])),
  };
}

export type PptOutline = RecordOf<typeof readPptOutline>;

/** An outline as users read it. */
export function formatPptOutline(json: string): string {
  const { title, contents, textList } = readPptOutline(json);
  const names = contents.map((name, index) => `${index + 1}. ${name}`);
  const bodies = textList.map(({ chapter_content }, index) => {
    const number = index + 1;
    const lines = chapter_content.flatMap((page) => [
      `章节内容标题${number}：${page.chapter_detail_page_title}`,
      ...page.chapter_detail_content_title.flatMap(({ subtitle, content }, place) => [
        `章节内容要点标题${place + 1}：${subtitle}`,
        `章节内容要点内容${place + 1}：${content}`,
      ]),
    ]);
    return [`章节：${number}`, ...lines].join("\n");
  });
  return [`标题：${title}`, [`目录：${title}的章节`, ...names].join("\n"), ...bodies].join("\n\n");
}

/** The price of an outline about this topic. */
export const readPptQuote = (reply: unknown, teamId: number, topic: string) =>
  reader(
    v.object({
      teamId: v.literal(teamId),
      profileId: v.literal(pptProfileId),
      model: v.literal(pptModel),
      topic: v.literal(pptTopic(topic)),
      points: amount,
      bucket: v.literal("basic"),
      pricingVersion: text(200),
      expiresAt: wholeNumber(1),
      quoteToken: text(64_000),
      entryContext: nothing,
    }),
    "PPT报价与原主题或团队不同",
  )(reply);

export type PptQuote = RecordOf<typeof readPptQuote>;

const quoted = v.object({ topic: v.string() });

/** A request that was agreed to. It is stored before it is sent. */
export function readPptReceipt(stored: string, teamId: number) {
  const readReceipt = reader(
    v.strictObject({ teamId: v.literal(teamId), requestId: uuid, quote: quotedWith(teamId) }),
    "PPT原回执范围不同",
  );
  return readReceipt(parseJson(stored));
}

/** The quote is of the very topic that it names. */
const quotedWith = (teamId: number) =>
  readBy((quote) => readPptQuote(quote, teamId, v.is(quoted, quote) ? quote.topic : ""));

export type PptReceipt = RecordOf<typeof readPptReceipt>;

/** What became of a request; only a finished one has an outline. */
export function readPptResult(reply: unknown, { teamId, requestId, quote }: PptReceipt) {
  const result = reader(
    v.pipe(
      v.looseObject({
        teamId: v.literal(teamId),
        requestId: v.literal(requestId),
        profileId: v.literal(pptProfileId),
        model: v.literal(quote.model),
        topic: v.literal(quote.topic),
        points: v.literal(quote.points),
        bucket: v.literal(quote.bucket),
        status: v.picklist(["completed", "failed", "unconfirmed"]),
        retryable: v.boolean(),
        content: v.string(),
        entryContext: nothing,
      }),
      v.check(({ status, content, retryable }) =>
        status === "completed" ? !retryable : content === "",
      ),
    ),
    "PPT原结果与回执不同",
  )(reply);
  const message = readMessage(result.message);
  if (result.status === "completed") readPptOutline(result.content);
  return { ...result, message };
}

const readMessage = readWords(500);

export type PptResult = RecordOf<typeof readPptResult>;

const readEntries = reader(
  v.pipe(
    v.array(
      v.strictObject({
        requestId: uuid,
        topic: v.unknown(),
        content: v.string(),
        message: v.unknown(),
        status: v.picklist(["completed", "failed"]),
      }),
    ),
    v.maxLength(mostEntries),
    v.check(
      (entries) => new Set(entries.map(({ requestId }) => requestId)).size === entries.length,
    ),
    v.checkItems(({ status, content }) => status === "completed" || content === ""),
  ),
  "原PPT对话无法核验",
);

/** Nothing is ordered that the chat has no room for. */
export const demandRoom = ({ length }: readonly PptChatEntry[]) =>
  demand(length < mostEntries, "请先用清除全部整理原PPT对话");

/** The finished requests of a team, the oldest first. */
export const readPptChat = (stored: unknown) =>
  readEntries(stored).map(({ topic, message, ...entry }) => {
    if (entry.status === "completed") readPptOutline(entry.content);
    const { requestId, content, status } = entry;
    return { requestId, topic: readTopic(topic), content, message: readMessage(message), status };
  });

export type PptChatEntry = RecordOf<typeof readPptChat>[number];
