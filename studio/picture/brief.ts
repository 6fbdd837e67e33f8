import { lookOf } from "../figures/origins";
import type { Person } from "../figures/person";
import type { Sitter } from "../photos/sitter";
import type { LandName } from "../places/land";
import type { RoomName } from "../places/rooms";
import { enriched, isWhole, landOf, type SettingName } from "../places/settings";
import type { Colour } from "../renderer/colour";
import { createRandom, type Random, seedOf } from "../renderer/random";
import { isOnWheels, type ThingName } from "../things/things";
import type { Tint } from "../words/meanings";
import { door, shop } from "../words/placeWords";
import { readWish, type Telling, type Word } from "../words/readWish";
import { drawn, seenIn } from "../words/seen";
import { waresOf } from "../words/soldAt";
import type { Weather } from "./air/air";
import { chooseSubject, isSight } from "./casting";
import { tintsIn } from "./casting/still";
import { type Mood, type MoodName, moodOf } from "./mood";
import { crystalIn, inksIn, paintsIn, skyIn, wallIn } from "./paints";
import { type Read, thingsOf } from "./places";
import { sceneOf } from "./scene";
import { coloursOf, groundIn } from "./schemes";
import { thingsAt } from "./spots";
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
  /** Things are on a table, also outdoors. */
  hasTable?: boolean;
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
  /** The colour of the lines around its subject, if it has any. */
  lines?: string | undefined;
  /** It is painted in washes, with a brush. */
  isInked?: boolean | undefined;
  /** Cakes have candles. */
  isBirthday?: boolean;
  /** A room is hung with lanterns. */
  isFestive?: boolean;
  /** What hangs on the wall of a room. */
  hung?: readonly ThingName[];
  /** What time a clock shows, in hours. */
  clock?: number | undefined;
  /** What is cut from crystal, or blown from glass. */
  crystal?: ThingName;
  /** Drops of water stand on things. */
  isWet?: boolean;
  /** Things stand on nothing, for who cuts them out. */
  isBare?: boolean;
  /** What it shows is the mascot of a shop. */
  isMascot?: boolean;
  /** The background of a studio. */
  ground?: Tint | undefined;
  /** What stands over the door of the shop behind them, and what lies in its window. */
  sign?: string;
  sells?: ThingName | undefined;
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

/** Hours at which a place looks its best. */
// biome-ignore format: a short table
const best: Partial<Record<SettingName, readonly MoodName[]>> = {
  mountains: ["day", "dawn", "golden"], garden: ["day", "dawn"], palace: ["day", "golden"],
  street: ["day", "golden", "day"], city: ["day", "golden", "day"], room: ["day", "lamp"], stage: ["neon", "night"],
  studio: ["studio", "day"], sea: ["day", "golden", "day"], meadow: ["day", "golden"], snow: ["day", "snow"],
  forest: ["day", "dawn"], heaven: ["dawn", "dusk"], woods: ["day", "dawn", "golden"], wall: ["day", "golden"],
  autumn: ["golden", "day"], desert: ["golden", "dusk"], lotus: ["dawn", "day"], terraces: ["dawn", "day"],
  blossom: ["day", "golden"], alley: ["day", "dawn"], galaxy: ["neon", "night"],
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

/** What someone came to see stands on one side, and they on the other; a fire is in the middle of its room. */
const besideSight = (words: readonly Word[], { kind }: Subject, { sun }: Mood, room?: RoomName) =>
  kind === "person" && (words.some(isSight) || room === "hearth")
    ? sun[0] < 0.5
      ? -0.18
      : 0.18
    : undefined;

const isOfBirthday = ({ text, kind, draws: { thing } }: Word) =>
  /生日|蜡烛/.test(text) || thing === "candle" || (kind === "occasion" && thing === "toy 🎂");

/** Its tent stands among the other things. */
const isCamp = (subject: Subject) =>
  subject.kind === "thing" && [subject.thing, ...(subject.others ?? [])].includes("toy ⛺");

const isOldQuarter = /[老旧古](?:楼|房|屋|宅|[小城]?区|街|巷|胡同|弄堂)/;

/** What there is in the landscape around a subject. */
function landAround({ telling, words, subject }: Read, setting: SettingName, random: Random) {
  const isPeopled = /person|animal/.test(subject.kind);
  const isOld = words.some(({ kind, draws }) => draws.costume === "hanfu" && kind === "style");
  // There were no towers in old times, and there are none around old houses.
  const instead = isOld ? "green" : isOldQuarter.test(telling.text) ? "oldTown" : "city";
  const told = landOf(setting, telling, isPeopled || isCamp(subject)).map((name) =>
    name === "city" ? instead : name,
  );
  const land = isPeopled ? enriched(setting, told, random) : told;
  const isStreet = words.some(({ kind, draws }) => kind === "place" && draws.setting === "street");
  const isOnRoad = isStreet || (subject.kind === "thing" && isOnWheels(subject.thing));
  return isOnRoad && !isWhole(setting) ? [...new Set([...land, "road" as const])] : land;
}

/** A subject as it is seen at its place. */
function placedAt(
  { setting, room = "living" }: Pick<Brief, "setting" | "room">,
  subject: Subject,
  hung: readonly ThingName[] = [],
): Subject {
  // What hangs on a wall isn't on a table.
  if (subject.kind === "thing" && thingsOf(subject).every((name) => hung.includes(name)))
    return { kind: "room", room };
  // A shop may be named that is seen from the street.
  if (subject.kind === "room" && setting !== "room") return { kind: "view" };
  // Of a wall one sees enough beside people who are seen whole.
  return hung.length > 0 && subject.kind === "person" ? { ...subject, shot: "full" } : subject;
}

/**
 * Chooses a picture by the words of a wish; what they leave open follows from the seed. A wish that names nobody
 * and nothing is about what other words name.
 */
export function readBrief(wish: string | Telling, seed: number, otherwise = ""): Brief {
  const telling = typeof wish === "string" ? readWish(wish) : wish;
  const random = createRandom(seed ^ seedOf(telling.text));
  const words = seenIn(telling);
  const found = chooseSubject(words, random);
  const isEmpty = found.kind === "view" && otherwise !== "";
  const chosen = isEmpty ? chooseSubject(seenIn(readWish(otherwise)), random) : found;
  const subject = ofOrigin(chosen, telling.text);
  const read = { telling, words, subject };
  const ground = groundIn(words);
  const scene = sceneOf(read, ground, random);
  const { setting, mood = random.pick(best[setting] ?? ["day"]) } = scene;
  const side = random.chance(0.5) ? 1 : -1;
  const hung = setting === "room" ? thingsAt("wall", words) : undefined;
  const costume = subject.kind === "garment" ? subject.costume : undefined;
  const sign = telling.words
    .map(({ text }) => text.replace(door, "").replace(/[里内中]$/, ""))
    .find((name) => name.length > 1 && shop.test(name) && !name.startsWith("摆"));
  const isMascot = telling.words.some(({ draws }) => draws.isMascot);
  return {
    ...scene,
    ...(isMascot && setting === "table" && { setting: "studio" as const }),
    seed,
    subject: placedAt(scene, subject, hung),
    land: landAround(read, setting, random),
    mood,
    side,
    colours: subject.kind === "person" ? subject.person.colours : coloursOf(words, random, costume),
    aside:
      besideSight(words, subject, moodOf({ mood, side }), scene.room) ??
      (drawn(words, "isAside") && side * 0.15),
    style: drawn(words, "style"),
    crystal: crystalIn(words, subject),
    isWet: telling.words.some(({ draws }) => draws.isWet),
    isMascot,
    isBirthday: telling.words.some(isOfBirthday),
    hung,
    ground,
    wall: wallIn(words),
    skyHue: skyIn(telling.words),
    paints: new Map<string, Colour>([...tintsIn(words), ...paintsIn(words)]),
    inks: inksIn(telling),
    sign,
    sells: sign ? waresOf(sign) : undefined,
  };
}
