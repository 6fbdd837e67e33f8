/*
 * Takes orders for dividing a story, with one tool for each story tab. `write` only checks the
 * topic and returns an empty text. The plan is worked out from the ordered topic whenever a
 * completed order is read, so a change to `planStory` also shows in orders completed before it.
 */
import * as v from "valibot";
import { parseJson, reader } from "@/core/records";
import { isOldStyle } from "../../assets/novelLooks";
import type { Family } from "../../orders/family";
import { catalogue } from "../../orders/offers";
import type { TaskReading } from "../../orders/taskReadings";
import { refuse } from "../../refusal";
import { textFamily, writers } from "../../texts/textFamily";
import { optionsFor, storyTabs } from "./options";
import { planStory } from "./plan/planStory";
import { isVisible } from "./plan/scenery";

/**
 * The pattern asks for at least one character that isn't white space, so a blank story is refused.
 */
const readSource = reader(
  v.object({
    root: v.picklist([339, 404]),
    insId: v.number(),
    modeId: v.number(),
    styleId: v.number(),
    content: v.pipe(v.string(), v.maxLength(2000), v.regex(/\S/)),
  }),
  "请输入2000字以内的完整故事内容",
);

/** What a plan is ordered with, as the phone wrote it. */
export type NovelSource = ReturnType<typeof readSource>;

/**
 * The options themselves are dropped. They are looked up only to refuse a tab or mode that the
 * catalogue doesn't have.
 */
export function sourceOf(topic: string): NovelSource {
  const source = readSource(parseJson(topic));
  optionsFor(source);
  return source;
}

function planOf(topic: string) {
  const { content, styleId } = sourceOf(topic);
  return planStory(topic, content, isOldStyle(styleId));
}

const texts = textFamily({
  path: "mobile/novel-plan",
  tools: storyTabs.map(({ insId, name }) => ({
    profileId: insId,
    title: `${name}分镜`,
    // The plan follows from the story, so it isn't kept beside it.
    write(topic) {
      const { content, ...source } = sourceOf(topic);
      // Each tool serves one tab, so a topic written for another is refused.
      if (source.insId !== insId) refuse(400, "故事内容与所选分类不一致");
      if (!isVisible(content)) refuse(400, "故事里看不出画面，请用中文写出有谁、在哪里、做什么");
      return "";
    },
  })),
});

const ordered = v.object({ topic: v.string() });

function planRecord(reading: TaskReading) {
  const record = { ...texts.recordOf?.(reading), content: "", mediaReady: false };
  const { quote, status } = reading;
  // Until the order is completed, or if its request holds no topic, the record goes out without a
  // plan.
  if (status !== "completed" || !v.is(ordered, quote?.request)) return record;
  return { ...record, message: "角色与分镜已拆解", plan: planOf(quote.request.topic) };
}

const items = Object.entries(writers).map(([id, { name }]) => ({ id, name }));
/** How far a voice can be raised or lowered. */
const pitches = { storyPitchLimit: 500, storyPitchInputLimit: 500 };

/** Divides stories into characters and scenes. */
export const novelPlans: Family = {
  ...texts,
  offers: [catalogue(() => ({ items, ...pitches }))],
  recordOf: planRecord,
};
