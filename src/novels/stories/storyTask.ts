import * as v from "valibot";
import {
  demand,
  isLegible,
  parseJson,
  type RecordOf,
  readBy,
  reader,
  text,
  uuid,
} from "@/core/records";
import { readTextModels, readTextQuote, readTextResult } from "@/paid/textRequests";
import { type NovelForm, type NovelRoot, novelConfig } from "../novelForm";

const longestStory = 2000;
/** A template's text may be that long before the user shortens it. */
const longestBefore = 10_000;

const written = (most: number) =>
  v.pipe(
    text(most),
    v.check(isLegible),
    v.check((value) => value === value.trim()),
  );
const readEntry = reader(
  v.looseObject({ root: v.unknown(), insId: v.unknown(), modeId: v.unknown() }),
  "故事输入不属于当前入口",
);

/** What a story is written from, as the service repeats it to the letter. */
export function readStoryInput(topic: string, root: NovelRoot) {
  const given = readEntry(parseJson(topic));
  demand(given.root === root, "故事输入不属于当前入口");
  const { styleList } = novelConfig(given);
  const isStyle = (id: number) => styleList.some((style) => style.id === id);
  const input = reader(
    v.object({
      root: v.literal(root),
      insId: v.number(),
      modeId: v.number(),
      styleId: v.pipe(v.number(), v.check(isStyle)),
      title: v.pipe(written(500), v.minLength(1)),
      plot: written(2000),
    }),
    "故事主题、情节或画风无法核验",
  )(given);
  demand(JSON.stringify(input) === topic, "故事输入格式无法核验");
  return input;
}

type Theme = Pick<
  NovelForm,
  "root" | "insId" | "modeId" | "styleId" | "storyTitle" | "storyContent"
>;

export function storyTopic({ root, insId, modeId, styleId, ...form }: Theme): string {
  const { storyTitle, storyContent } = form;
  const [title, plot] = [storyTitle.trim(), storyContent.trim()];
  const topic = JSON.stringify({ root, insId, modeId, styleId, title, plot });
  readStoryInput(topic, root);
  return topic;
}

export const readStoryModels = (reply: unknown, teamId: number, profileId: number) =>
  readTextModels(
    reply,
    { teamId, profileId },
    { otherTool: "故事模型目录与当前分类不一致", badModel: "故事模型规格无效" },
  );

export type StoryModel = RecordOf<typeof readStoryModels>[number];

/** The price of a story from exactly this topic. */
export function readStoryQuote(
  reply: unknown,
  teamId: number,
  root: NovelRoot,
  model: string,
  topic: string,
) {
  const { insId: profileId } = readStoryInput(topic, root);
  const wish = { teamId, profileId, model, topic };
  return readTextQuote(reply, wish, "故事报价与当前输入、分类或团队不一致");
}

export type StoryQuote = RecordOf<typeof readStoryQuote>;

const quoted = reader(
  v.looseObject({ model: v.string(), topic: v.string() }),
  "故事报价与当前输入、分类或团队不一致",
);

/** The local record of one paid story. It is there before the story is ordered. */
export function readStoryReceipt(stored: unknown, teamId: number, root: NovelRoot) {
  const readQuote = (quote: unknown) => {
    const { model, topic } = quoted(quote);
    return readStoryQuote(quote, teamId, root, model, topic);
  };
  const receipt = reader(
    v.object({
      teamId: v.literal(teamId),
      profileId: v.number(),
      requestId: uuid,
      quote: readBy(readQuote),
      /** The story's field when it was ordered; only as long as it stays so is it filled. */
      contentBefore: text(longestBefore),
      /** The finished story was offered to the field. */
      applied: v.boolean(),
    }),
    "原故事回执不属于当前团队",
  )(stored);
  demand(receipt.profileId === receipt.quote.profileId, "原故事分类与报价不一致");
  return receipt;
}

export type StoryReceipt = RecordOf<typeof readStoryReceipt>;

export const readStoryResult = (
  reply: unknown,
  receipt: Pick<StoryReceipt, "requestId" | "quote">,
) => readTextResult(reply, receipt, { longest: longestStory, message: "原故事结果与回执不一致" });

export type StoryTextResult = RecordOf<typeof readStoryResult>;

/** Whether the user has left the field and the theme as they were. */
export function storyCanFill(form: NovelForm, receipt: StoryReceipt): boolean {
  const { applied, quote, contentBefore } = receipt;
  try {
    return !applied && form.content === contentBefore && storyTopic(form) === quote.topic;
  } catch {
    return false;
  }
}
