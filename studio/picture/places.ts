import type { CostumeName } from "../clothes/costumes";
import type { PoseName } from "../figures/poses";
import { indoors } from "../places/indoors";
import type { RoomName } from "../places/rooms";
import type { SettingName } from "../places/settings";
import { fish } from "../things/sorts";
import { isFire, isLarge, isVehicle } from "../things/things";
import type { Telling, Word } from "../words/readWish";
import { drawn } from "../words/seen";
import type { Doing } from "./doing";
import type { Subject } from "./subject";

/** What a wish tells, and whom or what it is about. */
export interface Read {
  telling: Telling;
  words: readonly Word[];
  subject: Subject;
}

/** Where a costume belongs when the words name no place. */
// biome-ignore format: a short table
const homes: Record<CostumeName, readonly SettingName[]> = {
  hanfu: ["garden", "palace", "mountains", "woods"], fairy: ["heaven", "garden", "mountains"],
  armour: ["palace", "mountains", "snow"], qipao: ["garden", "room", "street"],
  suit: ["city", "studio", "room"], blazer: ["city", "studio", "room"], shirt: ["studio", "room", "city"],
  sailor: ["blossom", "sea", "street"], gown: ["garden", "palace", "sea"], sport: ["meadow", "city"],
  hoodie: ["street", "studio"], coat: ["street", "city"], knit: ["room", "meadow"],
  cardigan: ["room", "garden"], padded: ["snow", "alley"], dress: ["meadow", "sea", "garden"],
  festival: ["mountains", "meadow"], robe: ["mountains", "meadow"], sarong: ["forest", "garden"],
  waistcoat: ["mountains", "meadow"], cloak: ["snow", "palace"], tee: ["meadow", "studio", "city"],
  doctor: ["studio", "room"], turnout: ["street", "city"], uniform: ["street", "city"], spacesuit: ["galaxy"],
  apron: ["room"], underwear: ["room"], greatcoat: ["snow", "alley"], puffer: ["snow", "city"],
  overalls: ["meadow", "garden"], tracksuit: ["meadow", "street"], vest: ["street", "city"], tunic: ["garden", "room"],
};

/** What each of several people does. */
const doingsOf = (subject: Subject): Partial<Doing>[] =>
  subject.kind === "person" ? [subject, ...(subject.acts ?? [])] : [];

/** Where people do what they do in a room. */
// biome-ignore format: a short table
const workplaces: Partial<Record<PoseName, RoomName>> = {
  type: "office", write: "study", read: "library", dine: "restaurant", meet: "living", cook: "kitchen",
  craft: "kitchen", play: "living", sleep: "bedroom", lift: "gym", stretch: "gym", doze: "office",
  comb: "bedroom", rub: "living", spoon: "living", treat: "living", palm: "living", serve: "restaurant",
  groom: "living", guide: "study", shave: "salon", soak: "living", hug: "living", mend: "workshop",
  lips: "bedroom", tie: "living", stitch: "living", rinse: "kitchen",
};

/** Where the same is done with a tool of its own. */
const tools: readonly (readonly [PoseName, RegExp, RoomName])[] = [
  ["comb", /✂$/, "salon"],
  ["lips", /[🪥🪒]$/u, "bath"],
  ["craft", /📦$/u, "shop"],
  ["craft", /🧪$/u, "study"],
  ["craft", /blocks|papercut/, "living"],
  ["rinse", /basin/, "bath"],
  ["craft", /sewer|sawing|[🔨🔧🏺🪛🪚🧵🪡🔩🧰🪑🔪]/u, "workshop"],
];

function roomFor({ pose, near, holds }: Partial<Doing>): RoomName | undefined {
  if (near === "sofa") return "living";
  // No ship or car is in a kitchen.
  if (near && isVehicle(near)) return undefined;
  const used = holds ?? near ?? "";
  const [, , room] = tools.find(([use, tool]) => pose === use && tool.test(used)) ?? [];
  return room ?? (pose && workplaces[pose]);
}

/** The room in which somebody does what they do. */
export const workplaceOf = (subject: Subject): RoomName | undefined =>
  doingsOf(subject).flatMap((doing) => roomFor(doing) ?? [])[0];

/** What is done under the sky. */
const isOutdoors = ({ pose, legs, holds }: Partial<Doing>) =>
  holds === "umbrella" ||
  [pose, legs].some((name = "rest") =>
    /^(?:rock|ride|drive|row|walk|run|swim|ski|surf|skate|kick|swing|join|lead|water|push|heave|yoke|stroll)$/.test(
      name,
    ),
  );

/** The sky is told of, or someone rides or picks fruit. */
export function isOpen({ words, subject }: Read): boolean {
  if (subject.kind === "person" && subject.near && isVehicle(subject.near)) return true;
  if (doingsOf(subject).some(isOutdoors)) return true;
  return words.some(
    ({ kind = "", text, draws }) =>
      (kind === "act" && /^[摘采割]/.test(text)) ||
      (kind === "idea" && draws.land) ||
      draws.isSky ||
      (/hour|season|weather/.test(kind) && !/lamp|studio/.test(draws.mood ?? "")),
  );
}

/** What one reads or drinks at home, and works with there. */
const ofHomes = /^(?:book|volume|coffee|americano|tea|laptop|lamp|deskLamp|toy [📚⌨🧶📺🧦])/u;

/** Where things are that no shop would put on a shelf. */
// biome-ignore format: a short table
const grounds: readonly (readonly [RegExp, SettingName])[] = [
  [/[⛵🚢🚤🛶]|trawler|sandcastle/u, "sea"], [/🎄/u, "snow"], [fish, "reef"], [/^(?:sofa|piano|fridge|washer|fan|aircon|toy [🛏🪑🛁🪜🪞🚽])$/u, "room"],
  [/[⛽🚦🏪🚌🚕]/u, "street"], [/[🚜🔥🪁⛺⚽]|^(?:well|mill|haystack|beehive)$/u, "meadow"], [/^beast/, "meadow"], [/^couplets/, "studio"],
];
const groundOf = (things: readonly string[]) =>
  grounds.find(([sort]) => things.some((name) => sort.test(name)))?.[1];

export const thingsOf = (subject: Subject) =>
  subject.kind === "thing" ? [subject.thing, ...(subject.others ?? [])] : [];

/** Where people do what they do outdoors. */
const fields: Partial<Record<PoseName, readonly SettingName[]>> = {
  rock: ["meadow", "garden"],
  plant: ["meadow", "garden"],
  pick: ["meadow", "garden"],
  feed: ["garden", "meadow"],
  chop: ["garden"],
  repair: ["street"],
  lead: ["meadow", "street"],
  fish: ["mountains"],
};

/** Where a subject may be when the words name no place. */
function placesFor(subject: Subject, isMoving: boolean): readonly SettingName[] {
  switch (subject.kind) {
    case "person": {
      const doings = doingsOf(subject);
      // Whoever sits around a fire is outdoors.
      const place = groundOf(
        doings.flatMap(({ near = "", holds = "", laid = [] }) => [
          /[🪁⚽]|sandcastle/u.test(holds) ? holds : near,
          ...laid.filter((name) => isFire(name) || (name.startsWith("beast") && !fish.test(name))),
        ]),
      );
      if (place) return [place];
      const [field] = doings.flatMap(({ pose, legs }) => {
        const outdoors = fields[legs ?? pose ?? "rest"] ?? (pose && fields[pose]);
        return outdoors ? [outdoors] : [];
      });
      return field ?? homes[subject.person.costume];
    }
    case "animal": {
      const { on, beside = [], under = "", runs } = subject;
      if ((on && on !== "rock") || [...beside, under].some((name) => ofHomes.test(name)))
        return ["room"];
      return runs ? ["meadow", "garden"] : ["meadow", "room", "garden", "studio"];
    }
    case "thing": {
      const place = groundOf(thingsOf(subject));
      if (place) return [place];
      if (isMoving || isVehicle(subject.thing)) return ["city", "street"];
      return isLarge(subject.thing) ? ["meadow"] : ["studio"];
    }
    case "view":
      return ["sea", "meadow", "mountains", "blossom"];
    default:
      return ["studio"];
  }
}

/** Few people in today's clothes take with them outdoors what they have in their hands. */
function isAtHome(subject: Subject): boolean {
  if (subject.kind !== "person" || subject.near) return false;
  const { person, pose } = subject;
  const doings = doingsOf(subject);
  const [used = ""] = doings.flatMap(({ holds, laid = [] }) => holds ?? laid);
  return (
    used !== "" &&
    !doings.some(({ laid = [] }) => laid.some(isFire)) &&
    !/^(?:raise|skip|squat|feed)$/.test(pose) &&
    /^(?:shirt|tee|knit|coat|hoodie|dress)$/.test(person.costume) &&
    !/^(?:beast|umbrella|bouquet|flag|tanghulu|pram|leash|flute|sandcastle)|[🏮🪁🎈📷🧺🛍🎒⚽🏀🏐🏸🎾🎣🌱🔭🪣🧨🍦🧋🎸🎻🎺🎷🥁🪈🧹🚩📦🔧🎤🍢🍡]/u.test(
      used,
    )
  );
}

export const isMeal = (words: readonly Word[]) =>
  drawn(words, "pose") === "dine" || words.find(({ draws }) => draws.thing)?.kind === "food";

/** Where a thing is by what else is told; nothing where it may be anywhere. */
export function placeOfThing({ words, subject }: Read): SettingName | undefined {
  if (subject.kind !== "thing") return undefined;
  if (words.some(({ draws }) => draws.land?.includes("road"))) return "meadow";
  // A lamp and a book tell of the evening at home.
  if (ofHomes.test(subject.thing) && drawn(words, "mood", "hour")) return "room";
  // Food is on a table, and not on a podium or in a room that nobody named.
  const isWild = thingsOf(subject).some((name) => name.startsWith("beast"));
  const isFood = words.some(({ kind, draws }) => kind === "food" && draws.thing);
  return !isWild && !isLarge(subject.thing) && isFood ? "table" : undefined;
}

/** Where it may be when no word tells. */
export function usualPlaces(read: Read): readonly SettingName[] {
  const { words, subject } = read;
  const place = placeOfThing(read);
  if (place) return [place];
  // On a podium one sees no moon.
  if (subject.kind === "thing" && drawn(words, "isSky")) return ["meadow", "garden"];
  // A face on a phone needs no landscape.
  if (subject.kind === "person" && words.some(({ text }) => text === "头像")) return ["studio"];
  const usual = placesFor(subject, drawn(words, "play") === "stride");
  if (drawn(words, "weather") === "rain" && !usual.includes("sea"))
    return subject.kind === "thing" ? ["street"] : ["street", "alley"];
  const isUnderSky = isOpen(read);
  if (!isUnderSky && isAtHome(subject)) return ["room"];
  // Whoever has something to do is nowhere before a sheet of paper.
  const isBusy =
    subject.kind === "person" && (subject.holds || subject.near || subject.pet || subject.laid);
  const fitting = usual.filter((name) =>
    isUnderSky ? !(name in indoors) : !isBusy || name !== "studio",
  );
  return fitting.length > 0 ? fitting : usual;
}
