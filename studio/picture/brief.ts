import type { CostumeName } from "../clothes/costumes";
import type { Sitter } from "../photos/sitter";
import { indoors } from "../places/indoors";
import type { RoomName } from "../places/rooms";
import type { SettingName } from "../places/settings";
import type { Colour } from "../renderer/colour";
import { createRandom, seedOf } from "../renderer/random";
import { readWish, type Telling } from "../words/readWish";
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
const homes: Partial<Record<CostumeName, readonly SettingName[]>> = {
  hanfu: ["garden", "palace", "mountains", "woods"],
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

/** Hours at which a place looks its best. */
const best: Record<SettingName, readonly MoodName[]> = {
  mountains: ["dawn", "mist", "golden"],
  garden: ["day", "dawn", "dusk"],
  palace: ["golden", "night", "dusk"],
  street: ["day", "golden", "dusk"],
  city: ["golden", "day", "dusk"],
  room: ["day", "lamp"],
  stage: ["neon", "night"],
  studio: ["studio", "day"],
  sea: ["golden", "day", "dusk"],
  meadow: ["day", "golden"],
  snow: ["snow", "dusk"],
  forest: ["day", "dawn"],
  heaven: ["dawn", "dusk"],
  woods: ["day", "dawn", "golden"],
  wall: ["day", "golden"],
  autumn: ["golden", "day"],
  desert: ["golden", "dusk"],
  lotus: ["dawn", "day"],
  terraces: ["dawn", "day"],
  blossom: ["day", "golden"],
  office: ["day", "golden", "dusk"],
  galaxy: ["neon", "night"],
  reef: ["day"],
  canvas: ["lamp", "studio"],
  lanterns: ["night"],
  plum: ["snow", "day"],
  hut: ["golden", "dawn", "dusk"],
  snowhut: ["dusk", "snow"],
  watertown: ["dawn", "dusk", "night"],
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
      return homes[subject.person.costume] ?? homeless;
    case "animal":
      return ["meadow", "room", "garden", "studio"];
    case "thing":
      if (/[⛵🚢🚤🛶]/u.test(subject.thing)) return ["sea"];
      if (/beast [🐟🐠🐡🦈🐋🐬🐙🪼🦑]/u.test(subject.thing)) return ["reef"];
      return isMoving ? ["city", "meadow"] : ["studio"];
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
    ({ kind, draws }) => kind === "place" || (kind === "plant" && !draws.thing),
  );
  const seen = places.filter(({ part }) => !isScene || part !== "where");
  const named =
    drawn(seen, "setting") ?? drawn(places, "setting") ?? drawn(words, "setting", "clothing");
  // Under a roof nothing falls or flies, but for steam and paper.
  const isOutside = !(named && named in indoors) && subject.kind !== "room";
  const told = drawn(words, "weather");
  const weather = isOutside || told === "steam" || told === "confetti" ? told : undefined;
  const mood = drawn(words, "mood", "hour", "weather");
  const place = named === "hut" && mood === "snow" ? "snowhut" : named;
  // The sky is told of, or someone rides.
  const isOpen = words.some(
    ({ kind, draws }) =>
      draws.pose === "ride" ||
      (/hour|season|weather/.test(kind ?? "") && !/lamp|studio/.test(draws.mood ?? "")),
  );
  const usual = placesFor(subject, drawn(words, "play") === "stride");
  const open = usual.filter((name) => !(name in indoors));
  const setting =
    (ground !== undefined && subject.kind !== "view" ? "studio" : place) ??
    random.pick(
      weather === "rain" && !usual.includes("sea")
        ? inRain
        : isOpen && open.length > 0
          ? open
          : usual,
    );
  const room = setting === "room" ? (drawn(seen, "room") ?? drawn(words, "room")) : undefined;
  const side = random.chance(0.5) ? 1 : -1;
  const costume = subject.kind === "garment" ? subject.costume : undefined;
  const colours =
    subject.kind === "person" ? subject.person.colours : coloursOf(words, random, costume);
  return {
    seed,
    subject,
    setting,
    room,
    mood: mood ?? random.pick(best[setting]),
    side,
    colours,
    aside: drawn(words, "isAside") && side * 0.15,
    style: drawn(words, "style"),
    weather,
    isCrystal: drawn(words, "isCrystal"),
    ground,
  };
}
