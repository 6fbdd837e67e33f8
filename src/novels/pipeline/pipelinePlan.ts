import * as v from "valibot";
import {
  amount,
  bucket,
  demand,
  type RecordOf,
  reader,
  sha256,
  text,
  wholeNumber,
} from "@/core/records";
import type { NovelForm } from "../novelForm";

/** Words that may run over several lines. */
const words = (most: number) =>
  v.pipe(
    text(most),
    v.check((written) => written.trim() !== ""),
  );

/** Stands on a price until it is used. */
export const token = words(128_000);

/** What a plan is priced for, to the letter. How the film is made doesn't belong to it. */
export const planTopic = ({ root, insId, modeId, styleId, content }: NovelForm) =>
  JSON.stringify({ root, insId, modeId, styleId, content });

const isNumbered = (rows: { id: number }[]) => rows.every(({ id }, index) => id === index + 1);

const character = v.strictObject({
  id: wholeNumber(1),
  name: v.pipe(
    words(80),
    v.check((name) => name === name.trim()),
  ),
  gender: words(20),
  /** What they look like, for the painter. */
  paintingPrompt: words(600),
});

const readCharacters = reader(
  v.pipe(
    v.array(character),
    v.check((list) => isNumbered(list)),
    v.check((list) => new Set(list.map(({ name }) => name)).size === list.length),
  ),
  "角色标识或描述无效",
);

const scene = v.strictObject({
  id: wholeNumber(1),
  /** A piece of the story, spaces and all. */
  originalText: v.pipe(text(600), v.minLength(1)),
  /** 0 for a scene without one. */
  characterId: wholeNumber(),
  characterName: v.string(),
  pictureDescription: words(600),
  videoPrompt: text(600),
});

const readScenes = (characters: v.InferOutput<typeof character>[]) =>
  reader(
    v.pipe(
      v.array(scene),
      v.check((list) => isNumbered(list)),
      v.check((list) =>
        list.every(({ characterId, characterName }) => {
          const known = characters.find(({ id }) => id === characterId);
          return characterId === 0 ? characterName === "" : known?.name === characterName;
        }),
      ),
    ),
    "原分镜正文、角色或画面描述无效",
  );

const readParts = reader(
  v.object({
    version: v.literal(1),
    sourceHash: sha256,
    characterList: v.pipe(v.array(v.unknown()), v.maxLength(8)),
    sceneList: v.pipe(v.array(v.unknown()), v.minLength(1), v.maxLength(40)),
  }),
  "角色与分镜拆解结果无效",
);

/** A story divided into scenes, whose texts together are the story itself. */
export function readPipelinePlan(value: unknown, source: { content: string }, hash?: string) {
  const { version, sourceHash, ...lists } = readParts(value);
  demand(hash === undefined || hash === sourceHash, "角色与分镜拆解结果无效");
  const characterList = readCharacters(lists.characterList);
  const sceneList = readScenes(characterList)(lists.sceneList);
  const whole = sceneList.map(({ originalText }) => originalText).join("");
  demand(whole === source.content, "分镜没有完整保留原正文，已暂停后续生成");
  return { version, sourceHash, characterList, sceneList };
}

export type PipelinePlan = RecordOf<typeof readPipelinePlan>;

interface Ordered {
  teamId: number;
  form: NovelForm;
  model: string;
}

/** The price of exactly this story with this model. */
export const readPlanQuote = (value: unknown, { teamId, form, model }: Ordered) =>
  reader(
    v.object({
      teamId: v.literal(teamId),
      profileId: v.literal(form.insId),
      model: v.literal(model),
      topic: v.literal(planTopic(form)),
      points: amount,
      bucket,
      expiresAt: v.pipe(v.number(), v.finite()),
      quoteToken: token,
    }),
    "角色分镜报价与原输入、模型或团队不一致",
  )(value);

export type PlanQuote = RecordOf<typeof readPlanQuote>;
