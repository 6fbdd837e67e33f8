import type { CostumeName } from "../clothes/costumes";
import { lookOf } from "../figures/origins";
import type { Person } from "../figures/person";
import type { PoseName } from "../figures/poses";
import type { Sitter } from "../photos/sitter";
import { indoors } from "../places/indoors";
import type { LandName } from "../places/land";
import type { RoomName } from "../places/rooms";
import { enriched, isLight, isWhole, landOf, type SettingName } from "../places/settings";
import { lights } from "../places/skies";
import { type Colour, lumaOf, mix, tone, white } from "../renderer/colour";
import { createRandom, type Random, seedOf } from "../renderer/random";
import { isFire, isLarge, isOnWheels, isVehicle, type ThingName } from "../things/things";
import { door, shop } from "../words/cut";
import type { Tint } from "../words/meanings";
import { fish, readWish, type Telling, type Word } from "../words/readWish";
import { drawn, seenIn } from "../words/seen";
import type { Weather } from "./air/air";
import { chooseSubject, isSight } from "./casting";
import type { Doing } from "./doing";
import { leaves, type Mood, type MoodName, moodOf } from "./mood";
import { coloursOf, dyed, dyedAs, groundIn } from "./schemes";
import { isAt, thingsAt } from "./spots";
import type { StyleName } from "./styles";
import type { Shot, Subject } from "./subject";

/** What a picture is to show, and how large. The seed decides all that the words leave open. */
export interface Wish {
  text: string;
  seed: number;
  width: number;
  height: number;
}

/** All that decides a picture but its size. */
export type Brief = {
  seed: number;
  subject: Subject;
  setting: SettingName;
  /** What there is in a landscape. */
  land?: readonly LandName[];
  /** Which room it is, behind someone in a room. */
  room?: RoomName;
  /** The colour of its walls, where words tell. */
  wall?: Colour;
  /** It has a window from the ceiling to the floor. */
  isGlazed?: boolean;
  mood: MoodName;
  /** −1 light from the left, 1 from the right. */
  side: number;
  style?: StyleName;
  /** What falls, flies or runs there. */
  weather?: Weather;
  /** What falls outside of a room. */
  falls?: "rain" | "snow" | undefined;
  /** They are seen through a window. */
  hasFireworks?: boolean;
  /** What grows behind a window, if it isn't green. */
  outside?: LandName | undefined;
  /** The hue that words give to the sky. */
  skyHue?: number;
  /** How little shade there is, as in drawings: up to 1 for none. */
  flat?: number | undefined;
  /** Cakes have candles. */
  isBirthday?: boolean;
  /** A room is hung with lanterns. */
  isFestive?: boolean;
  /** What hangs on the wall of a room. */
  hung?: readonly ThingName[];
  /** What swims below a bridge or a bank, in the foreground. */
  pond?: readonly ThingName[];
  /** What is cut from crystal, or blown from glass. */
  crystal?: ThingName;
  /** The background of a studio, by its hue. */
  ground?: number | "white";
  /** What stands over the door of the shop behind them. */
  sign?: string;
  /** The colours that words give to parts of the landscape. */
  paints?: ReadonlyMap<string, Colour>;
  /** How far from the middle the subject stands, in parts of the width. */
  aside?: number;
  /** The part of the height that a figure leaves free above it, for a title. */
  headroom?: number;
  /** The part of the width that an uneven rim takes at each side. */
  rim?: number;
  /** Stands in for the figure. */
  sitter?: Sitter;
  colours: { main: Colour; second: Colour; accent: Colour };
  /** Those that all of the picture is to have, the darkest first: "蓝色和橙色". */
  inks: readonly Colour[];
};

/** Where a costume belongs when the words name no place. */
const homes: Record<CostumeName, readonly SettingName[]> = {
  hanfu: ["garden", "palace", "mountains", "woods"],
  fairy: ["heaven", "garden", "mountains"],
  armour: ["palace", "mountains", "snow"],
  qipao: ["garden", "room", "street"],
  suit: ["city", "studio", "room"],
  blazer: ["city", "studio", "room"],
  shirt: ["studio", "room", "city"],
  sailor: ["blossom", "sea", "street"],
  gown: ["garden", "palace", "sea"],
  sport: ["stage", "meadow", "city"],
  hoodie: ["street", "studio"],
  coat: ["street", "city"],
  knit: ["room", "meadow"],
  dress: ["meadow", "sea", "garden"],
  festival: ["mountains", "meadow"],
  robe: ["mountains", "meadow"],
  sarong: ["forest", "garden"],
  waistcoat: ["mountains", "meadow"],
  cloak: ["snow", "palace"],
  tee: ["meadow", "studio", "city"],
  doctor: ["studio", "room"],
  turnout: ["street", "city"],
  uniform: ["street", "city"],
  spacesuit: ["galaxy"],
  apron: ["room"],
  underwear: ["room"],
};

/** What each of several people does. */
const doingsOf = (figure: Extract<Subject, { kind: "person" }>): Partial<Doing>[] => [
  figure,
  ...(figure.acts ?? []),
];

/** Where people do what they do in a room. */
const workplaces: Partial<Record<PoseName, RoomName>> = {
  type: "office",
  write: "study",
  read: "library",
  dine: "restaurant",
  meet: "living",
  cook: "kitchen",
  craft: "kitchen",
  play: "living",
  sleep: "bedroom",
  lift: "gym",
  stretch: "gym",
  doze: "office",
  comb: "bedroom",
  rub: "living",
  spoon: "living",
  soak: "living",
  hug: "living",
  mend: "workshop",
};

/** Where the same is done with a tool of its own. */
const tools: readonly (readonly [PoseName, RegExp, RoomName])[] = [
  ["comb", /✂$/, "salon"],
  ["craft", /📦$/u, "shop"],
  ["craft", /blocks|knitting|papercut/, "living"],
  ["craft", /sewer|sawing|[🔨🔧🏺🪛🪚🧵🪡🔩🧰]/u, "workshop"],
];

function roomOf(subject: Subject): RoomName | undefined {
  if (subject.kind !== "person") return undefined;
  return doingsOf(subject).flatMap((doing) => roomFor(doing) ?? [])[0];
}

function roomFor({ pose, near, holds }: Partial<Doing>): RoomName | undefined {
  if (near === "sofa") return "living";
  const [, , room] = tools.find(([use, tool]) => pose === use && tool.test(holds ?? "")) ?? [];
  return room ?? (pose && workplaces[pose]);
}

/** What is done under the sky. */
const isOutdoors = (pose: PoseName | undefined) =>
  /^(?:rock|ride|drive|row|walk|run|swim|ski|surf|skate|kick|swing|join|water)$/.test(pose ?? "");

/** Hours at which a place looks its best. */
// biome-ignore format: a short table
const best: Partial<Record<SettingName, readonly MoodName[]>> = {
  mountains: ["day", "dawn", "golden"], garden: ["day", "dawn"], palace: ["day", "golden"],
  street: ["day", "golden", "day"], city: ["day", "golden", "day"], room: ["day", "lamp"], stage: ["neon", "night"],
  studio: ["studio", "day"], sea: ["day", "golden", "day"], meadow: ["day", "golden"], snow: ["day", "snow"],
  forest: ["day", "dawn"], heaven: ["dawn", "dusk"], woods: ["day", "dawn", "golden"], wall: ["day", "golden"],
  autumn: ["golden", "day"], desert: ["golden", "dusk"], lotus: ["dawn", "day"], terraces: ["dawn", "day"],
  blossom: ["day", "golden"], alley: ["day", "dawn"], galaxy: ["neon", "night"], canvas: ["lamp", "studio"],
  lanterns: ["night"], plum: ["snow", "day"], hut: ["day", "golden", "dawn"], snowhut: ["dusk", "snow"],
  watertown: ["day", "dawn", "day"],
};

/** The same people from another distance. */
export const withShot = (brief: Brief, shot: Shot): Brief =>
  brief.subject.kind === "person" ? { ...brief, subject: { ...brief.subject, shot } } : brief;

/** So far away that one sees all of them. */
export const fromAfar = (brief: Brief): Brief =>
  brief.subject.kind === "animal"
    ? { ...brief, subject: { ...brief.subject, shot: "far" } }
    : withShot(brief, "far");

/** The same people with the skin and hair that a description tells of. */
function ofOrigin(subject: Subject, text: string): Subject {
  if (subject.kind !== "person") return subject;
  const { person, beside } = subject;
  const look = lookOf(text);
  const as = (one: Person): Person => ({ ...look, ...one });
  return { ...subject, person: as(person), ...(beside && { beside: beside.map(as) }) };
}

/** Whether its people are dressed as in old times: then type and music are old as well. */
export const isOldStyle = ({ subject }: Brief) =>
  subject.kind === "person" && /hanfu|fairy|armour|cloak|qipao/.test(subject.person.costume);

/** The same figure in a garment of these colours. */
export function dressed(brief: Brief, [main, second, accent]: readonly [Colour, Colour, Colour]) {
  const colours = { main, second, accent };
  const { subject } = brief;
  if (subject.kind !== "person") return { ...brief, colours };
  return { ...brief, subject: { ...subject, person: { ...subject.person, colours } } };
}

const isOfHomes = (thing: string) =>
  /^(?:book|volume|coffee|americano|tea|laptop|lamp|toy [📚⌨🧶📺🧦])/u.test(thing);

/** Where things are that no shop would put on a shelf. */
// biome-ignore format: a short table
const grounds: readonly (readonly [RegExp, SettingName])[] = [
  [/[⛵🚢🚤🛶]/u, "sea"], [/🎄/u, "snow"], [fish, "reef"], [/^(?:sofa|piano|fridge|washer|fan|aircon|toy [🛏🪑🛁🪜🪞🚽])$/u, "room"],
  [/[⛽🚦🏪]/u, "street"], [/[🚜🔥🪁⛺⚽]/u, "meadow"], [/^beast/, "meadow"], [/^couplets/, "studio"],
];

/** Where a subject may be when the words name no place. */
function placesFor(subject: Subject, isMoving: boolean): readonly SettingName[] {
  switch (subject.kind) {
    case "person": {
      // Whoever sits around a fire is outdoors.
      const used = doingsOf(subject).flatMap(({ near = "", holds = "", laid = [] }) => [
        /[🪁⚽]/u.test(holds) ? holds : near,
        ...laid.filter((name) => isFire(name) || name.startsWith("beast")),
      ]);
      const [, place] = grounds.find(([sort]) => used.some((name) => sort.test(name))) ?? [];
      const isSwinging = doingsOf(subject).some(({ pose, legs }) => (legs ?? pose) === "rock");
      if (isSwinging) return ["meadow", "garden"];
      return place ? [place] : homes[subject.person.costume];
    }
    case "animal":
      return (subject.on && subject.on !== "rock") ||
        [...(subject.beside ?? []), subject.under ?? ""].some(isOfHomes)
        ? ["room"]
        : subject.runs
          ? ["meadow", "garden"]
          : ["meadow", "room", "garden", "studio"];
    case "thing":
      for (const [sort, place] of grounds)
        if ([subject.thing, ...(subject.others ?? [])].some((name) => sort.test(name)))
          return [place];
      if (isMoving || isVehicle(subject.thing)) return ["city", "street"];
      return isLarge(subject.thing) ? ["meadow"] : ["studio"];
    case "view":
      return ["sea", "meadow", "mountains", "blossom"];
    default:
      return ["studio"];
  }
}

/** What a wish tells, and whom or what it is about. */
interface Read {
  telling: Telling;
  words: readonly Word[];
  subject: Subject;
}

const isMeal = ({ words }: Read) =>
  drawn(words, "pose") === "dine" || words.find(({ draws }) => draws.thing)?.kind === "food";

/** What one sees through a window is not where they are. */
const isOutside = ({ at }: Word, { text }: Telling) =>
  /(?:窗外|屋外|(?<!门)外面)[^，。；！？]*$/.test(text.slice(0, at));

/** The places that words name. Whoever is in one of them is seen there: "都市白领在地铁里". */
function placesIn({ telling, words, subject }: Read): Word[] {
  // Of "森林里的木屋" one sees the hut, and a girl at a hut is seen before it.
  const isScene = subject.kind === "view" || subject.kind === "room";
  const isInside = ({ at, text }: Word) =>
    // Nobody is in a table.
    !/桌/.test(text) &&
    (/^[里上中内]/.test(telling.text.slice(at + text.length)) || /[里上中内]$/.test(text));
  // A city is all around its streets and parks, and steps belong to a building.
  const isBroad = ({ text }: Word) => /^(?:城市?|都市|[路街]边|台阶上?|门槛上?)$/.test(text);
  // A street between trees is a road through them.
  const isLined = words.some(({ kind, draws }) => kind === "plant" && draws.land && !draws.thing);
  const isStreet = ({ draws }: Word) => isLined && draws.setting === "street";
  const order = (word: Word) =>
    isScene && word.part === "where"
      ? 3
      : isBroad(word) || isStreet(word)
        ? 2
        : isInside(word)
          ? 0
          : 1;
  return words
    .filter((word) => !isOutside(word, telling))
    .filter(
      ({ kind, text, draws }) =>
        kind === "place" ||
        (kind === "plant" && text !== "花" && !draws.thing && subject.kind !== "thing"),
    )
    .sort((one, other) => order(one) - order(other));
}

/** The sky is told of, or someone rides or picks fruit. */
const isOpen = ({ words, subject }: Read) =>
  words.some(
    ({ kind, text, draws }) =>
      (kind === "act" && /^[摘采割]/.test(text)) ||
      (kind === "idea" && draws.land) ||
      draws.isSky ||
      (subject.kind === "person"
        ? doingsOf(subject).some(({ pose, legs }) => isOutdoors(pose) || isOutdoors(legs))
        : isOutdoors(draws.pose)) ||
      (subject.kind === "person" && subject.near && isVehicle(subject.near)) ||
      (/hour|season|weather/.test(kind ?? "") && !/lamp|studio/.test(draws.mood ?? "")),
  );

/** Its tent stands among the other things. */
const isCamp = (subject: Subject) =>
  subject.kind === "thing" && [subject.thing, ...(subject.others ?? [])].includes("toy ⛺");

const inRain = ["street", "alley"] as const;

/** Few people in today's clothes take with them outdoors what they have in their hands. */
function isAtHome(subject: Subject): boolean {
  if (subject.kind !== "person" || subject.near) return false;
  const { person, pose } = subject;
  const [used = ""] = doingsOf(subject).flatMap(({ holds, laid = [] }) => holds ?? laid);
  return (
    used !== "" &&
    !doingsOf(subject).some(({ laid = [] }) => laid.some(isFire)) &&
    !/^(?:raise|skip|squat|feed)$/.test(pose) &&
    /^(?:shirt|tee|knit|coat|hoodie|dress)$/.test(person.costume) &&
    !/^(?:beast|umbrella|bouquet|flag|tanghulu|pram|leash|flute)|[🏮🪁🎈📷🧺🛍🎒⚽🏀🏐🏸🎾🎣🌱🔭🪣🧨🍦🧋🎸🎻🎺🎷🥁🪈🧹🚩📦🔧🎤🍢🍡]/u.test(
      used,
    )
  );
}

/** Where it may be when no word tells. */
function usualPlaces(read: Read): readonly SettingName[] {
  const { words, subject } = read;
  const told = drawn(words, "weather");
  if (subject.kind === "thing" && words.some(({ draws }) => draws.land?.includes("road")))
    return ["meadow"];
  // A lamp and a book tell of the evening at home.
  if (subject.kind === "thing" && isOfHomes(subject.thing) && drawn(words, "mood", "hour"))
    return ["room"];
  // Food is on a table, and not on a podium.
  const isWild =
    subject.kind === "thing" &&
    [subject.thing, ...(subject.others ?? [])].some((name) => name.startsWith("beast"));
  if (subject.kind === "thing" && !isWild && !isLarge(subject.thing) && isMeal(read))
    return ["room"];
  // On a podium one sees no moon.
  if (subject.kind === "thing" && drawn(words, "isSky")) return ["meadow", "garden"];
  const usual = placesFor(subject, drawn(words, "play") === "stride");
  if (told === "rain" && !usual.includes("sea")) return inRain;
  // Whoever has something to do is nowhere before a sheet of paper.
  const isBusy =
    subject.kind === "person" && (subject.holds || subject.near || subject.pet || subject.laid);
  if (!isOpen(read) && isAtHome(subject)) return ["room"];
  const fitting = usual.filter((name) =>
    isOpen(read) ? !(name in indoors) : !isBusy || name !== "studio",
  );
  return fitting.length > 0 ? fitting : usual;
}

/** Some places look different in snow or in old times. */
function placeAt(named: SettingName | undefined, mood: MoodName | undefined, { words }: Read) {
  if (named === "hut" && mood === "snow") return "snowhut";
  // Right at a door one sees no fireworks.
  if (named === "doorway" && words.some(({ draws }) => draws.land?.some((name) => name in lights)))
    return "hut";
  // Lanterns hang in old streets.
  const isOld = words.some(
    ({ kind, draws }) =>
      (kind === "style" && draws.costume === "hanfu") || draws.land?.includes("lamps"),
  );
  return isOld && /^(?:street|market)$/.test(named ?? "") ? "alley" : named;
}

/** Where food is that nobody eats on the picture. */
function dinerFor(subject: Subject, random: Random): RoomName {
  if (subject.kind !== "thing") return "kitchen";
  const isOfCafes = /coffee|americano|juice|[🧋🎂🍩🥧🥐🍞🧁🍪🍦]/iu.test(subject.thing);
  return isOfCafes ? "cafe" : random.pick(["kitchen", "restaurant"]);
}

/** Where and when it plays, and before which ground where words give it a colour. */
function sceneOf(read: Read, ground: Tint | undefined, random: Random) {
  const { words, subject } = read;
  const places = placesIn(read);
  // Fireworks and the moon are seen from outdoors.
  const isLit = words.some(({ draws }) => draws.isSky || draws.land?.some(isLight));
  const work = isLit ? undefined : roomOf(subject);
  const isServed = subject.kind === "thing" && !isLarge(subject.thing);
  // Food and goods are served whatever the season, and when it snows people cook indoors.
  const idle = work ? /season|weather|occasion/ : isServed ? /season|weather/ : /^$/;
  const [outside, around] = [true, false].map((isOut) =>
    words.filter((word) => isOutside(word, read.telling) === isOut),
  ) as [Word[], Word[]];
  const others = around.filter(({ kind = "" }) => !idle.test(kind));
  // What one eats on a feast is on a table too.
  const isBunch = ({ kind, draws }: Word) => kind === "plant" && draws.thing !== undefined;
  const feast =
    isServed && isMeal(read)
      ? undefined
      : drawn(isServed ? others.filter((word) => !isBunch(word)) : others, "setting", "clothing");
  // What hangs on a wall is in a room.
  const isWalled = words.some(isAt("wall")) && feast !== "room";
  // Fireworks at the New Year are over a city, and not among its lanterns.
  const named =
    drawn(places, "setting") ??
    (isWalled ? undefined : isLit && feast === "lanterns" ? "city" : feast);
  const isEating =
    subject.kind === "person" &&
    /^(?:bite|dine|carry|spoon|meet)$/.test(subject.pose) &&
    !isOpen(read) &&
    isMeal(read);
  const usual = isEating
    ? "restaurant"
    : outside.length > 0
      ? "window"
      : isWalled
        ? "living"
        : undefined;
  const workplace = named ? undefined : (work ?? usual);
  // Under a roof nothing falls or flies, but for steam and paper.
  const isInside = workplace || (named && named in indoors) || subject.kind === "room";
  const told = isInside
    ? around.map(({ draws }) => draws.weather).find((one) => one === "steam" || one === "confetti")
    : drawn(words, "weather");
  const falls = words.flatMap(({ draws: { weather } }) =>
    weather === "rain" || weather === "snow" ? [weather] : [],
  )[0];
  // Outside lamps only shine at an hour of their own.
  const hours = isInside ? words : words.filter(({ draws }) => draws.mood !== "lamp");
  const isLamplit = hours.length < words.length;
  const mood =
    // Behind a window it is as they tell, however warm it is before it.
    (isInside ? drawn(outside, "mood") : undefined) ??
    drawn(hours, "mood", "hour", "weather", "place") ??
    (isLamplit ? "dusk" : undefined);
  const isPaper =
    ground !== undefined &&
    subject.kind !== "view" &&
    named !== "stage" &&
    (!named || named in indoors);
  const paper = ground === "black" || ground === "grey" ? "canvas" : "studio";
  const setting =
    (isPaper ? paper : placeAt(named, mood, read)) ??
    random.pick(workplace ? ["room"] : usualPlaces(read));
  const room =
    workplace ??
    drawn(places, "room") ??
    drawn(words, "room", "act") ??
    // At home people eat where they cook.
    (isMeal(read) ? dinerFor(subject, random) : work);
  return {
    setting,
    room: setting === "room" ? room : undefined,
    isGlazed:
      room !== "window" &&
      (outside.length > 0 || places.some(({ draws }) => draws.room === "window")),
    mood,
    weather: told,
    falls: isInside ? falls : undefined,
    outside: outside.flatMap(({ draws }) => draws.land ?? []).find((name) => name in leaves),
    hasFireworks: words.some(({ draws }) => draws.land?.includes("fireworks")),
    isFestive: setting === "room" && drawn(words, "setting", "occasion") === "lanterns",
  };
}

/** "粉色的儿童房", "绿色的墙": paint on a wall is paler than cloth. */
function wallIn(words: readonly Word[]): Colour | undefined {
  const { tint } =
    words.find(({ kind, of }) => kind === "colour" && (of?.draws.room || /墙/.test(of?.text ?? "")))
      ?.draws ?? {};
  return tint === undefined ? undefined : mix(dyed(tint), white, 0.4);
}

/** What someone came to see stands on one side of the picture, and they on the other; a fire is in the middle of its room. */
const besideSight = (words: readonly Word[], { kind }: Subject, { sun }: Mood, room?: RoomName) =>
  kind === "person" && (words.some(isSight) || room === "hearth")
    ? sun[0] < 0.5
      ? -0.18
      : 0.18
    : undefined;

/** "粉色天空"; that it is blue tells of the day. */
function skyIn(words: readonly Word[]): number | undefined {
  const { tint } =
    words.find(
      ({ kind, of }) => kind === "colour" && /^天[空边际]?$|^云[彩朵海]?$/.test(of?.text ?? ""),
    )?.draws ?? {};
  return typeof tint === "number" && tint !== 250 ? tint : undefined;
}

/** "玻璃花瓶"; where words name no thing, the one that is there. */
function crystalIn(words: readonly Word[], subject: Subject): ThingName | undefined {
  const word = words.find(({ draws, part }) => draws.isCrystal && /of|subject|where/.test(part));
  const usual = subject.kind === "thing" ? subject.thing : undefined;
  return word && (word.of?.draws.thing ?? usual);
}

const isSwimming = (word: Word) =>
  isAt("water")(word) && (word.draws.thing?.startsWith("beast") ?? false);

/** Who stands on the bank or on a bridge sees what swims there. */
function pondIn(words: readonly Word[]): readonly ThingName[] | undefined {
  const isAshore = (word: Word) => /person|animal/.test(word.kind ?? "") && !isAt("water")(word);
  const isOnWater = ({ draws: { pose, setting } }: Word) =>
    /^(?:row|swim|fish|squat|surf)$/.test(pose ?? "") || /reef|pool|room/.test(setting ?? "");
  // Nobody sees into a pond or a river but from its bank.
  const isInland = ({ draws: { land = [] } }: Word) =>
    /lotus|lake|river/.test(land.join()) && !land.includes("sea");
  const swimming = words.filter(isSwimming);
  return swimming.length > 0 &&
    (words.some(isAshore) || words.some(isInland)) &&
    !words.some(isOnWater)
    ? thingsAt("water", swimming)
    : undefined;
}

const isOfBirthday = ({ text, kind, draws: { thing } }: Word) =>
  /生日|蜡烛/.test(text) || thing === "candle" || (kind === "occasion" && thing === "toy 🎂");

/** What stands around colours that are named for the whole. */
const joining =
  /和|与|、|加|配|跟|为主|相间|搭配|色调|色系|配色|颜色|主色|手机|电脑|壁纸|背景|[星夜天]空|银河|晚霞|[的用要调是]/g;

/** Whether a clause names nothing but colours, or two for the sky. */
export function isInk(word: Word, { text, words }: Telling): boolean {
  if (word.kind !== "colour" || word.isDenied) return false;
  const start = text.slice(0, word.at).search(/[^，。；！？\n]*$/);
  const [clause = ""] = /^[^，。；！？\n]*/.exec(text.slice(start)) ?? [];
  const colours = words.filter(
    ({ kind, at }) => kind === "colour" && at >= start && at < start + clause.length,
  );
  const rest = colours.reduce((left, one) => left.replace(one.text, ""), clause);
  const isOfSky = /空|银河|晚霞|背景/.test(rest);
  return rest.replace(joining, "").trim() === "" && (colours.length > 1 || !isOfSky);
}

/** As dark as cloth it would be a brown ink. */
const ORANGE = 55;

function inksIn(telling: Telling): readonly Colour[] {
  const named = telling.words.filter((word) => isInk(word, telling) && word.draws.tint !== "white");
  const [ink, ...others] = named
    .map((word) => (word.draws.tint === ORANGE ? tone(0.73, 0.17, ORANGE) : dyedAs(word)))
    .sort((one, other) => lumaOf(one) - lumaOf(other));
  if (!ink) return [];
  // "金黄色调" is a colour for all there is, and its paler shades.
  const isAll = /^色?调/.test(telling.text.slice(named[0]!.at + named[0]!.text.length));
  return others.length === 0 && isAll ? [ink, mix(ink, white, 0.5)] : [ink, ...others];
}

const paintsIn = (words: readonly Word[]) =>
  new Map(
    words.flatMap(({ kind, draws: { tint }, of }) =>
      kind === "colour" && tint !== undefined
        ? (of?.draws.land ?? []).map((name) => [name, dyed(tint)] as const)
        : [],
    ),
  );

/**
 * Chooses a picture by the words of a wish; what they leave open follows from the seed. A wish that names nobody
 * and nothing is about what other words name.
 */
export function readBrief(wish: string | Telling, seed: number, otherwise = ""): Brief {
  const telling = typeof wish === "string" ? readWish(wish) : wish;
  const random = createRandom(seed ^ seedOf(telling.text));
  const all = seenIn(telling);
  const pond = pondIn(all);
  const words = pond ? all.filter((word) => !isSwimming(word)) : all;
  const found = chooseSubject(words, random);
  const subject = ofOrigin(
    found.kind === "view" && otherwise ? chooseSubject(seenIn(readWish(otherwise)), random) : found,
    telling.text,
  );
  const tint = groundIn(words);
  const ground = tint === "white" || typeof tint === "number" ? tint : undefined;
  const scene = sceneOf({ telling, words, subject }, tint, random);
  const { setting, mood = random.pick(best[setting] ?? ["day"]) } = scene;
  const isPeopled = /person|animal/.test(subject.kind);
  const isOld = words.some(({ kind, draws }) => kind === "style" && draws.costume === "hanfu");
  // In old times no towers stood behind a roof.
  const told = landOf(setting, telling, isPeopled || isCamp(subject)).map((name) =>
    isOld && name === "city" ? "green" : name,
  );
  const isStreet = words.some(({ kind, draws }) => kind === "place" && draws.setting === "street");
  const isOnRoad =
    (isStreet || (subject.kind === "thing" && isOnWheels(subject.thing))) && !isWhole(setting);
  const hung = isPeopled && setting === "room" ? thingsAt("wall", words) : undefined;
  const side = random.chance(0.5) ? 1 : -1;
  const land = isPeopled ? enriched(setting, told, random) : told;
  const costume = subject.kind === "garment" ? subject.costume : undefined;
  const names = telling.words.map(({ text }) => text.replace(door, ""));
  return {
    ...scene,
    seed,
    // A shop may be named that is seen from the street.
    subject:
      subject.kind === "room" && setting !== "room"
        ? { kind: "view" }
        : // Of a wall one sees enough beside people who are seen whole.
          hung?.length && subject.kind === "person"
          ? { ...subject, shot: "full" }
          : subject,
    land: isOnRoad ? [...new Set([...land, "road" as const])] : land,
    mood,
    side,
    colours: subject.kind === "person" ? subject.person.colours : coloursOf(words, random, costume),
    aside:
      besideSight(words, subject, moodOf({ mood, side }), scene.room) ??
      (drawn(words, "isAside") && side * 0.15),
    style: drawn(words, "style"),
    crystal: crystalIn(words, subject),
    isBirthday: telling.words.some(isOfBirthday),
    pond,
    hung,
    ground,
    wall: wallIn(words),
    skyHue: skyIn(telling.words),
    paints: paintsIn(words),
    inks: inksIn(telling),
    sign: names.find((name) => shop.test(name) && !name.startsWith("摆")),
  };
}
