import { indoors } from "../places/indoors";
import type { RoomName } from "../places/rooms";
import { isAtStreet, isLight, type SettingName } from "../places/settings";
import { lights } from "../places/skies";
import type { Random } from "../renderer/random";
import { isLarge } from "../things/things";
import type { Tint } from "../words/meanings";
import { shop } from "../words/placeWords";
import { numberOf } from "../words/readClause/counts";
import type { Telling, Word } from "../words/readWish";
import { drawn } from "../words/seen";
import { isNewYear } from "./climate";
import type { MoodName } from "./mood";
import { isMeal, isOpen, placeOfThing, type Read, usualPlaces, workplaceOf } from "./places";
import { isAt } from "./spots";

/** What one sees through a window is not where they are. */
const isOutside = ({ at }: Word, { text }: Telling) =>
  /(?:窗[户子]?外|屋外|(?<!门)外面)[^，。；！？]*$/.test(text.slice(0, at));

/** Whether a place is told by the one that stands before it: "海边的电车" is a tram. */
export const isPlaceAt = (place: Word, { at, text }: Word, telling: Telling) =>
  place.kind === "place" && /^的[大小老]?$/.test(telling.text.slice(at + text.length, place.at));

export const isTable = ({ text }: Word) => /桌|台面/.test(text);

/** The places that words name. Whoever is in one of them is seen there: "都市白领在地铁里". */
function placesIn({ telling, words, subject }: Read): Word[] {
  // Of "森林里的木屋" one sees the hut, and a girl at a hut is seen before it.
  const isScene = subject.kind === "view" || subject.kind === "room";
  const isInside = ({ at, text }: Word) =>
    /^[里上中内]/.test(telling.text.slice(at + text.length)) || /[里上中内]$/.test(text);
  // A city is all around its streets and parks, and steps and counters belong to a building.
  const isBroad = ({ text }: Word) =>
    /^(?:城市?|都市|[路街]边|台阶上?|门槛上?)$|桌[子上]*$|[柜吧银]台[上前]?$/.test(text);
  // A street between trees is a road through them.
  const isLined = words.some(({ kind, draws }) => kind === "plant" && draws.land && !draws.thing);
  const isStreet = ({ draws }: Word) => isLined && draws.setting === "street";
  // Who is in "村口的小卖部" is in the shop, but a window belongs to its café.
  const isAround = (word: Word) =>
    word.kind === "place" &&
    !isScene &&
    words.some(
      (one) => isPlaceAt(one, word, telling) && !isTable(one) && one.draws.room !== "window",
    );
  function order(word: Word) {
    // A table by the road is outdoors.
    if (isTable(word)) return 4;
    // "家里的老母鸡" may be anywhere.
    if (/^家里?$/.test(word.text) && telling.text[word.at + word.text.length] === "的") return 3;
    if ((isScene && word.part === "where") || isAround(word)) return 3;
    if (isBroad(word) || isStreet(word)) return 2;
    // Pines stand at the sea of clouds, and not the other way round.
    if (isScene && word.kind === "plant") return 1.5;
    return isInside(word) ? 0 : 1;
  }
  // A magpie is among plum trees, but a basket is at no orchard.
  const isGoods = subject.kind === "thing" && !subject.thing.startsWith("beast");
  const isPlace = ({ kind, text, draws }: Word) =>
    kind === "place" || (kind === "plant" && text !== "花" && !draws.thing && !isGoods);
  // Under an arbour a table is outdoors, too.
  const isAtTable = ({ text }: Word) => /桌子?$/.test(text) && isGoods && isLarge(subject.thing);
  return words
    .filter((word) => isPlace(word) && !isAtTable(word) && !isOutside(word, telling))
    .sort((one, other) => order(one) - order(other));
}

/** Some places look different in snow or in old times. */
function placeAt(
  named: SettingName | undefined,
  mood: MoodName | undefined,
  words: readonly Word[],
) {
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

/** What words tell of where and when it is: behind a window, and around those who are there. */
interface Told extends Read {
  outside: readonly Word[];
  around: readonly Word[];
  places: readonly Word[];
  /** Fireworks and the moon are seen from outdoors. */
  isLit: boolean;
  /** The room in which somebody does what they do. */
  work?: RoomName | undefined;
}

function tellingOf(read: Read): Told {
  const { words, telling, subject } = read;
  const [outside, around] = [true, false].map((isOut) =>
    words.filter((word) => isOutside(word, telling) === isOut),
  ) as [Word[], Word[]];
  const isLit = words.some(({ draws }) => draws.isSky || draws.land?.some(isLight));
  const work = isLit ? undefined : workplaceOf(subject);
  return { ...read, outside, around, places: placesIn(read), isLit, work };
}

/** What a season, a feast or somebody's calling tells of the place. */
function placeByTheWay({ around, words, subject, work }: Told): SettingName | undefined {
  const isServed = subject.kind === "thing" && !isLarge(subject.thing);
  // What one eats on a feast is on a table too.
  if (isServed && isMeal(words)) return undefined;
  // Goods are served whatever the season, and when it snows people cook indoors.
  const idle = work ? /season|weather|occasion/ : isServed ? /season|weather/ : /^$/;
  const isBunch = ({ kind, draws }: Word) => kind === "plant" && draws.thing !== undefined;
  const others = around.filter(
    (word) => !idle.test(word.kind ?? "") && !(isServed && isBunch(word)),
  );
  return drawn(others, "setting", "clothing");
}

/** Things on a table that stands in no room of a name. */
const isOnTable = ({ subject, places }: Told) =>
  subject.kind === "thing" && !isLarge(subject.thing) && places.length > 0 && places.every(isTable);

/** A shop that is named with its street is seen from there, as small ones are anyway, unless somebody is in it. */
const isFromStreet = ({ subject, places, telling }: Told) =>
  subject.kind !== "person" &&
  places.some(
    ({ text, at, draws }) =>
      draws.room &&
      shop.test(text) &&
      !/^[里内中]/.test(telling.text.slice(at + text.length)) &&
      (text.endsWith("铺") || places.some((one) => isAtStreet(one.draws.setting))),
  );

function placeNamed(told: Told): SettingName | undefined {
  if (isOnTable(told)) return "table";
  if (isFromStreet(told)) return "shopfront";
  const place = drawn(told.places, "setting");
  if (place) return place;
  const feast = placeByTheWay(told);
  if (isAtHome(told) && feast !== "room") return undefined;
  // Fireworks at the New Year are over a city, and not among its lanterns.
  return told.isLit && feast === "lanterns" ? "city" : feast;
}

/** What hangs on a wall is in a room, and so is a family that stands together in the New Year. */
const isAtHome = ({ words, subject }: Read) =>
  words.some(isAt("wall")) ||
  (subject.kind === "person" && subject.pose === "rest" && subject.beside && words.some(isNewYear));

/** The room where it is when words name no place. */
function roomByDeeds(told: Told): RoomName | undefined {
  const { subject, words, work, outside } = told;
  if (work) return work;
  const isEating =
    subject.kind === "person" && /^(?:bite|dine|carry|spoon|meet)$/.test(subject.pose);
  if (isEating && !isOpen(told) && isMeal(words)) return "restaurant";
  return outside.length > 0 ? "window" : isAtHome(told) ? "living" : undefined;
}

/** Under a roof nothing falls or flies, but for steam and paper. */
const weatherInside = (words: readonly Word[]) =>
  words.map(({ draws }) => draws.weather).find((one) => one === "steam" || one === "confetti");

const fallsOutside = (words: readonly Word[]) =>
  words.map(({ draws }) => draws.weather).find((one) => one === "rain" || one === "snow");

function hourOf({ words, outside }: Told, isInside: boolean): MoodName | undefined {
  // Behind a window it is as they tell, however warm it is before it; but snow falls at night, too.
  const isNight = words.some(({ kind, draws }) => kind === "hour" && draws.mood === "night");
  if (isInside && isNight) return "night";
  const told = isInside ? drawn(outside, "mood") : undefined;
  // Outside lamps only shine at an hour of their own.
  const hours = isInside ? words : words.filter(({ draws }) => draws.mood !== "lamp");
  const isLamplit = hours.length < words.length;
  return (
    told ?? drawn(hours, "mood", "hour", "weather", "place") ?? (isLamplit ? "dusk" : undefined)
  );
}

/** What time a clock shows where words tell: "三点了", "八点半". */
function clockIn({ text }: Telling): number | undefined {
  const [, hour = "", half] = /([两\d一二三四五六七八九十]+)点(?:钟|整|多)?(半)?/.exec(text) ?? [];
  return hour ? numberOf(hour) + (half ? 0.5 : 0) : undefined;
}

/** The sheet before which it stands, where words give its ground a colour. */
function sheetFor(ground: Tint | undefined, named: SettingName | undefined, read: Read) {
  const isPlace = named !== undefined && (named === "stage" || !(named in indoors));
  if (ground === undefined || read.subject.kind === "view" || isPlace) return undefined;
  return named === "table" || placeOfThing(read) === "table" ? "table" : "studio";
}

/** Where and when it plays, and before which ground where words give it a colour. */
export function sceneOf(read: Read, ground: Tint | undefined, random: Random) {
  const told = tellingOf(read);
  const { words, subject, outside, places, work } = told;
  const named = placeNamed(told);
  const workplace = named ? undefined : roomByDeeds(told);
  const isInside = Boolean(workplace || (named && named in indoors) || subject.kind === "room");
  const mood = hourOf(told, isInside);
  const setting: SettingName =
    sheetFor(ground, named, read) ??
    placeAt(named, mood, words) ??
    random.pick(workplace ? ["room"] : usualPlaces(read));
  const room =
    workplace ??
    drawn(places, "room") ??
    drawn(words, "room", "act") ??
    // At home people eat where they cook.
    (isMeal(words) ? "kitchen" : work);
  const hasWindow = outside.length > 0 || places.some(({ draws }) => draws.room === "window");
  return {
    setting,
    room: setting === "room" ? room : undefined,
    hasTable: places.some(isTable),
    isGlazed: room !== "window" && hasWindow,
    mood,
    weather: isInside ? weatherInside(told.around) : drawn(words, "weather"),
    falls: isInside ? fallsOutside(words) : undefined,
    outside: outside.flatMap(({ draws }) => draws.land ?? [])[0],
    hasFireworks: words.some(({ draws }) => draws.land?.includes("fireworks")),
    clock: clockIn(told.telling),
    isFestive: setting === "room" && drawn(words, "setting", "occasion") === "lanterns",
  };
}
