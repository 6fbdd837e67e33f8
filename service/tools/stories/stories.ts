import * as v from "valibot";
import { parseJson, reader, text } from "@/core/records";
import { type TextTool, textFamily, writers } from "../../texts/textFamily";
import { optionsFor, storyTabs } from "../novels/options";
import { writeStory } from "./storyWriter";

const readTopic = reader(
  v.object({
    root: v.number(),
    insId: v.number(),
    modeId: v.number(),
    styleId: v.number(),
    title: v.pipe(text(500), v.trim(), v.minLength(1)),
    plot: text(2000),
  }),
  "请填写故事主题",
);

/** Writes a story of one category. The style of its pictures tells where it happens. */
const toolOf = ({ insId, name }: (typeof storyTabs)[number]): TextTool => ({
  profileId: insId,
  title: `${name}创作`,
  write(topic, seed, model) {
    const { title, plot, styleId, ...choice } = readTopic(parseJson(topic));
    const style = optionsFor(choice).styleList.find(({ id }) => id === styleId)?.name ?? "";
    const { room } = writers[model];
    return writeStory({ theme: title, plot, surroundings: `${name} ${style}`, seed, room });
  },
});

export const stories = textFamily({ path: "mobile/novel-story", tools: storyTabs.map(toolOf) });
