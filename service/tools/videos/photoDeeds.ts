import { happeningsIn, type Part, readWish, type Word } from "../../../studio/studio";
import { isReferenceExample } from "../../assets/referencePictures";
import type { Workshop } from "../../orders/family";
import { refuse } from "../../refusal";
import { read } from "../reading";
import { subjectOf } from "../scripts/subject";
import { sexOn } from "../sexOn";
import { demandPossible } from "../wishes";
import type { UsedPicture } from "./usedPictures";

const moves = /^(?:stride|fight|bow|twirl|cheer)$/;
const turns = /^(?:[转回]头|转[身过]|[吠叫跳飞]|汪汪|摇|挥|伸|抬|站起)/;
const isMoving = ({ kind, draws, text }: Word) =>
  kind === "feat" || draws.dance || moves.test(draws.play ?? "") || turns.test(text);
/** On a photo nothing becomes something else, its light neither. */
const isChange = ({ kind, text, isDenied }: Word) =>
  !isDenied && /^(?:act|feat)$/.test(kind ?? "") && /^(?:渐渐)?变|^化作/.test(text);

/** People there look up, down and around. */
const heads = /[转回扭抬仰低摇点][着了过起下]*头[来去]?/g;

const isSpoken = (prompt: string) => /[“"「]/.test(prompt);

/** What nobody on a photo can do: people there speak, nod and smile, but sing no song. */
export function undoneOnPhoto(prompt: string): string | undefined {
  const deed = readWish(prompt.replace(heads, "")).deeds.find(
    ({ who, act }) =>
      /person|animal/.test(who?.kind ?? "") &&
      (isMoving(act) || (!isSpoken(prompt) && act.draws.play === "sing")),
  );
  return deed?.act.text;
}

const seenOn = async (photo: UsedPicture, workshop: Workshop) => {
  const { seen = photo.shows ?? "" } = await subjectOf(photo, workshop);
  const shows = (kind: Word["kind"]) => readWish(seen).words.some((word) => word.kind === kind);
  const isAnimal = shows("animal");
  return { seen, isAnimal, isAlive: isAnimal || seen === "人" || shows("person") };
};

/** Whether others do something in a film than who is on its photo. */
export async function showsGoods(photo: UsedPicture, prompt: string, workshop: Workshop) {
  const isPeopled = readWish(prompt).deeds.some(({ who }) => who?.kind === "person");
  return isPeopled && !(await seenOn(photo, workshop)).isAlive;
}

/** Refuses changes and talking animals before there is a price. What else can't be done the studio tells, at once. */
export async function demandOfPhoto(photo: UsedPicture, prompt: string, workshop: Workshop) {
  const change = readWish(prompt).words.find(isChange);
  if (change && !(await showsGoods(photo, prompt, workshop)))
    refuse(400, `照片上的东西和光线还不能「${change.text}」，可以写镜头怎么移动`);
  const { seen, isAnimal } = isSpoken(prompt) ? await seenOn(photo, workshop) : {};
  if (isAnimal) refuse(400, `照片里的${seen}还说不了话，请去掉引号里的话`);
}

/** Nothing for what was painted: it can act, but nobody plays in its place. */
async function sexOf({ read }: UsedPicture, { draw }: Workshop) {
  const photo = await read();
  return photo instanceof Uint8Array ? sexOn(photo, draw) : undefined;
}

/** What happens beside goods, or is said of them, happens to nobody who is on their photo. */
export async function demandOfSeller(
  photo: UsedPicture,
  script: string,
  parts: readonly Part[],
  workshop: Workshop,
) {
  if (!(await sexOf(photo, workshop))) return;
  const told = script.replace(/(?:出现字|旁白：)“[^”]*”/g, "");
  await demandOfPhoto(photo, told, workshop);
  const deed = undoneOnPhoto(told);
  if (deed) refuse(400, `照片里的人还做不了「${deed}」，可以写镜头怎么移动，或用引号写出要说的话`);
  const played = parts.find(({ cast }) => cast.length > 0);
  if (played)
    refuse(
      400,
      `照片里有人时，视频只拍这张照片，拍不出「${played.seen}」。请去掉这句，或换一张没有人的照片`,
    );
}

const isThing = ({ kind, isDenied }: Word) =>
  !isDenied && /^(?:food|thing|animal)$/.test(kind ?? "");

/** People of several photos stand together; what else they would do or have there is refused by its name. */
export async function demandOfCompany(
  photos: readonly UsedPicture[],
  prompt: string,
  workshop: Workshop,
) {
  const { words, deeds } = readWish(prompt);
  const acts = deeds.filter(({ who, act }) => who?.kind === "person" && !act.draws.isPlain);
  const isAct = (word: Word) => acts.some(({ act }) => act === word);
  const wanted = words.filter((word) => isThing(word) || isAct(word));
  if (wanted.length === 0) return;
  const sexes = await Promise.all(photos.map((photo) => sexOf(photo, workshop)));
  if (sexes.includes(undefined)) return;
  // Things may be on a photo where nobody is.
  const missing = sexes.includes(null) ? wanted.filter(isAct) : wanted;
  if (missing.length === 0) return;
  const named = missing.map(({ text }, at) => {
    const isObject = at > 0 && prompt.includes(`${missing[at - 1]?.text}${text}`);
    return isObject ? text : `」「${text}`;
  });
  refuse(
    400,
    `几张照片里的人只能站在一起合影，还做不了「${named.join("").slice(2)}」，请去掉这些，写他们在哪里就行`,
  );
}

/**
 * Whether those on the photos play in a story, because it tells of more than can happen on a photo. What such a film
 * would lack is refused; examples are seen before.
 */
export async function playsStory(pictures: UsedPicture[], prompt: string, workshop: Workshop) {
  const isExample = isReferenceExample(prompt);
  if (!isExample && !happeningsIn(prompt).some(({ isPart }) => isPart)) return false;
  const sexes = await Promise.all(pictures.map((picture) => sexOf(picture, workshop)));
  for (const photo of pictures.filter((_, at) => sexes[at] === null))
    if ((await seenOn(photo, workshop)).seen === "人")
      refuse(400, "照片里没有看到清晰的正脸，请换一张正面照片");
  const isCast = !sexes.includes(null) && sexes.some((sex) => sex !== undefined);
  if (!isCast) return false;
  const { parts, hats } = await read(workshop, "partsFor", sexes, prompt);
  if (parts < sexes.length) return false;
  if (isExample) return true;
  if (hats.length > 0) refuse(400, `照片里的人还戴不上「${hats.join("、")}」，请去掉再试试`);
  demandPossible(await read(workshop, "unplayable", prompt));
  return true;
}
