import * as v from "valibot";
import { demand, type RecordOf, reader, sameJson, text, wholeNumber } from "@/core/records";
import { isOfSinger, musicTitle, orlimMusicCatalog, orlimMusicTools, singsIn } from "./musicTool";

const orlimMusicModel = "fun-music-v1";
export const orlimMusicMaximumSeconds = 600;

const trimmed = (most: number) =>
  v.pipe(
    text(most),
    v.minLength(1),
    v.check((value) => value === value.trim()),
  );

const readBody = reader(
  v.strictObject({
    insId: v.picklist(orlimMusicTools.map(({ insId }) => insId)),
    /** The chosen styles. */
    prefabTag: v.pipe(
      v.array(wholeNumber()),
      v.check((ids) => new Set(ids).size === ids.length),
    ),
    title: trimmed(30),
    /** What the song is about, its words, or a description of the music. */
    userPrompt: trimmed(1000),
  }),
  "原歌曲主题、歌词、名称或风格选择无效",
);

export type MusicBody = RecordOf<typeof readBody>;

function stylesOf({ insId, prefabTag }: MusicBody) {
  const known = (orlimMusicCatalog(insId) ?? []).flatMap((category) =>
    category.styleList.map(({ id, styleName: name }) => ({
      categoryId: category.categoryId,
      category: category.styleCategory,
      id,
      name,
    })),
  );
  const chosen = prefabTag.map((id) => {
    const style = known.find((other) => other.id === id);
    demand(style, "所选风格不属于当前原歌曲入口");
    return style;
  });
  const categories = new Set(chosen.map(({ categoryId }) => categoryId));
  demand(categories.size === chosen.length, "原歌曲风格选择超过原分类数量，未截短选项");
  return chosen;
}

type Gender = "male" | "female";
const genders: Record<string, Gender | undefined> = { 男声: "male", 女声: "female" };
const isGender = v.picklist(["male", "female"]);

function genderOf(singer: string, chosenGender: unknown): Gender {
  const gender = genders[singer] ?? chosenGender;
  demand(v.is(isGender, gender), "请保留原歌手性别选择并重新读取报价");
  return gender;
}

const leads = {
  "our words": "按以下主题创作完整歌曲。",
  nothing: "按以下要求创作完整纯音乐，不含人声演唱。",
};

const isSingable = (lyrics: string) =>
  lyrics.length >= 5 &&
  lyrics.length <= (/\p{Script=Han}/u.test(lyrics) ? 350 : 2000) &&
  !/[\p{Script=Hangul}\p{Script=Hiragana}\p{Script=Katakana}]/u.test(lyrics);

/**
 * What the service does for an order. It sends the plan with the price and the task, and the phone makes
 * it anew to compare: so the order of the fields counts. The gender is the service's own choice, for who
 * leaves that open.
 */
export function planOrlimMusic(order: unknown, chosenGender?: unknown) {
  const original = readBody(order);
  const { insId, title, userPrompt } = original;
  const sings = singsIn(insId) ?? "nothing";
  const selectedStyles = stylesOf(original);
  const singer = selectedStyles.find(({ category: styleCategory }) =>
    isOfSinger({ styleCategory }),
  );
  const others = selectedStyles.filter((style) => style !== singer);
  const gender = singer && genderOf(singer.name, chosenGender);
  if (sings === "own words") {
    const names = others.map(({ name }) => name).join("、");
    demand(
      names === "",
      `歌词写歌模型暂不支持同时应用所选风格：${names}。原歌词和选择已保留，未提交或扣费。`,
    );
    demand(
      isSingable(userPrompt),
      "当前歌词模型支持5–350字中文或5–2000字符英文；请保留原歌词后调整，未截短提交。",
    );
  }
  const wishes = others.map(({ category, name }) => `${category}：${name}`);
  const words =
    sings === "own words"
      ? { lyrics: userPrompt }
      : { prompt: [leads[sings], userPrompt, ...wishes].join("\n") };
  const input = {
    is_instrumental: sings === "nothing",
    format: "mp3",
    ...words,
    ...(gender && { gender }),
  };
  return {
    profileId: insId,
    title,
    original,
    selectedStyles,
    model: orlimMusicModel,
    providerBody: { model: orlimMusicModel, input },
    maximumSeconds: orlimMusicMaximumSeconds,
    originalPrivateWorkflowAvailable: false,
  };
}

export type MusicPlan = ReturnType<typeof planOrlimMusic>;

/** What users read of the styles. */
export const styleNames = ({ selectedStyles, profileId }: MusicPlan) =>
  selectedStyles.map(({ name }) => name).join(" · ") || musicTitle(profileId);

const readPlanFields = (profileId: number) =>
  reader(
    v.object({
      profileId: v.literal(profileId),
      original: v.unknown(),
      providerBody: v.object({ input: v.object({ gender: v.optional(v.unknown()) }) }),
    }),
    "音乐入口不一致",
  );

/** A plan as the service sent it, if it is what the order in it leads to. */
export const readMusicPlan =
  (profileId: number) =>
  (value: unknown): MusicPlan => {
    const { original, providerBody } = readPlanFields(profileId)(value);
    const plan = planOrlimMusic(original, providerBody.input.gender);
    demand(sameJson(plan, value), "原音乐文字、风格或模型绑定不同");
    return plan;
  };
