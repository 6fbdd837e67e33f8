import type { CostumeName } from "../clothes/costumes";
import type { HeadwearName } from "../clothes/headwear";
import { feelingIn } from "../figures/feelings";
import type { HairStyle } from "../figures/hair";
import { type Age, isChild, isMale, isOld, type Person } from "../figures/person";
import { yearsCalled, yearsOf } from "../figures/years";
import { scale } from "../renderer/colour";
import type { Random } from "../renderer/random";
import type { Word } from "../words/readWish";
import { drawn } from "../words/seen";
import type { Named } from "./casting/people";
import { forWeather } from "./climate";
import { coloursOf, dyed, dyedAs, toneOf } from "./schemes";

interface Look {
  hair: readonly HairStyle[];
  /** In old times. */
  old: readonly HairStyle[];
  wears: readonly CostumeName[];
}
const elder = { wears: ["cardigan", "shirt", "knit"] } as const;
const looks: Record<Age, Look> = {
  woman: {
    hair: ["long", "waves", "bangs", "bob", "ponytail", "bun", "curls"],
    old: ["court", "maiden", "bun"],
    wears: ["dress", "shirt", "knit", "tee"],
  },
  man: {
    hair: ["short", "swept", "crew", "slick"],
    old: ["topknot"],
    wears: ["shirt", "hoodie", "knit", "tee"],
  },
  girl: {
    hair: ["twins", "tails", "bowl", "bangs", "ponytail"],
    old: ["twins"],
    wears: ["dress", "tee", "hoodie", "knit"],
  },
  boy: {
    hair: ["short"],
    old: ["twins"],
    wears: ["hoodie", "knit", "tee"],
  },
  grandmother: { hair: ["knot", "perm"], old: ["bun"], ...elder },
  grandfather: { hair: ["thin", "crew"], old: ["topknot"], ...elder },
};

/** What changes with the years: nobody keeps the bunches of a child, or the hoodie of a student. */
const later: readonly (readonly [from: number, age: Age, look: Look])[] = [
  [12, "girl", { ...looks.girl, hair: ["ponytail", "bob", "bangs"], wears: ["tee", "hoodie"] }],
  [40, "man", { ...elder, hair: ["thin", "crew", "swept"], old: ["topknot"] }],
  [45, "woman", { ...elder, hair: ["perm", "knot", "bob"], old: ["bun"] }],
];

const lookOf = ({ age, years }: Model): Look =>
  later.findLast(([from, who]) => who === age && years >= from)?.[2] ?? looks[age];

/** What parents wear where younger ones are dressed alike. */
const forElders: Partial<Record<CostumeName, CostumeName>> = { hoodie: "cardigan", tee: "shirt" };

/** Only who wears armour has a helmet with a plume. */
export const modernHat = (hat: HeadwearName | undefined) => (hat === "helmet" ? "hardhat" : hat);

/** What men wear where the words name something for women. */
// biome-ignore format: a short table
export const forMen: Partial<Record<CostumeName, CostumeName>> = { fairy: "hanfu", dress: "tee", gown: "suit", qipao: "suit", sarong: "suit", sailor: "shirt" };

/** Whether a word tells of someone: what "穿白大褂的牙医" wears is worn by nobody else. */
export function tellsOf(word: Word, names: readonly Word[], all: readonly Word[]): boolean {
  const { kind, of } = word;
  if (kind === "person") return names.includes(word);
  if (kind === "colour") return !of || tellsOf(of, names, all);
  const isPutOn = ({ text, at }: Word) =>
    /[穿戴披扎梳留]/.test(text) && at < word.at && word.at - at < 8;
  // "妈妈60岁" and "60岁的妈妈" tell of her alone.
  const aged =
    (word.draws.years ?? word.draws.shape) &&
    (of?.kind === "person" ? of : all.findLast((one) => one.kind === "person" && one.at < word.at));
  const act = all.findLast((other) => other.what === word || isPutOn(other));
  // "递给戴眼镜的男顾客": he has them, whoever gives him something.
  const end = word.at + word.text.length + 1;
  const hasGap = !all.some(({ at }) => at === end - 1);
  const isTheirs = (who: Word) =>
    // "姐姐长头发，妹妹短头发", "爷爷穿西装，奶奶穿裙子"
    act && who.part === "subject" ? act.by === who : word.part !== "subject";
  const described =
    /clothing|hair/.test(kind ?? "") &&
    all.find(
      (who) =>
        who.kind === "person" &&
        ((who.at === (hasGap ? end : end - 1) && isTheirs(who)) ||
          (kind === "hair" && who.at + who.text.length === word.at)),
    );
  // "姐姐十五岁扎马尾": so does how hair is worn.
  const isOwnHair = kind === "hair" && word.part === "subject" && !word.isOne;
  const last = isOwnHair
    ? all.findLast((one) => one.kind === "person" && one.at < word.at && !one.isAlso)
    : undefined;
  // "妹妹给哥哥戴帽子": he has it on.
  const worn = act?.text.endsWith("着") ? act.by : undefined;
  const wearer = worn || described || aged || (act?.whom ?? act?.by) || last;
  const isNamed = wearer?.kind === "person" && !/^[他她]$/.test(wearer.text);
  // "男孩和女孩穿着大衣" tells of both.
  const { by } = act ?? {};
  const isBoth = ({ isAlso, at }: Word) =>
    by && act && by.at < act.at && (by.at < at ? isAlso && at < act.at : by.isAlso);
  return !isNamed || names.length === 0 || names.includes(wearer) || names.some(isBoth);
}

/** Worn over something else, which is hardly seen then. */
export const isOuter = (costume = "") =>
  /^(?:.*coat|padded|puffer|vest|cardigan|blazer|suit|cloak|apron|overalls)$/.test(costume);

/** What is told of someone, and who they are. */
interface Model extends Named {
  /** All that the wish tells, and what of it tells of them. */
  all: readonly Word[];
  words: readonly Word[];
  years: number;
}

export function dressUp(
  all: readonly Word[],
  random: Random,
  one: Named,
  usual?: CostumeName,
  place = 0,
): Person {
  const { age, names, species } = one;
  const words = all.filter((word) => tellsOf(word, names, all));
  const years = yearsIn(words, one, all);
  const model = { ...one, all, words, years };
  const costume = costumeOf(model, random, usual);
  const isListening = words.some(({ draws }) => draws.thing === "toy 🎧");
  const hat = isListening ? "headphones" : drawn(words, "headwear", "clothing");
  const headwear = costume === "armour" ? hat : modernHat(hat);
  const eyes = words.find(({ kind, of }) => kind === "colour" && isEye(of))?.draws.tint;
  const shapes = words.flatMap(({ draws }) => draws.shape ?? []);
  const cap = words.find(({ kind, of }) => kind === "colour" && isCap(of));
  const shoes = all.find(
    ({ kind, of }) => kind === "colour" && of && isOnFeet(of, all) && tellsOf(of, names, all),
  );
  const felt = words.filter((word) => isFeltBy(word, names, all));
  return {
    age,
    ...(species && { species }),
    costume,
    headwear,
    ...(cap && { hat: dyedAs(cap) }),
    ...(shoes && { shoes: dyedAs(shoes) }),
    strong: drawn(words, "isStrong") ?? false,
    ...(shapes.length > 0 && { shapes }),
    isBarefoot: drawn(words, "isBarefoot"),
    years,
    ...hairFor(model, random, costume, place),
    ...(eyes !== undefined && { iris: scale(dyed(eyes), 0.55) }),
    glasses: drawn(words, "glasses"),
    colours: coloursFor(model, random, costume),
    beard: beardFor(model, random, costume),
    feels: feelingIn(felt.map(({ text }) => text).join("，")),
    seed: Math.floor(random.next() * 1e6),
  };
}

/** "老师抱着哭的女孩": only the girl cries; of "爸爸生气，妈妈在旁边笑" only she laughs. */
function isFeltBy({ by, of, at }: Word, names: readonly Word[], all: readonly Word[]): boolean {
  const told = by ?? of;
  const last = all.findLast((one) => one.kind === "person" && one.at < at);
  const who = !told || told.kind === "person" ? told : last;
  return !who || names.length === 0 || names.includes(who);
}

/** What only their grown children and those of their family call someone: "我妈", "岳父". */
const parent =
  /^(?:[爸妈爹娘]|老[爸妈爹娘]|爸妈|父母|老两口|婆婆|公公|公婆|岳[父母]|岳父母|丈母娘|老丈人)$/;

/** How old someone is: as told, or as what they are called tells. */
function yearsIn(words: readonly Word[], { age, names }: Named, all: readonly Word[]): number {
  // Unless whoever speaks of their parents is a child: "我女儿" tells of a grown one.
  const isChilds = all.some(
    ({ text, draws }) => /^我|[哥弟姐妹]/.test(text) && draws.people?.some(isChild),
  );
  const isParent = !isChilds && !isOld(age) && names.some(({ text }) => parent.test(text));
  const isOthers = all.some(({ kind, draws }) => kind === "person" && draws.years);
  const told = drawn(names, "years") ?? (names[0] && !isOthers ? drawn(words, "years") : undefined);
  const called = isParent ? 55 : yearsCalled(names.map(({ text }) => text));
  const years = yearsOf({ age, years: told ?? called });
  // A grandfather in the uniform of a recruit is no recruit.
  if (isOld(age)) return years < 50 ? yearsOf({ age }) : years;
  return isChild(age) ? Math.min(17, years) : years;
}

/** Shoes that somebody wears: "穿黑皮鞋", "穿着白裙子和棕色靴子", "红裙配高跟鞋". */
export function isOnFeet(word: Word, words: readonly Word[]): boolean {
  if (!/[👟👠👞🥾👢]/u.test(word.draws.thing ?? "")) return false;
  // Whoever ties their laces has them on, too.
  if (word.kind === "act") return word.draws.pose === "tie";
  const before = words.findLast(
    ({ kind, at }) => /^(?:act|clothing)$/.test(kind ?? "") && at < word.at,
  );
  return before !== undefined && (before.kind === "clothing" || /^[穿踩蹬搭配]/.test(before.text));
}

/** A hat has a colour of its own. */
const isCap = (word?: Word) => word?.draws.headwear !== undefined && !word.draws.costume;

function costumeOf(model: Model, random: Random, usual?: CostumeName) {
  const { all, words, names, age, years } = model;
  // Armour has a cape of its own.
  const clothes = words.filter(({ kind }) => kind === "clothing");
  const outer =
    [...clothes, ...names].find(({ draws }) => draws.costume === "armour") ??
    clothes.find(({ draws }) => isOuter(draws.costume));
  // What suits a season or a meadow isn't told of them.
  const told = words.filter(
    ({ kind = "", draws }) =>
      !/season|weather/.test(kind) && !(kind === "place" && draws.costume === "dress"),
  );
  const named =
    outer?.draws.costume ??
    drawn(told, "costume", "clothing", "style", "person", "act", "occasion");
  // Nobody grills in a suit.
  const isAtStall = all.some(
    ({ kind, text, draws }) =>
      (kind === "place" && /[摊铺店]$/.test(text)) || /^(?:cook|craft)$/.test(draws.pose ?? ""),
  );
  const worn = named === "suit" && isAtStall && clothes.length === 0 ? "apron" : named;
  const sells = all.some(({ text, by }) => by && names.includes(by) && /^[叫]?卖/.test(text));
  const wears = forWeather(all, age) ?? lookOf(model).wears;
  const wanted = worn ?? usual ?? (sells ? "apron" : random.pick(wears));
  const own = (isMale(age) && forMen[wanted]) || wanted;
  const isTold = [...names, ...clothes].some(({ draws }) => draws.costume);
  return (!isTold && years >= 36 && forElders[own]) || own;
}

function hairFor(
  model: Model,
  random: Random,
  costume: CostumeName,
  place: number,
): Pick<Person, "hair" | "dye"> {
  const { words, age } = model;
  // "一个红头发，一个蓝头发" tells of one after the other.
  const ownOf = (told: readonly Word[]) => told[Math.min(place, told.length - 1)];
  const dye = toneOf(
    ownOf(words.filter(({ kind, of }) => kind === "colour" && of?.kind === "hair")),
  );
  const cuts = words.filter(({ draws }) => draws.hair);
  // "短发，齐刘海"
  const isFringed = ["bob", "bangs"].every((cut) => cuts.some(({ draws }) => draws.hair === cut));
  const told = isFringed ? "bowl" : ownOf(cuts)?.draws.hair;
  const hair = isMale(age) && told === "bob" ? "short" : told;
  const isOldDress = /hanfu|fairy|armour|cloak/.test(costume);
  const usual = random.pick(lookOf(model)[isOldDress ? "old" : "hair"]);
  const isCut = !isMale(age) || /^(?:bald|thin|crew|swept|slick|short|long)$/.test(hair ?? "");
  return { hair: (isCut && hair) || usual, ...(dye && { dye }) };
}

function coloursFor({ words, names, age }: Model, random: Random, costume: CostumeName) {
  // Scarves, bows, hats and all that nobody wears have colours of their own.
  const others = words.filter(
    ({ kind, of }) =>
      kind !== "colour" ||
      !of ||
      of.kind === "person" ||
      (of.kind === "clothing" && !isCap(of) && Boolean(of.draws.costume || !of.draws.outfit)),
  );
  const isLegs = ({ kind, of }: Word) => kind === "colour" && /裤子?$/.test(of?.text ?? "");
  const legs = others.find(isLegs);
  const upper = others.filter((word) => !isLegs(word));
  const dyes = upper.filter(({ kind }) => kind === "colour");
  // What is worn below an apron or a coat.
  const inner = dyes.find(({ of }) => of?.draws.costume && of.draws.costume !== costume);
  // Gowns of graduates are black, and raincoats yellow, if nobody tells of another colour.
  const own = dyes[0]
    ? undefined
    : drawn([...names, ...words.filter(({ kind = "" }) => /clothing|body/.test(kind))], "tint");
  return {
    ...coloursOf(upper, random, costume, isMale(age)),
    weave: drawn(words, "weave"),
    ...(legs && { second: dyedAs(legs) }),
    ...(inner && { accent: dyedAs(inner) }),
    ...(own !== undefined && { main: dyed(own), accent: dyed(own) }),
  };
}

function beardFor({ words, age }: Model, random: Random, costume: CostumeName) {
  const told = isMale(age) && !isChild(age) ? drawn(words, "beard") : undefined;
  // In old times men had no other dress than women, and old ones long beards.
  if (told !== undefined || costume !== "hanfu") return told;
  if (age === "grandfather") return 2;
  return age === "man" && random.chance(0.5) ? 0.35 : undefined;
}

export const isEye = (word?: Word) => word?.kind === "body" && /[眼瞳眸]/.test(word.text);

/** How strong a beard a description asks for. */
export function beardIn(text: string): number | undefined {
  if (!/(?<!二|京|无|没|没有)胡(?![同椒萝琴杨])/.test(text)) return undefined;
  return /[白长大]胡|胡须/.test(text) ? 2 : 1;
}
