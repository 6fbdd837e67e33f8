import type { Canvas } from "@napi-rs/canvas";
import { isChild, type Person } from "../figures/person";
import { drawComic } from "../pages/comic";
import { drawEmblem } from "../pages/emblems";
import { drawShopfront } from "../pages/layouts";
import { wearerOn } from "../photos/model";
import { openPhoto } from "../photos/openPhoto";
import { keepPhoto, paintAfter } from "../photos/references";
import { sitterOf } from "../photos/sitter";
import { type Brief, readBrief, type Wish, withShot } from "../picture/brief";
import { moodOf } from "../picture/mood";
import { paint } from "../picture/picture";
import { hiddenOn } from "../picture/sight";
import { facesOf, reachOfFace } from "../picture/staging";
import { isClose } from "../picture/subject";
import { pageIn, shopIn, spokenIn, titleOf, toldIn } from "../picture/writing";
import { Impossible } from "../refusal";
import { range } from "../renderer/curves";
import { canSpeak, createPeople } from "../words/people";
import { readWish, type Word } from "../words/readWish";
import { drawn, namesSubject, seenIn } from "../words/seen";
import { meaningOf } from "../words/vocabulary";
import { applyLook, type Look, type LookName, looks } from "./looks";
import { paintPanels } from "./panels";

type Mode = 0 | 1 | 2;

/** A picture that the drawing goes by, and how: 2 freely, 1 for its face, 0 for its subject. */
interface Reference {
  photo: Uint8Array;
  mode: Mode;
}

/** Someone who was painted before, from these words and this seed. */
type Known = Pick<Wish, "text" | "seed">;

export interface Drawing {
  look: LookName;
  reference?: Reference;
  /** What it shows, in words that the studio knows; without them the text tells. */
  scene?: string;
  /** Who is seen there. */
  who?: Known;
  /** Who is there with them. */
  others?: readonly Known[];
  /** They are so small that one sees more of where they are. */
  isFar?: boolean;
  /** They wear what the scene asks for, instead of their own clothes. */
  isDressed?: boolean;
}

/** So many ways to lay a drawing out are tried, from its own seed on, and then so many of them from afar. */
const [NEAR, FAR] = [8, 3];

/** The same drawing, laid out so that one sees all that its words name. */
export const arranged = (wish: Wish & Drawing): Wish & Drawing => wayFor(wish) ?? wish;

/** Whether there is such a way; fails in words for the user if not. */
export function canArrange(wish: Wish & Drawing): true {
  if (wayFor(wish)) return true;
  throw new Impossible(`画面里放不下「${hiddenIn(wish)?.text}」，少写一样东西试试`);
}

function wayFor(wish: Wish & Drawing): (Wish & Drawing) | undefined {
  const ways = range(NEAR).map((way) => ({ ...wish, seed: wish.seed + way * 1009 }));
  const found = ways.find((one) => !hiddenIn(one));
  // From afar one sees more of a place, but less of a face.
  if (found || !hiddenIn(wish)?.draws.land) return found;
  return ways
    .slice(0, FAR)
    .map((one) => ({ ...one, isFar: true }))
    .find((one) => !hiddenIn(one));
}

function hiddenIn(wish: Wish & Drawing): Word | undefined {
  const { text, scene = text, reference, who, width, height } = wish;
  if (reference || who || pageIn(text)) return undefined;
  const { least } = lookFor(wish.look, text);
  return hiddenOn(briefOf(wish), readWish(scene), width, height, least);
}

/** Draws what a user described, in the chosen style. */
export async function drawPrompt(wish: Wish & Drawing): Promise<Canvas> {
  const { text, seed, width, height, reference, who } = wish;
  const page = reference || who ? undefined : drawPage(wish);
  if (page) return page;
  const look = lookFor(wish.look, text);
  const brief = briefOf(wish);
  const canvas = reference
    ? await drawAfter(reference, text, brief, width, height)
    : (paintPanels(text, brief, width, height) ?? paint(brief, width, height));
  const faces = reference ? [] : facesIn(brief, width, height);
  applyLook(canvas, look, seed, { ...writtenOn(wish), faces });
  return canvas;
}

/** Where the faces of people are, and how large. */
function facesIn(brief: Brief, width: number, height: number) {
  const { subject } = brief;
  if (subject.kind !== "person") return [];
  const frame = { brief, mood: moodOf(brief), width, height };
  const reach = 1.2 * reachOfFace(frame, subject);
  return facesOf(frame, subject).map(([x, y]) => [x, y, reach] as const);
}

const writtenOn = ({ text, seed }: Wish) => ({
  ...titleOf(text, seed),
  runsDown: text.includes("竖排"),
});

/** All that decides a drawing but its look. */
function briefOf(wish: Wish & Drawing): Brief {
  const { text, seed, who, others, isDressed = false, isFar, scene = text } = wish;
  const look = lookFor(wish.look, text);
  const title = writtenOn(wish);
  const read = (told: string) =>
    readBrief([usualIn(look, told), told].filter(Boolean).join("，"), seed, who?.text);
  const first = read(who ? withoutNames(scene) : scene);
  // Without anyone in it only what they hold would be seen.
  const isEmpty = who && first.subject.kind !== "person";
  const [noun] = who?.text.split("，") ?? [];
  const { style: _, ...found } = isEmpty ? read(`${noun}，${withoutNames(scene)}`) : first;
  const cast = who ? withCast(found, who, isDressed) : found;
  const words = others ? withCompany(cast, others) : cast;
  const headroom = title.isAsked && !title.runsDown ? 0.2 : look.headroom;
  return { ...(isFar ? fromAfar(words) : words), headroom, rim: look.rim?.[0], flat: look.flat };
}

const fromAfar = (brief: Brief): Brief =>
  brief.subject.kind === "animal"
    ? { ...brief, subject: { ...brief.subject, shot: "far" } }
    : withShot(brief, "far");

/** What there was a thousand years ago, too. */
const isTimeless = (thing = "", setting = "") =>
  /^(?:$|umbrella|zither|sword|bouquet|tea|chess|lilies|beast|toy [🪭🏮🪈🍵🪕🍷🍶⛵🛶])/u.test(
    thing,
  ) &&
  /^(?:$|garden|watertown|mountains|alley|palace|forest|lotus|blossom|woods|plum|hut|snow|autumn)/.test(
    setting,
  );

/** What a look shows where words leave it open; goods are shown without. */
function usualIn({ words = "" }: Look, told: string): string {
  const seen = seenIn(readWish(told));
  // Nobody is put into clothes, or into a landscape, who isn't there.
  const isTold = namesSubject(told) || drawn(seen, "setting") !== undefined;
  if (isTold && !drawn(seen, "people") && !drawn(seen, "animal")) return "";
  // Where the words name a place, people wear what they wear there.
  const isPlaced = drawn(seen, "setting") !== undefined || readBrief(told, 0).setting === "room";
  const parts = ["setting", "mood", "costume"] as const;
  // What people wear in winter is no costume that words ask for.
  const dressing = seen.filter(({ kind }) => /person|clothing|act/.test(kind ?? ""));
  // Nobody rides a bicycle in a dress of old times, or wears one at a desk.
  const isDressed =
    seen.some(({ kind }) => kind === "person") &&
    seen.every(({ draws: { thing, setting } }) => isTimeless(thing, setting));
  const isOpen = (word: string) => {
    const { draws = {} } = meaningOf(word) ?? {};
    // Blossoms would hide the moon, and nobody works among them.
    const isElsewhere = isPlaced || drawn(seen, "isSky") || drawn(dressing, "costume");
    if (draws.setting && isElsewhere) return false;
    if (draws.costume && !isDressed) return false;
    // A "长裙" may be one of any time.
    const told = (part: (typeof parts)[number]) =>
      part === "costume"
        ? dressing.some(({ draws }) => draws.costume && draws.costume !== "dress")
        : drawn(seen, part) !== undefined;
    return parts.every((part) => !draws[part] || !told(part));
  };
  return words.split(" ").filter(isOpen).join(" ");
}

/** The same scene with someone in it who was painted before, whatever they do there. */
function withCast(scene: Brief, { text, seed }: Known, isDressed: boolean): Brief {
  const { subject: known, colours } = readBrief(text, seed);
  const { subject: found } = scene;
  const isPlayed = known.kind === "person" && found.kind === "person";
  const subject = isPlayed
    ? {
        ...found,
        person: isDressed ? { ...found.person, ...faceOf(known.person) } : known.person,
        beside: undefined,
      }
    : known;
  // The coat of an animal follows from the seed of its picture.
  const own = isPlayed ? scene.seed : seed;
  return { ...scene, seed: own, colours, subject };
}

/** "林晓，咖啡店" tells of no woods. */
const withoutNames = (scene: string) =>
  scene
    .split("，")
    .filter((part) => part.length > 4 || !canSpeak(part))
    .join("，");

/** Others whom a story knows stand beside its hero, an animal at their feet. */
function withCompany(brief: Brief, others: readonly Known[]): Brief {
  const { subject } = brief;
  const known = [subject, ...others.map(({ text, seed }) => readBrief(text, seed).subject)];
  const people = known.filter((one) => one.kind === "person").map((one) => one.person);
  // Children stand before the others.
  const order = ({ age }: Person) => Number(isChild(age));
  const [person, ...beside] = people.sort((one, other) => order(one) - order(other));
  const [pet, ...more] = known.filter((one) => one.kind === "animal");
  if (subject.kind === "person" && person) {
    // An animal that is fed sits on the ground.
    const isLow = pet && subject.pose === "feed";
    const shot = isLow ? "full" : isClose(subject.shot) ? "half" : subject.shot;
    const company = { beside, pet: pet?.animal, coats: pet?.coats };
    return { ...brief, subject: { ...subject, person, shot, ...company } };
  }
  const things = known.filter((one) => one.kind === "thing").map((one) => one.thing);
  const friends = more.map(({ animal }) => animal);
  return pet ? { ...brief, subject: { ...pet, friends, beside: things } } : brief;
}

/** All that someone keeps in other clothes. */
const faceOf = ({ age, seed }: Person) => ({ age, seed });

/** Some prompts ask for more than a picture: a name as an emblem, a shop with its sign, a comic with its lines. */
function drawPage({ scene, look, ...wish }: Wish & Drawing): Canvas | undefined {
  const { text, seed } = wish;
  const page = pageIn(text);
  if (page) {
    const title = page === "name" ? titleOf(text, seed).title : shopIn(text);
    const draw = page === "name" ? drawEmblem : drawShopfront;
    const canvas = draw({ ...wish, text: scene ?? text, title });
    applyLook(canvas, looks[look], seed, { title, isAsked: false });
    return canvas;
  }
  if (!text.includes("漫画")) return undefined;
  const spoken = spokenIn(text);
  const told = spoken.length < 3 ? toldIn(text) : spoken;
  if (told.length < 3) return undefined;
  const [hero] = createPeople(text).rolesIn(readWish(text));
  const story = [hero?.word.text ?? text, ...told.map(({ before }) => before)];
  const title = told.map(({ line }) => line).join("\n");
  const hand = look === "clear" || look === "soft" ? undefined : looks[look];
  return drawComic({ ...wish, text: scene ?? story.join("；"), title }, hand);
}

/** "换上西装" or "放在樱花树下" speaks of what the photo shows. */
const modeFor = (mode: Mode, prompt: string): Mode =>
  mode === 2 && !namesSubject(prompt) ? 1 : mode;

/** Shows the photo's subject, all of it or from near, or something new in the photo's colours. */
async function drawAfter(
  reference: Reference,
  prompt: string,
  brief: Brief,
  width: number,
  height: number,
): Promise<Canvas> {
  const photo = await openPhoto(reference.photo);
  const mode = modeFor(reference.mode, prompt);
  if (mode === 2) return paintAfter(photo, brief, width, height);
  const { face, ...figure } = mode === 1 ? wearerOn(photo) : sitterOf(photo);
  if (!face) return keepPhoto(photo, brief, width, height);
  return paint({ ...brief, sitter: mode === 1 ? { ...figure, face } : figure }, width, height);
}

/** The studio's own hand follows a prompt that names a style; every other style was chosen for itself. */
const lookFor = (chosen: LookName, prompt: string): Look => {
  const isOpen = chosen === "clear" || chosen === "soft";
  return looks[(isOpen && drawn(readWish(prompt).words, "look")) || chosen];
};
