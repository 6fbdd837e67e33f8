import type { Refusal } from "../../studio/studio";
import type { Workshop } from "../orders/family";
import { refuse } from "../refusal";
import { read } from "./reading";

/** What users may write of a picture or a film, in signs. */
export const longestWish = 3000;

/** What else could be asked for instead. */
const instead: Partial<Record<NonNullable<Refusal["kind"]>, string>> = {
  act: "换一个动作",
  feat: "换一个动作",
  clothing: "换一种穿着",
  place: "换一个地方",
  person: "换一个主角",
  animal: "换一种动物",
  food: "换一种食物",
  plant: "换一种植物",
  thing: "换一样东西",
  idea: "换一个说法，说说画面里有谁、在哪里",
};

/** What is longer would fill the page. */
const LONGEST_OFFER = 40;

/** Refuses, before there is a price, what the studio would have to leave out of a picture or a film. */
export function demandPossible(refusal: Refusal | undefined) {
  if (!refusal) return;
  const { name, kind, isSide, rest } = refusal;
  if (rest && rest.length <= LONGEST_OFFER) refuse(400, `还画不了「${name}」，可以先画「${rest}」`);
  // They may be of any kind.
  if (name.includes("、")) refuse(400, `还画不了「${name}」，把它们换掉再试试`);
  const isNeeded = !isSide || /^(?:act|feat|clothing|place|idea)$/.test(kind ?? "");
  const other = isNeeded ? ((kind && instead[kind]) ?? "换一个说法") : "去掉它再";
  refuse(400, `还画不了「${name}」，${other}试试`);
}

export const demandDrawable = async (wish: string, workshop: Workshop) =>
  demandPossible(await read(workshop, "undrawable", wish));

/** Characters who speak and models who are dressed need a human face; of models the whole figure is seen. */
export async function demandFace(wish: string, workshop: Workshop, isWhole = false) {
  const { words } = await read(workshop, "readWish", wish);
  const about = words.filter(({ part, isDenied }) => part === "subject" && !isDenied);
  const isHuman = about.some(({ kind }) => kind === "person");
  const animal = about.find(({ kind }) => kind === "animal");
  if (animal && !isHuman) refuse(400, `「${animal.text}」不是人物，换一个人物试试`);
  demandPossible(await read(workshop, "undrawableAlone", wish, isWhole));
}
