import * as v from "valibot";
import { demand, reader, text } from "@/core/records";
import type { MusicBody } from "./musicPlan";
import { orlimMusicCatalog, singsIn } from "./musicTool";

export interface MusicForm {
  /** What the song is about, its words, or a description of the music. */
  text: string;
  /** The chosen style of each category; null where a choice was taken back. */
  selected: Record<string, number | null>;
}

const readFields = reader(
  v.strictObject({ text: text(500), selected: v.record(v.string(), v.unknown()) }),
  "原音乐文字或风格草稿无效",
);

export const readMusicForm =
  (profileId: number) =>
  (value: unknown): MusicForm => {
    const form = readFields(value);
    const catalog = orlimMusicCatalog(profileId);
    demand(catalog, "原音乐入口不存在");
    const selected: MusicForm["selected"] = {};
    for (const { categoryId, styleList } of catalog) {
      const id = form.selected[categoryId];
      const style = styleList.find((other) => other.id === id);
      if (style || id === null) selected[categoryId] = style?.id ?? null;
    }
    const isKnown = Object.keys(form.selected).every((categoryId) => categoryId in selected);
    demand(isKnown, "原风格不属于当前音乐入口");
    return { text: form.text, selected };
  };

/** The order that a form makes. */
export function musicBody(form: MusicForm, profileId: number): Record<keyof MusicBody, unknown> {
  const { text, selected } = readMusicForm(profileId)(form);
  const userPrompt = text.trim();
  demand(
    userPrompt !== "",
    singsIn(profileId) === "own words" ? "请输入歌词内容" : "请输入歌曲主题",
  );
  return {
    insId: profileId,
    prefabTag: Object.values(selected).filter((id) => id !== null),
    title: titleOf(userPrompt),
    userPrompt,
  };
}

/** Says which part of the song follows. */
const heading = /^[[【(（].*[\]】)）]$/;

/** Of the first line as many whole characters as there is room for. */
function titleOf(text: string): string {
  const lines = text.split(/\r?\n/).filter((line) => line.trim() !== "");
  const [first = ""] = [...lines.filter((line) => !heading.test(line.trim())), ...lines];
  let title = "";
  for (const character of first.trim()) {
    if (title.length + character.length > 30) break;
    title += character;
  }
  return title.trimEnd();
}
