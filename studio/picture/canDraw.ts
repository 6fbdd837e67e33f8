import type { HairStyle } from "../figures/hair";
import { indoors } from "../places/indoors";
import { canHave } from "../places/land";
import { range } from "../renderer/curves";
import { hasOwnColours, heapsOf, isBig, isFurniture } from "../things/things";
import { shop } from "../words/cut";
import type { Draws, Kind } from "../words/meanings";
import type { Telling, Word } from "../words/readWish";
import { known, meaningOf } from "../words/vocabulary";
import { writtenIn } from "../words/written";
import { type Brief, isInk, readBrief } from "./brief";
import { isAwaited, isBreed } from "./creatures";
import { bodyBehind, isDone, isDrawn, isSeen, unseen } from "./done";
import { MOST as ROOM } from "./people";
import { type Plan, planOf, stageOf } from "./plan";
import { isSummary, PLATE } from "./still";
import { isEye } from "./wardrobe";
import { pageIn } from "./writing";

/** What nobody can draw, and what it is: a place, a feat, or who or what a wish is about. */
export interface Missing {
  name: string;
  /** Where it stands in the wish. */
  at: number;
  kind?: Kind;
  /** The wish is about something else, and goes on without it. */
  isSide?: boolean;
}

/** What one would look for in a picture. The rest is told of it, or can't be seen anyway. */
const isVisible = (kind = "thing") =>
  /^(?:person|animal|plant|food|thing|place|clothing|act|feat)$/.test(kind);

/**
 * What the picture of a wish would lack: what someone does, who or what is there, or where that is. In a film that
 * tells a whole `scene`, small things may be missing.
 */
export function undrawable(telling: Telling, scene?: Brief): Missing | undefined {
  const { text, head, words } = telling;
  if (pageIn(text)) return undefined;
  const borne = scene ? undefined : writtenIn(text).find(({ on }) => on);
  if (borne) return { name: `${borne.on}的“${borne.text}”`, at: borne.at, isSide: true };
  const unshown = scene ? undefined : (numberOn(text) ?? partAlone(telling));
  if (unshown) return unshown;
  const missing = missingIn(telling, scene);
  // What can't be done says more than where it would be done.
  const first =
    missing.find(({ kind }) => kind === "feat") ??
    missing.find(({ part }) => part !== "where") ??
    missing[0];
  const isEmpty = head && !isDrawn(head) && !words.some(isSeen);
  const carrying = first ?? (isEmpty ? head : undefined);
  if (carrying && scene) return asMissing(carrying, telling);
  // Nobody wants to hear of them one after the other.
  if (carrying) {
    // What a unicorn does is missing with it.
    const others = missing.filter(
      ({ by, what, part }) =>
        (part !== "where" || carrying.part === "where") &&
        ![by, what].some((one) => one && missing.includes(one)),
    );
    const names = [carrying, ...others].map((word) => nameOf(word, telling));
    const isNew = (name: string, index: number) =>
      names.every(
        (other, at) => !other.includes(name) || at === index || (other === name && at > index),
      );
    return { ...asMissing(carrying, telling), name: names.filter(isNew).slice(0, 3).join("、") };
  }
  const [unread] = /^[^，。；！？“「《"\n]{1,12}/.exec(text) ?? [];
  return words.length === 0 && unread ? { name: unread, at: 0 } : undefined;
}

/** Nothing is printed on what people wear, and so no number of a player: "球衣10号", "穿10号球衣". */
function numberOn(text: string): Missing | undefined {
  const shirt = "(?:[球队战]衣|[球队]服|背心|号码布)";
  const number = "(?<![月\\d])(?:\\d{1,3}|[一二三四五六七八九十]{1,3})号";
  const found =
    new RegExp(`(?<=${shirt}[^，。；！？\\n]{0,4}?)${number}`).exec(text) ??
    new RegExp(`${number}(?=[^，。；！？\\n]{0,3}${shirt})`).exec(text);
  return found ? { name: found[0], at: found.index, isSide: true } : undefined;
}

/** A hand or an eye by itself, with nobody whom it belongs to: "一只手拿着玫瑰". */
function partAlone({ text, words }: Telling): Missing | undefined {
  const isAct = words.some(({ kind = "" }) => /^(?:act|feat)$/.test(kind));
  const isAnyone = words.some(({ kind = "" }) => /^(?:person|animal|hair|clothing)$/.test(kind));
  const body = words.find(({ kind, part, at, text: own }) => {
    const before = text.slice(0, at);
    // "涂着指甲油的手拿着花"
    if (kind === "act") return !isAnyone && own.startsWith("手") && /[的只双]$/.test(before);
    if (kind !== "body" || part !== "subject" || /[里上中]$/.test(own)) return false;
    // "妈妈的手" isn't about all of her.
    const isEnd = /^(?:$|[，。；！？\n])/.test(text.slice(at + own.length));
    return !isAnyone || (!isAct && isEnd && /[手脚腿指]/.test(own) && before.endsWith("的"));
  });
  if (!body) return undefined;
  const name = body.kind === "act" ? "手" : body.text;
  return { name: `只有${name}的画面`, at: body.at, kind: "idea" };
}

export const asMissing = (word: Word, telling: Telling): Missing => ({
  name: nameOf(word, telling),
  at: word.at,
  kind: word.part === "where" && word.kind !== "animal" ? "place" : word.kind,
  isSide: word !== telling.head,
});

/** All words of a wish that its picture wouldn't show. */
export function missingIn(telling: Telling, scene?: Brief): Word[] {
  // Films have no foreground of their own.
  const plan = planOf(scene ? { ...scene, pond: undefined } : readBrief(telling, 0));
  const told = telling.words.filter(({ part, isDenied }) => part !== "like" && !isDenied);
  const lacks = (word: Word) =>
    scene
      ? !isShown(word, plan, telling) && !isDetail(word, telling, told)
      : !isSaying(word) &&
        (!isShown(word, plan, telling) ||
          isOtherwise(word, plan, telling) ||
          isBusyCrowd(word, telling));
  return told.filter((word) =>
    isVisible(word.kind)
      ? lacks(word)
      : !scene && (isHidden(word, plan, telling) || isPutOn(word, telling)),
  );
}

/** Of "人们" nobody is drawn, so nobody would cheer or dance there. */
const isBusyCrowd = (word: Word, { words }: Telling) =>
  word.draws.isView === true &&
  words.some(({ by, draws }) => by === word && (draws.pose || draws.thing));

/** Ears of a cat, or wings, on somebody's head or back. */
const isPutOn = ({ kind, at }: Word, { text }: Telling) =>
  kind === "body" && /[戴长][着上了出]?[^，。；！？\n]{0,4}$/.test(text.slice(0, at));

/** Whether somebody is told to be on or in something: "坐着热气球", "坐在月亮上". */
function isSeat({ text, at }: Word, telling: Telling): boolean {
  const [said, next] = [telling.text.slice(0, at), telling.text.slice(at + text.length)];
  return (
    /[坐乘搭骑][着上]?(?:一?[个只架])?$/.test(said) ||
    (/^[上里]/.test(next) && /[坐躺站睡趴][在着][^，。；！？\n]{0,4}$/.test(said)) ||
    /^[上里][^，。；！？\n]?[坐躺站睡趴]/.test(next)
  );
}

/** Hair that goes by several names. */
const cuts: Partial<Record<HairStyle, RegExp>> = {
  bob: /bob|short|swept|bowl/,
  long: /long|waves|bangs|maiden|court|topknot/,
  bangs: /bangs|bowl|tail|twins/,
  bun: /bun|court|topknot|maiden/,
};

/** Whether somebody has their hair so; "白发" tells of no cut. */
const isCut = ({ text, draws: { hair: cut = "long" } }: Word, hair: Plan["hair"]) =>
  (cut === "long" && !/[长直]/.test(text)) ||
  hair.some((own) => own === cut || cuts[cut]?.test(own));

/** What one would see that is no thing by itself: the moon, the manner of a room, or the colour of something. */
function isHidden(word: Word, plan: Plan, telling: Telling): boolean {
  const { places, subject, things, hair } = plan;
  const { kind, draws, of, part } = word;
  // Nobody draws a hand without anyone.
  if (kind === "body" && part === "subject") return /view|room/.test(subject.kind);
  // There are hands that nobody here has.
  if (kind === "style") return Object.keys(draws).length === 0;
  // Nobody gets up to the moon or into a balloon.
  if (kind === "hour" && (draws.isSky || !draws.mood) && isSeat(word, telling))
    return isAnyoneOn(plan) && !places.has("moon");
  if (kind === "hair" && draws.hair && /person|animal/.test(subject.kind))
    return !isCut(word, hair);
  if (draws.isSky && part === "subject")
    return (
      !places.has("window") && [...places].some((name) => name !== undefined && name in indoors)
    );
  // Only what people have, or what stands alone, is made of glass.
  if (draws.isCrystal && of?.draws.thing)
    return subject.kind === "thing" ? subject.isFilled === true : subject.kind !== "person";
  // All animals are friendly.
  if (kind === "feeling") return (draws.smile ?? 1) < 0.2 && of?.draws.animal !== undefined;
  // Rooms are furnished as they are today, wherever one lives.
  if (kind === "idea") return draws.isWanted === true && subject.kind === "room";
  if (kind !== "colour" || draws.tint === undefined || isInk(word, telling)) return false;
  // Robots and dragons come in one colour.
  const { animal } = of?.draws ?? {};
  if (animal && !isBreed(animal)) return true;
  // The eyes of animals are dark.
  if (isEye(of)) return subject.kind !== "person" && draws.tint !== "black" && draws.tint !== 70;
  const { thing, land } = of?.draws ?? {};
  // Plates below food are white, and the bowl of rice is red.
  if (thing === PLATE) return draws.tint !== (things.has("toy 🍚") ? 25 : "white");
  // "金黄的烤鸭" tells how it looks anyway.
  if (thing && things.has(thing)) return hasOwnColours(thing) && of?.kind !== "food";
  return land?.every((name) => !canHave(name, draws.tint)) ?? false;
}

/** Whether a picture shows what a word tells. */
function isShown(word: Word, plan: Plan, telling: Telling): boolean {
  const { kind, draws, part, count } = word;
  if (kind === "act" || kind === "feat") return isDone(word, plan, telling);
  // A door or a bowl alone would leave an empty room.
  if (draws.isPlain && word === telling.head && kind === "thing")
    return !/view|room/.test(plan.subject.kind) || telling.words.some(isEarlier(word));
  // "兔子灯笼" would be any lantern.
  if (kind === "animal" && part === "of" && word.of?.kind === "thing") return false;
  if (kind === "thing" && isShapedAs(word.text)) return false;
  // Nothing is printed on cups and shirts.
  if (
    isSeen(word) &&
    /上面?[还都]?[印画绣刻]着?[有了]?[^，。；！？\n]{0,4}$/.test(telling.text.slice(0, word.at))
  )
    return false;
  // "她的长发被风吹起" tells of her.
  const isBody = kind === "person" && /^(?:body|hair)$/.test(word.of?.kind ?? "");
  if (isBody && plan.people + plan.animals.length === 0) return false;
  if (draws.isPlain || part === "of" || isSummary(word, telling.words)) return true;
  // "裙子" may have been cut in two; of a place that nobody knows another one is enough.
  if (!kind && unseen.has(word.text)) return true;
  if (!kind && !isDrawn(word)) return part === "where" && hasPlace(plan, telling);
  if (draws.land?.some((name) => plan.places.has(name))) return true;
  // Old streets have their lanterns, and rooms their furniture.
  if (draws.land?.includes("lamps") && plan.places.has("alley")) return true;
  if (/room|thing/.test(plan.subject.kind) && plan.places.has("room") && isFurniture(draws.thing))
    return true;
  if (isInHands(word, plan)) return true;
  // Only birds sit in trees.
  const next = telling.text[word.at + word.text.length];
  if (kind === "plant" && draws.land && next === "上" && isSeat(word, telling) && plan.people > 0)
    return false;
  // What grows is no place of its own that another could stand for.
  if (kind === "plant" && draws.land && !draws.thing && part !== "where") return false;
  // Nobody is drawn in a wheel or a balloon, but only beside it.
  const isInside =
    !/coffee|americano|[🏺🧺📦🎁🍽]/u.test(draws.thing ?? "") &&
    /^[里内中]/.test(telling.text.slice(word.at + word.text.length));
  if (kind === "person") return isSomeoneThere(word, plan, telling);
  // "寻猫：橘猫" is about one cat.
  const isSought = telling.text[word.at - 1] === "寻" && plan.animals.length > 0;
  const isExpected = isSought || isAwaited(word, telling.words);
  if (kind === "animal" && draws.animal)
    return isExpected || (plan.animals.includes(draws.animal) && count <= MOST);
  if (kind === "clothing") return isWorn(word, plan, telling);
  // Of a "魔法学院" we only know that it is a room.
  const isPlace = kind === "place" || kind === "plant";
  if (isPlace && draws.setting === "room" && !draws.room && isUnknown(word)) return false;
  // Of two places one may be missing.
  if (isPlace && (draws.setting || draws.room))
    return !isInside || !/[🎡🎢🎠🏰]/u.test(draws.thing ?? "");
  if (draws.thing && part === "where" && isInside && !plan.poses.has("drive")) return false;
  // So small that nobody misses them at ears, wrists and feet.
  if (/^(?:earrings|bangle)$|[👟👠👞🥾👢]/u.test(draws.thing ?? "") && plan.people > 0) return true;
  // A pot or a plate is told by what is in it.
  const isOfDish = draws.thing === PLATE || /[🍳🥘]/u.test(draws.thing ?? "");
  if (isOfDish && telling.words.some((one) => one !== word && one.kind === "food")) return true;
  // Whoever sits has a seat.
  if (/[🪑🪨]/u.test(draws.thing ?? "") && plan.poses.has("sit")) return true;
  return draws.thing ? plan.things.has(draws.thing) : isDrawn(word);
}

function isSomeoneThere(word: Word, plan: Plan, { words }: Telling): boolean {
  const { text, draws, count } = word;
  if (Object.keys(draws).length === 0) return count <= ROOM;
  // They were named before, or aren't there yet.
  if (/^[他她]$/.test(text) && plan.people > 1) return true;
  if (isAwaited(word, words)) return true;
  // Whoever has their hands full needs no tools of their trade.
  if (draws.thing && plan.things.size === 0) return false;
  return draws.isView === true || alikeOn(plan, draws) >= count;
}

function isWorn(word: Word, plan: Plan, telling: Telling): boolean {
  const { costume, headwear, outfit, glasses } = word.draws;
  // Trousers alone have no form, and nobody is asked for who wears them.
  const isSomeone = telling.words.some(({ kind = "" }) => /person|animal|act/.test(kind));
  if (word.text.endsWith("裤") && !isSomeone) return false;
  const pieces = [costume, headwear, outfit, glasses].filter((piece) => piece !== undefined);
  // Of a diver's dress nobody knows how it looks.
  if (pieces.length === 0) return nameOf(word, telling).length === 1;
  // "水手服校服裙" is one garment, known by the first that is told of it.
  const isTold = telling.words.some(({ kind, of }) => kind === "clothing" && of === word);
  const isSeen = pieces.some((piece) => plan.worn.has(piece));
  // Nothing fits an elephant; its hat would lie beside it.
  const isForBeast =
    isBare(plan) && word.part === "object" && telling.words.some(({ kind }) => kind === "animal");
  return !isForBeast && (isTold || isSeen || isBare(plan) || isBelow(word, plan));
}

/** Whether a thing is named after an animal, and known only by how its name ends. */
const isShapedAs = (text: string) =>
  !known.includes(text) &&
  range(text.length - 2).some((at) => meaningOf(text.slice(0, at + 2))?.kind === "animal");

/** Whoever waters or plants has a plant before them, and who sells flowers a bunch of them. */
const isInHands = ({ kind, text }: Word, { poses, things }: Plan) =>
  kind === "plant" &&
  (poses.has("water") || poses.has("plant") || (text.endsWith("花") && things.has("bouquet")));

/** Trousers and shirts are below what else someone wears. */
const isBelow = ({ text, draws: { costume } }: Word, { worn }: Plan) =>
  text.endsWith("裤") ||
  (/^(?:tee|shirt|knit)$/.test(costume ?? "") &&
    ["coat", "blazer", "suit"].some((one) => worn.has(one)));

const isUnknown = ({ text }: Word) =>
  /[院馆室]$/.test(text) &&
  !known.includes(text) &&
  // At a "饺子馆" one eats.
  meaningOf(text.slice(0, -1))?.kind !== "food";

/** Whether what is there is at another place than a wish tells, or in another number. */
function isOtherwise(word: Word, plan: Plan, telling: Telling): boolean {
  const { kind, part, draws, at } = word;
  const { setting, room, isPlain, isWanted } = draws;
  if (part === "of" || isInHands(word, plan) || isSummary(word, telling.words)) return false;
  const next = telling.text.slice(at + word.text.length);
  // Nobody is drawn up there.
  if (/^(?:屋檐|墙头上?|树上|树枝上?|枝头)$/.test(word.text) && !next.startsWith("下"))
    return isAnyoneOn(plan);
  if (isPlain) return isWanted === true;
  if (part === "where" && isBesideOnly(word, next, plan)) return true;
  return /^(?:place|plant)$/.test(kind ?? "") && (setting || room)
    ? isElsewhere(word, next, plan, telling)
    : isMiscounted(word, plan, telling);
}

const isAnyoneOn = ({ people, animals, all }: Plan) =>
  people + animals.length > 0 || all.some((name) => name.startsWith("beast"));

/** Whether somebody is told to be on or in a thing that would only stand beside them. */
function isBesideOnly({ kind, draws: { thing } }: Word, next: string, plan: Plan): boolean {
  const { subject } = plan;
  if (!thing || !/^背?[上里中内]/.test(next)) return false;
  // Animals lie on what has a stand for them, and before the rest.
  if (next.startsWith("上") && subject.kind === "animal" && !subject.on && subject.under !== thing)
    return true;
  if (kind === "place") return false;
  if (/[📦🧺]/u.test(thing) && subject.kind === "animal")
    return !plan.things.has(thing === "toy 📦" ? "carton" : "basket");
  const isSeat = /sofa|[🪑🛏🦽🪨]/u.test(thing) || !isBig(thing);
  return plan.people > 0 && !isSeat && !/ride|drive|row|rock/.test([...plan.poses].join());
}

/** Whether a picture plays at another place. */
function isElsewhere({ text, at, draws }: Word, next: string, plan: Plan, { words }: Telling) {
  const { setting, room, land = [], thing } = draws;
  const { places, things } = plan;
  // "海边的电车上" is in the tram.
  const isOfPlace = (one: Word) => one.kind === "place" && one.at === at + text.length + 1;
  if (next.startsWith("的") && words.some(isOfPlace)) return false;
  // There is a table outdoors too, streets are in a city, and shops at a street.
  if (/桌/.test(text) && isAnyoneOn(plan)) return false;
  if (places.has("street") && (land.includes("city") || shop.test(text))) return false;
  // A counter is in its shop, and a tub where one washes.
  if (room && words.some((one) => one.draws.room && places.has(one.draws.room))) return false;
  const isThere =
    land.length > 0 ? land.some((name) => places.has(name)) : !room && setting !== "room";
  return !isThere && !places.has(room ?? setting) && !(thing && things.has(thing));
}

/** Whether there are fewer than a wish tells, or two of a kind where they differ. */
function isMiscounted(word: Word, plan: Plan, { text, words }: Telling): boolean {
  const { kind, count, at, draws } = word;
  const { thing, animal, land = [] } = draws;
  // Its candles are on the cake, however many.
  if (thing === "candle" && plan.things.has("toy 🎂")) return false;
  // A herd is as many as have room, and so is what a table is full of.
  const [said = ""] = /[^，。；！？\n]*$/.exec(text.slice(0, at)) ?? [];
  // There is one basket, and nothing in it that they don't have in their hands, too.
  const { subject } = plan;
  if (word.isHeap && subject.kind === "person" && subject.laid?.includes("basket"))
    return subject.holds !== thing || /[两二三四五六七八九十几]大?[筐篮篓]/.test(said);
  if (
    word.isHeap ||
    /[群队排堆满多]/.test(said.slice(-6)) ||
    /们/.test(text.slice(at + 1, at + word.text.length + 1))
  )
    return false;
  // "一杯草莓奶茶和一杯抹茶奶茶" would be two of a kind.
  const isSame = (one: Word) =>
    one.draws.thing === thing && /^[^，。；！？\n]+[和与跟、]/.test(text.slice(one.at, at));
  const isEach = plan.subject.kind === "thing" && plan.subject.each !== undefined;
  // A pot has its cups.
  if (thing && thing !== "tea" && !isEach && words.some(isSame)) return true;
  // Boats on a lake are as many as it has.
  if (count < 2 || land.some((name) => plan.places.has(name))) return false;
  // "三只小动物" are any three.
  if (animal) return plan.animals.filter((one) => draws.friends || one === animal).length < count;
  return (
    /^(?:thing|food|animal)$/.test(kind ?? "") &&
    thing !== undefined &&
    plan.all.filter((one) => one === thing).length < heapsOf(thing, count)
  );
}

/** Where a place is named first, the rest only tells of it. */
const isEarlier =
  ({ at }: Word) =>
  ({ kind, part, at: place }: Word) =>
    kind === "place" && part === "subject" && place < at;

/** How many are there of whom a word could tell: "四个孩子" are no grown-ups. */
function alikeOn({ people, ages, animals }: Plan, draws: Draws): number {
  const [age, other] = draws.people ?? [];
  if (!age || other || !ages) return people + animals.length;
  return ages.filter((stage) => stage === stageOf(age)).length;
}

const hasPlace = ({ places }: Plan, { words }: Telling) =>
  words.some(({ draws: { setting, room, land = [] } }) =>
    [setting, room, ...land].some((name) => name && places.has(name)),
  );

/** So many animals of a kind have room. */
const MOST = 4;

/** There is nobody who could wear anything. */
const isBare = ({ subject }: Plan) => subject.kind !== "person" && subject.kind !== "animal";

/**
 * What is only mentioned beside much else that can be seen, or lies in a dish. Four signs such as "炊烟袅袅" say how
 * it is there.
 */
function isDetail(word: Word, telling: Telling, told: readonly Word[]): boolean {
  const { head, text } = telling;
  const first = head?.kind ? head : told.find(isSeen);
  if (word.kind === "feat" || !isApart(telling, first, word)) return false;
  const isMuch = text.length > LONG || told.filter(isTelling).length >= MUCH;
  return isSaying(word) || isMuch || head?.kind === "food";
}
const isSaying = ({ kind, text }: Word) => !kind && text.length === 4;

/** Whether one stands in another clause than the other. */
function isApart({ text }: Telling, one: Word | undefined, other: Word): boolean {
  const [from, to] = [one?.at ?? 0, other.at].sort((first, second) => first - second);
  return /[，。；！？\n]/.test(text.slice(from, to));
}
/** So much is told where nobody looks for every detail. */
const MUCH = 4,
  LONG = 44;
const isTelling = (word: Word) => isSeen(word) && !word.draws.isPlain;

/** A word as it was written, with all that it is a part of: "洪崖洞", "剥豆子". */
function nameOf(word: Word, telling: Telling): string {
  const { words } = telling;
  const isTheirs = !word.what || word.what.kind === "person";
  const what = (isTheirs && bodyBehind(word, telling)) || word.what;
  if (word.kind === "act" || word.kind === "feat") return word.text + (what?.text ?? "");
  const isJoined = (one?: Word, next?: Word) => one && one.at + one.text.length === next?.at;
  let first = words.indexOf(word),
    last = first;
  const isPart = (one?: Word) =>
    !one?.kind ||
    (/clothing|body/.test(word.kind ?? "") && one.of === word && one.kind !== "colour");
  while (isPart(words[first - 1]) && isJoined(words[first - 1], words[first])) first--;
  while (words[last]?.part === "of" && isJoined(words[last], words[last + 1])) last++;
  return words
    .slice(first, last + 1)
    .map(({ text }) => text)
    .join("");
}
