import { isChild, type Person } from "../figures/person";
import { type Brief, fromAfar, readBrief, type Wish } from "../picture/brief";
import { isClose, type Subject } from "../picture/subject";
import { indoors } from "../places/indoors";
import { canSpeak } from "../words/people";
import { readWish } from "../words/readWish";
import { drawn, namesSubject, seenIn } from "../words/seen";
import { meaningOf } from "../words/vocabulary";
import { isWet } from "./hands";
import { type Look, type LookName, looks } from "./looks";

export type Mode = 0 | 1 | 2;

/** A picture that the drawing goes by, and how: 2 freely, 1 for its face, 0 for its subject. */
export interface Reference {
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

/** The studio's own hand follows a prompt that names a style; every other style was chosen for itself. */
export const lookFor = (chosen: LookName, prompt: string): Look => {
  const isOpen = /^(?:clear|soft|flat)$/.test(chosen);
  if (!isOpen) return looks[chosen];
  const named = readWish(prompt).words.flatMap(({ draws: { look } }) => (look ? looks[look] : []));
  // "黑白线条" speaks of lines.
  return named.find(({ hand }: Look) => hand) ?? named[0] ?? looks[chosen];
};

/** Colours run out towards the edges of their sheet. */
const RIM = 0.05;

/** All that decides a drawing but its look. */
export function briefOf(wish: Wish & Drawing): Brief {
  const { text, seed, who, others, isDressed = false, isFar, scene = text } = wish;
  const look = lookFor(wish.look, text);
  const read = (told: string) =>
    readBrief([usualIn(look, told), told].filter(Boolean).join("，"), seed, who?.text);
  const first = read(who ? withoutNames(scene) : scene);
  // Without anyone in it only what they hold would be seen.
  const isEmpty = who && first.subject.kind !== "person";
  const [noun] = who?.text.split("，") ?? [];
  const { style: _, ...found } = isEmpty ? read(`${noun}，${withoutNames(scene)}`) : first;
  const cast = who ? withCast(found, who, isDressed) : found;
  const words = others ? withCompany(cast, others) : cast;
  const { headroom, flat, hand, made } = look;
  // A photo gets its lines when it is drawn after.
  const lines = wish.reference ? undefined : look.lines;
  const isInked = isWet(hand);
  const rim = isInked ? RIM : undefined;
  const seen = isFar ? fromAfar(words) : viewed(words);
  const brief = { ...seen, headroom: headroom ?? seen.headroom, rim, flat, lines, isInked };
  return { ...brief, subject: drawnAs(brief.subject, look), ...(made && { style: made }) };
}

/** Every other seed steps back and aside from whoever is seen whole, so that there is more of a landscape. */
function viewed(brief: Brief): Brief {
  const { subject, seed, side, setting, aside } = brief;
  const isWhole =
    subject.kind === "person"
      ? subject.shot === "full" && !subject.beside
      : subject.kind === "animal";
  if (seed % 2 === 0 || !isWhole || aside || setting in indoors) return brief;
  return { ...brief, aside: 0.13 * side, headroom: 0.15 };
}

/** The same people with the heads that a look gives them. */
function drawnAs(subject: Subject, { heads }: Look): Subject {
  if (!heads || subject.kind !== "person") return subject;
  const as = (person: Person): Person => ({ ...person, ...heads });
  const { person, beside, baby } = subject;
  return { ...subject, person: as(person), beside: beside?.map(as), baby: baby && as(baby) };
}

/** What there was a thousand years ago, too. */
const isTimeless = (thing = "", setting = "") =>
  /^(?:$|umbrella|zither|sword|bouquet|tea|chess|rod|lilies|beast|toy [🪁🪭🏮🪈🍵🪕🍷🍶⛵🛶])/u.test(
    thing,
  ) &&
  /^(?:$|garden|watertown|mountains|alley|palace|forest|lotus|blossom|woods|plum|hut|snow|autumn)/.test(
    setting,
  );

/** What a look shows where words leave it open; goods are shown without, or on plain paper. */
function usualIn({ words = "" }: Look, told: string): string {
  const seen = seenIn(readWish(told));
  // Nobody is put into clothes, or into a landscape, who isn't there.
  const isTold = namesSubject(told) || drawn(seen, "setting") !== undefined;
  const isSomeone = seen.some(({ kind, draws }) => kind === "person" || draws.animal);
  if (isTold && !isSomeone && !drawn(seen, "people")) return "";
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

/** Whether words name a place, or what falls and flies there. Steam is over any cup. */
export const namesPlace = ({ text, scene = text }: Wish & Drawing) =>
  seenIn(readWish(scene)).some(
    ({ kind, draws }) =>
      /^(?:place|plant|season|weather|hour|idea)$/.test(kind ?? "") &&
      (draws.setting ?? draws.land ?? draws.room ?? (draws.weather !== "steam" && draws.weather)),
  );
