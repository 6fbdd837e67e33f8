import type { CostumeName } from "../clothes/costumes";
import type { PoseName } from "../figures/poses";
import type { Sitter } from "../photos/sitter";
import { indoors } from "../places/indoors";
import type { LandName } from "../places/land";
import type { RoomName } from "../places/rooms";
import { landOf, type SettingName } from "../places/settings";
import type { Colour } from "../renderer/colour";
import { createRandom, seedOf } from "../renderer/random";
import { isLarge, isVehicle } from "../things/things";
import { readWish, type Telling, type Word } from "../words/readWish";
import { drawn, seenIn } from "../words/seen";
import type { Weather } from "./air/air";
import { chooseSubject } from "./casting";
import type { MoodName } from "./mood";
import { coloursOf, groundIn } from "./schemes";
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
  mood: MoodName;
  /** −1 light from the left, 1 from the right. */
  side: number;
  style?: StyleName;
  /** What falls, flies or runs there. */
  weather?: Weather;
  /** Things are cut from crystal. */
  isCrystal?: true;
  /** The background of a studio, by its hue. */
  ground?: number | "white";
  /** How far from the middle the subject stands, in parts of the width. */
  aside?: number;
  /** The part of the height that a figure leaves free above it, for a title. */
  headroom?: number;
  /** Stands in for the figure. */
  sitter?: Sitter;
  colours: { main: Colour; second: Colour; accent: Colour };
};

/** Where a costume belongs when the words name no place. */
// biome-ignore format: one costume a line
const homes: Partial<Record<CostumeName, readonly SettingName[]>> = { hanfu: ["garden", "palace", "mountains", "woods"],
  fairy: ["heaven", "garden", "mountains"],
  armour: ["palace", "mountains", "snow"],
  qipao: ["garden", "room", "street"],
  suit: ["city", "studio", "room"],
  blazer: ["city", "studio", "room"],
  shirt: ["studio", "room", "city"],
  gown: ["garden", "palace", "sea"],
  sport: ["stage", "meadow", "city"],
  hoodie: ["street", "studio"],
  coat: ["street", "city", "autumn"],
  knit: ["room", "meadow"],
  dress: ["meadow", "sea", "garden"],
  festival: ["mountains", "meadow"],
  robe: ["mountains", "meadow", "snow"],
  sarong: ["forest", "garden"],
  waistcoat: ["mountains", "meadow"],
  cloak: ["snow", "palace"],
  tee: ["sea", "studio", "city"],
  doctor: ["studio", "room"],
  spacesuit: ["galaxy"],
};

/** Where people do what they do in a room. */
// biome-ignore format: a short table
const workplaces: Partial<Record<PoseName, RoomName>> = { type: "office", write: "study", read: "library", dine: "restaurant", meet: "living", cook: "kitchen",
  craft: "kitchen", play: "living", sleep: "bedroom", lift: "gym", doze: "office",
};

const roomOf = (subject: Subject) =>
  subject.kind !== "person"
    ? undefined
    : subject.near === "sofa"
      ? "living"
      : subject.pose === "craft" && /sewer|[🔨🔧🏺🪛🪚🧵🪡🔩🧰]/u.test(subject.holds ?? "")
        ? "workshop"
        : workplaces[subject.pose];

/** What is done under the sky. */
const isOutdoors = (pose: PoseName | undefined) =>
  /^(?:ride|drive|row|walk|run|swim|ski|surf|skate|kick|swing|join|water)$/.test(pose ?? "");

/** Hours at which a place looks its best. */
// biome-ignore format: one place a line
const best: Partial<Record<SettingName, readonly MoodName[]>> = { mountains: ["day", "dawn", "golden"],
  garden: ["day", "dawn"],
  palace: ["day", "golden"],
  street: ["day", "golden", "dusk"],
  city: ["day", "golden", "day"],
  room: ["day", "lamp"],
  stage: ["neon", "night"],
  studio: ["studio", "day"],
  sea: ["day", "golden", "day"],
  meadow: ["day", "golden"],
  snow: ["day", "snow"],
  forest: ["day", "dawn"],
  heaven: ["dawn", "dusk"],
  woods: ["day", "dawn", "golden"],
  wall: ["day", "golden"],
  autumn: ["golden", "day"],
  desert: ["golden", "dusk"],
  lotus: ["dawn", "day"],
  terraces: ["dawn", "day"],
  blossom: ["day", "golden"],
  alley: ["day", "dawn"],
  galaxy: ["neon", "night"],
  canvas: ["lamp", "studio"],
  lanterns: ["night"],
  plum: ["snow", "day"],
  hut: ["day", "golden", "dawn"],
  snowhut: ["dusk", "snow"],
  watertown: ["day", "dawn", "day"],
};

/** The same people from another distance. */
export const withShot = (brief: Brief, shot: Shot): Brief =>
  brief.subject.kind === "person" ? { ...brief, subject: { ...brief.subject, shot } } : brief;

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

/** Where a subject may be when the words name no place. */
function placesFor(subject: Subject, isMoving: boolean): readonly SettingName[] {
  const homeless = ["mountains", "garden", "sea", "heaven", "city", "palace"] as const;
  switch (subject.kind) {
    case "person":
      if (/[⛵🛶🚤]/u.test(subject.near ?? "")) return ["sea", "mountains"];
      return homes[subject.person.costume] ?? homeless;
    case "animal":
      return subject.on && subject.on !== "rock"
        ? ["room"]
        : ["meadow", "room", "garden", "studio"];
    case "thing":
      if (/[⛵🚢🚤🛶]/u.test(subject.thing)) return ["sea"];
      if (/beast [🐟🐠🐡🦈🐋🐬🐙🪼🦑]/u.test(subject.thing)) return ["reef"];
      if (/^(?:sofa|piano|fridge|washer|fan|aircon|toy [🛏🪑🛁🪜🪞🚽])$/u.test(subject.thing))
        return ["room"];
      if (/^beast/.test(subject.thing)) return ["meadow"];
      if (subject.thing === "couplets") return ["studio"];
      return isMoving || isLarge(subject.thing) ? ["city", "meadow"] : ["studio"];
    case "garment":
      return ["studio"];
    case "view":
      return ["sea", "meadow", "mountains", "blossom"];
    default:
      return homeless;
  }
}

const inRain = ["street", "garden", "watertown"] as const;

/**
 * Chooses a picture by the words of a wish; what they leave open follows from the seed. A wish that names nobody
 * and nothing is about what other words name.
 */
export function readBrief(wish: string | Telling, seed: number, otherwise = ""): Brief {
  const telling = typeof wish === "string" ? readWish(wish) : wish;
  const random = createRandom(seed ^ seedOf(telling.text));
  const words = seenIn(telling);
  const found = chooseSubject(words, random);
  const subject =
    found.kind === "view" && otherwise ? chooseSubject(seenIn(readWish(otherwise)), random) : found;
  const tint = groundIn(words);
  const ground = tint === "white" || typeof tint === "number" ? tint : undefined;
  // Of "森林里的木屋" one sees the hut, and a girl at a hut is seen before it.
  const isScene = subject.kind === "view" || subject.kind === "room";
  const places = words.filter(
    ({ kind, draws }) =>
      kind === "place" || (kind === "plant" && !draws.thing && subject.kind !== "thing"),
  );
  // "都市白领在地铁里" is seen in the metro.
  const isAt = ({ at, text }: Word) => /^[里上中内]/.test(telling.text.slice(at + text.length));
  const seen = places
    .filter(({ part }) => !isScene || part !== "where")
    .sort((one, other) => Number(isAt(other)) - Number(isAt(one)));
  // Food and goods are served whatever the season, and at New Year people cook indoors.
  const isInside = subject.kind === "thing" && !isLarge(subject.thing);
  const others = words.filter(
    ({ kind }) =>
      !(isInside && /season|weather/.test(kind ?? "")) && !(kind === "occasion" && roomOf(subject)),
  );
  const named =
    drawn(seen, "setting") ?? drawn(places, "setting") ?? drawn(others, "setting", "clothing");
  // Under a roof nothing falls or flies, but for steam and paper.
  const isOutside = !(named && named in indoors) && subject.kind !== "room";
  const told = drawn(words, "weather");
  const weather = isOutside || told === "steam" || told === "confetti" ? told : undefined;
  // Outside lamps only shine at an hour of their own.
  const hours = isOutside ? words.filter(({ draws }) => draws.mood !== "lamp") : words;
  const isLit = hours.length < words.length;
  const mood = drawn(hours, "mood", "hour", "weather") ?? (isLit ? "dusk" : undefined);
  const place = named === "hut" && mood === "snow" ? "snowhut" : named;
  // The sky is told of, or someone rides.
  const isOpen = words.some(
    ({ kind, draws }) =>
      isOutdoors(subject.kind === "person" ? subject.pose : draws.pose) ||
      (subject.kind === "person" && subject.near && isVehicle(subject.near)) ||
      (/hour|season|weather/.test(kind ?? "") && !/lamp|studio/.test(draws.mood ?? "")),
  );
  const workplace = place ? undefined : roomOf(subject);
  const usual = workplace
    ? (["room"] as const)
    : placesFor(subject, drawn(words, "play") === "stride");
  const open = usual.filter((name) => !(name in indoors));
  const setting =
    (ground !== undefined && subject.kind !== "view" && (!place || place in indoors)
      ? "studio"
      : place) ??
    random.pick(
      weather === "rain" && !usual.includes("sea")
        ? inRain
        : isOpen && open.length > 0
          ? open
          : usual,
    );
  const room =
    setting === "room"
      ? (workplace ?? drawn(seen, "room") ?? drawn(words, "room", "act"))
      : undefined;
  const side = random.chance(0.5) ? 1 : -1;
  const costume = subject.kind === "garment" ? subject.costume : undefined;
  const colours =
    subject.kind === "person" ? subject.person.colours : coloursOf(words, random, costume);
  return {
    seed,
    subject,
    setting,
    land: landOf(setting, telling, /person|animal/.test(subject.kind)),
    room,
    mood: mood ?? random.pick(best[setting] ?? ["day"]),
    side,
    colours,
    aside: drawn(words, "isAside") && side * 0.15,
    style: drawn(words, "style"),
    weather,
    isCrystal: drawn(words, "isCrystal"),
    ground,
  };
}
