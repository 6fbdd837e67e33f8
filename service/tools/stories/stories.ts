/*
 * Makes a text tool of each story tab. A topic is parsed and checked, its ids go to optionsFor,
 * and only then does writeStory get the theme, the plot, the seed and the settings of the chosen
 * model.
 */
import * as v from "valibot";
import { parseJson, reader, text } from "@/core/records";
import { type TextTool, textFamily, writers } from "../../texts/textFamily";
import { optionsFor, storyTabs } from "../novels/options";
import { writeStory } from "./storyWriter";

/**
 * The title is trimmed before its length is checked, so one of blanks alone is refused.
 */
const readTopic = reader(
  v.object({
    root: v.number(),
    insId: v.number(),
    modeId: v.number(),
    title: v.pipe(text(500), v.trim(), v.minLength(1)),
    plot: text(2000),
  }),
  "请填写故事主题",
);

/** Writes a story of one category. */
const toolOf = ({ insId, name }: (typeof storyTabs)[number]): TextTool => ({
  profileId: insId,
  title: `${name}创作`,
  write(topic, seed, model) {
    const { title, plot, ...choice } = readTopic(parseJson(topic));
    optionsFor(choice);
    // Of "情感视频" the first word tells which tales are meant.
    return writeStory({ theme: title, plot, kind: name.slice(0, 2), seed, ...writers[model] });
  },
});

export const stories = textFamily({ path: "mobile/novel-story", tools: storyTabs.map(toolOf) });
