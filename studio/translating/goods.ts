import { cut } from "../words/cut";

const kinds = /^(?:food|plant|animal|thing|place|clothing|colour)$/;

/** Whether a Chinese word names a thing, food or a place, or only describes them: others are more than their words. */
export const isThingOrPlace = (word: string) =>
  cut(word).every(
    ({ text, tag, meaning }) =>
      kinds.test(meaning?.kind ?? "") || (!meaning && text.length > 1 && /^[abz]$/.test(tag)),
  );

/** Whether a Chinese name is that of something to eat or drink: "烤鸡肉". */
export const isFood = (name: string) => cut(name).at(-1)?.meaning?.kind === "food";

/** Whether it tells what food is made of, or where it comes from: "羊羔", "泰国". */
export const maybeEaten = (word: string) =>
  cut(word).every(
    ({ tag, meaning }) =>
      /^(?:food|plant|animal|colour)$/.test(meaning?.kind ?? "") || tag === "ns",
  );

/** What stands on medicine and tells of allergies: there a guess could harm somebody. */
export const isOfHealth = (text: string) =>
  /\b(?:allerg|contains?\b|tablets?\b|capsules?\b|pills?\b|dos(?:e|age)|medic|traces? of|\d+ ?mg\b|doctor|poison|warning)|药|过敏|致敏|服用|用量|剂量|禁忌|胶囊|颗粒剂|含有|慎用|孕妇|有毒/i.test(
    text,
  );
