import { breeds, type Kind } from "../animals/breeds";
import type { Creature } from "../animals/pets";
import type { CostumeName } from "../clothes/costumes";
import type { HeadwearName } from "../clothes/headwear";
import type { HairStyle } from "../figures/hair";
import { type Age, isChild, isMale, isOld, type Person } from "../figures/person";
import type { PoseName } from "../figures/poses";
import type { StandName } from "../places/furniture";
import { isWhole } from "../places/settings";
import type { Random } from "../renderer/random";
import { holdOf } from "../things/holding";
import { heapsOf, isBig, isFurniture, isInSky, type ThingName } from "../things/things";
import type { Word } from "../words/readWish";
import { drawn } from "../words/seen";
import { carryingIn, type Doing, doingOf, idle, isDriven, isSeenWhole } from "./doing";
import { coloursOf, dyed, toneOf } from "./schemes";
import { isClose, type Shot, type Shown, type Subject } from "./subject";

interface Look {
  hair: readonly HairStyle[];
  /** What a hat can be worn on. */
  flat: readonly HairStyle[];
  /** In old times. */
  old: readonly HairStyle[];
  wears: readonly CostumeName[];
}
const forWomen = ["dress", "shirt", "knit", "coat", "tee"] as const;
const looks: Record<Age, Look> = {
  woman: {
    hair: ["long", "waves", "bangs", "bob", "ponytail", "bun", "curls"],
    flat: ["braids", "long", "braids", "bangs"],
    old: ["court", "maiden", "bun"],
    wears: forWomen,
  },
  man: {
    hair: ["short", "swept", "bowl"],
    flat: ["short"],
    old: ["topknot"],
    wears: ["shirt", "coat", "hoodie", "knit", "tee"],
  },
  girl: {
    hair: ["twins", "bob", "bangs", "ponytail"],
    flat: ["braids", "bangs"],
    old: ["twins"],
    wears: forWomen,
  },
  boy: {
    hair: ["bowl", "short"],
    flat: ["bowl"],
    old: ["twins"],
    wears: ["hoodie", "knit", "tee"],
  },
  grandmother: {
    hair: ["bun", "bob"],
    flat: ["bob"],
    old: ["bun"],
    wears: ["shirt", "knit", "coat"],
  },
  grandfather: {
    hair: ["swept", "short"],
    flat: ["short"],
    old: ["topknot"],
    wears: ["shirt", "coat", "knit"],
  },
};

/** People come first; without one the words may name an animal, clothes, a product, a room or a view. */
export function chooseSubject(all: readonly Word[], random: Random): Subject {
  const people = peopleIn(all, random);
  const words = withoutLand(all, people.length > 0);
  if (people.length > 0) return choosePerson(words, random, people);
  const [animal, ...friends] = animalsIn(words);
  const players = [animal, ...friends].filter((one) => one !== undefined).filter(isBreed);
  // "兔子老师" is a rabbit who is dressed so.
  const names = words.filter(
    ({ kind, draws }) =>
      draws.costume && (kind === "person" || (kind === "clothing" && !draws.outfit)),
  );
  const isLady = names.some(({ draws: { people, costume = "tee" } }) =>
    people?.[0] ? !isMale(people[0]) : costume in forMen,
  );
  if (players.length > 0 && (names.length > 0 || words.some(isHuman)))
    return choosePerson(
      words,
      random,
      players.map((species) => ({ age: isLady ? "girl" : "boy", names, species })),
    );
  return animal ? choosePet(words, animal, friends) : chooseStill(words, all, random);
}

/** Boats on a lake and palms on a beach belong to the landscape, unless someone has them or sells them. */
function withoutLand(all: readonly Word[], isPeopled: boolean): readonly Word[] {
  const isElsewhere = ({ draws: { setting } }: Word) =>
    setting !== undefined && isWhole(setting) && !/alley|street/.test(setting);
  const isLand =
    !isPeopled &&
    all.some(({ draws }) => draws.setting || draws.mood) &&
    !all.some((word) => isSold(word) || isElsewhere(word));
  const isHeld = (word: Word) => all.some(({ what, draws }) => what === word && draws.pose);
  // Chairs and a fire would hide a tent that is further off.
  const isAmong = ({ draws }: Word) =>
    draws.thing === "toy ⛺" && all.some((word) => word.draws.thing && !word.draws.land);
  return all.filter(
    (word) =>
      !(isLand || word.kind === "place" || (word.draws.thing && isInSky(word.draws.thing))) ||
      !word.draws.land ||
      !word.draws.thing ||
      isHeld(word) ||
      isAmong(word),
  );
}

/** What a wish is about that names nobody. */
function thingIn(words: readonly Word[]): ThingName | undefined {
  // Of who sits on a chair or stands before a mirror one sees what they do.
  const within = words.filter(
    ({ part, draws: { thing } }) => part !== "where" || (thing && !/[🪑🪞]/u.test(thing)),
  );
  const isMain = ({ kind, draws }: Word) => draws.thing && /animal|thing|food/.test(kind ?? "");
  const still = within.filter(({ kind }) => kind !== "act");
  return within.find(isMain)?.draws.thing ?? drawn(still, "thing", "plant");
}

/** Without people and animals: what is done by somebody, a thing, clothes, a room or a view. */
function chooseStill(words: readonly Word[], all: readonly Word[], random: Random): Subject {
  const thing = thingIn(words),
    // On a "海盗船" nobody has to be a pirate.
    costume = drawn(
      words.filter(({ part }) => part !== "of"),
      ...(["costume", "clothing", "person"] as const),
    );
  // Nobody is named who does it.
  const isAct = ({ kind, at, draws, by, what }: Word) =>
    kind === "act" &&
    !isAfterThing(words, at) &&
    !by?.kind &&
    (thing ? draws.thing && !what : draws.thing || draws.pose);
  if (words.some(isAct)) return choosePerson(words, random, anyone(random, costume));
  // A room is furnished by itself.
  const [about] = words.filter(({ part }) => part === "subject");
  if (about?.kind === "place" && about.draws.room && isFurniture(thing))
    return { kind: "room", room: about.draws.room };
  const isThing = words.some(({ kind, draws }) => draws.thing && kind !== "occasion");
  if (drawn(words, "isView") && !isThing) return { kind: "view" };
  const clothes = words.filter(({ kind }) => kind === "clothing");
  const sold = thing ? undefined : garmentIn(clothes, all, costume);
  if (sold) return sold;
  const isPlace = all.some(({ kind }) => kind === "place" || kind === "plant");
  // Of a feast a place is more to see than its cake.
  if (thing && (isThing || !isPlace)) return { kind: "thing", ...shownIn(words, thing) };
  // "招聘" and "古风" tell how people are dressed; where a place is named too, that is enough to see.
  if (clothes.length > 0 || (costume && !isPlace))
    return choosePerson(words, random, anyone(random, costume));
  const named = words.filter(({ part }) => part !== "where");
  const room = drawn(named, "room") ?? drawn(words, "room");
  return room ? { kind: "room", room } : { kind: "view" };
}

/** Clothes that nobody wears, as shops show them. */
function garmentIn(
  clothes: readonly Word[],
  all: readonly Word[],
  costume?: CostumeName,
): Subject | undefined {
  const isSeen = clothes.some(({ draws }) => Object.keys(draws).length === 0) || all.some(isSold);
  if (!isSeen) return undefined;
  const thing = clothes.flatMap(({ draws }) => accessoryOf(draws) ?? [])[0];
  const tint = toneOf(all.find(({ kind }) => kind === "colour"));
  if (thing) return { kind: "thing", thing, tint };
  return costume && { kind: "garment", costume };
}

/** What lies or hangs somewhere is worn by nobody. */
const isSold = ({ text }: Word) =>
  /^(?:叠|挂|摆|放|铺|平铺|主图|产品|商品|新款|单品|电商)/.test(text);

const accessoryOf = ({ outfit, headwear, glasses }: Word["draws"]): ThingName | undefined =>
  outfit === "scarf"
    ? "toy 🧣"
    : headwear
      ? `toy ${headwear === "straw" ? "👒" : "🧢"}`
      : glasses && `toy ${glasses === "dark" ? "🕶" : "👓"}`;

/** "一箱橙子，切开两半" tells of the oranges. */
const isAfterThing = (words: readonly Word[], place: number) =>
  words.some(
    ({ kind, part, at }) => /^(?:thing|food)$/.test(kind ?? "") && part === "subject" && at < place,
  );

const isBreed = (animal: Creature): animal is Kind => animal in breeds;

/** Where animals have what they eat or carry. */
function gripOf({ text, draws: { pose = "rest" } }: Pick<Word, "text" | "draws">) {
  if (text.startsWith("叼") || pose === "bite") return "mouth";
  return /^(?:hug|show|carry)$/.test(pose) ? "paws" : undefined;
}

/** "扑蝴蝶" and "追萤火虫" are for all fours. */
const isChase = (text: string) => /^(?:扑(?!克)|捉|抓萤|追(?!剧))/.test(text);

/** What animals do only in tales, where they stand on two legs. */
const isHuman = ({ kind, text, by, what, draws: { pose, thing, lies } }: Word) =>
  /^(?:act|feat)$/.test(kind ?? "") &&
  by !== undefined &&
  !lies &&
  !isChase(text) &&
  pose !== "bathe" &&
  !gripOf({ text, draws: { pose } }) &&
  (thing !== undefined ||
    isDriven(text, what) ||
    (pose !== undefined &&
      !/^(?:sit|squat|walk|run|leap|glance|aside|away|upward|lowered|wave|raise|think)$/.test(
        pose,
      )));

/** What there is beside a thing, and whether it flies or swims. */
function shownIn(words: readonly Word[], thing: ThingName): Shown {
  const counts = new Map<ThingName, number>();
  for (const { kind, count, draws, text } of words) {
    // A field is behind it.
    const isBunch = kind === "plant" && draws.setting === "blossom" && !/[田海丛地]$/.test(text);
    const name = draws.thing ?? (isBunch && "bouquet");
    if (name && /^(?:animal|thing|food|plant)$/.test(kind ?? ""))
      counts.set(name, Math.max(counts.get(name) ?? 0, heapsOf(name, count)));
  }
  counts.set(thing, (counts.get(thing) ?? 1) - 1);
  // First one of each, then more of them.
  const others = [0, 1, 2, 3].flatMap((more) =>
    [...counts].flatMap(([name, count]) => (count > more ? [name] : [])),
  );
  // Nobody has to say of a plane that it flies.
  const isAfloat = drawn(words, "isAfloat") ?? /plane|[🚀🛸🚁]/u.test(thing);
  const tints = tintsIn(words);
  return { thing, tint: tints.get(thing), tints, others: others.slice(0, 4), isAfloat };
}

/** Someone in the picture, and the words that name them. */
interface Named {
  age: Age;
  names: Word[];
  species?: Kind;
}

/** Whoever suits the clothes. */
const anyone = (random: Random, costume?: CostumeName): Named[] => [
  { age: random.chance(0.65) || (costume && costume in forMen) ? "woman" : "man", names: [] },
];

/** "性别：男" tells of someone who may be called anything else. */
const sexIn = (words: readonly Word[]) =>
  words.find((_, index) => words[index - 1]?.text === "性别")?.draws.people;

/** Someone of so many years; where nothing is said of them, as old as they are called. */
function aged(age: Age, years = 30): Age {
  if (years < 14) return isMale(age) ? "boy" : "girl";
  if (years > 59) return isMale(age) ? "grandfather" : "grandmother";
  return age;
}

/** Who is there, grown-ups first. "女生" and "主播" are the same one, a mother and her daughter are two. */
function peopleIn(words: readonly Word[], random: Random): Named[] {
  const named = words.filter(
    ({ kind, part, draws }) => (kind === "person" || draws.people) && part !== "of",
  );
  const [told] = sexIn(words) ?? [];
  const years = drawn(words, "years");
  if (told) return [{ age: aged(told, years), names: named }];
  const found: Named[] = [];
  const isTold = named.some(({ kind, draws }) => kind === "person" && draws.people);
  for (const word of named) {
    // The bride has her groom already.
    if (isTold && word.kind === "occasion") continue;
    // "她" is whoever was named.
    if (found.length > 0 && /^[他她]$/.test(word.text) && !word.isAlso) continue;
    // "两个人都戴头盔" tells of those who were named.
    const isSame = Object.keys(word.draws).length === 0 && word.count <= found.length;
    if (found.length > 0 && isSame) continue;
    // "一群人" are women and men.
    const isCrowd = word.count > 1 && Object.keys(word.draws).length === 0;
    const { people = isCrowd ? (["woman", "man"] as const) : [] } = word.draws;
    const count = people.length && Math.min(MOST, Math.max(word.count, people.length));
    const group = Array.from(
      { length: count },
      (_, index) => people[index % people.length] ?? "man",
    );
    // Whom something is done for is somebody else.
    const isAside = words.some(
      ({ text, at }) => /^(?:旁边|身[旁边后]|对面)$/.test(text) && at < word.at && word.at - at < 6,
    );
    const isOther = word.part === "for" || word.part === "object" || isAside;
    // Nobody plays two instruments.
    const isPlaying = (one: Word) => one.draws.thing !== undefined;
    // "老板在烤串，两个客人喝啤酒" are three.
    const isBusy = (one: Word) => one.count === 1 && one.part === "subject";
    const known = found.find(
      ({ age, names }) =>
        !isOther &&
        // "情侣，男生和女生" are two.
        (!word.isAlso || names.some(({ draws }) => draws.people?.[1])) &&
        people.length === 1 &&
        (age === people[0] || (/^(?:孩子|小孩|宝宝)$/.test(word.text) && isChild(age))) &&
        !(isPlaying(word) && names.some(isPlaying)) &&
        !(word.count > 1 && names.some(isBusy)),
    );
    if (known) {
      known.names.push(word);
      // "网红店里的两个女生" are two.
      const more = word.count - Math.max(1, found.filter(({ age }) => age === people[0]).length);
      found.push(...group.slice(0, Math.max(0, more)).map((age) => ({ age, names: [word] })));
    }
    // "爸爸给全家做饭" tells of one father.
    const isNew = (age: Age) =>
      people.length < 2 ||
      word.count > 1 ||
      (isOther && !word.text.includes("家")) ||
      !found.some((other) => other.age === age);
    if (!known) found.push(...group.filter(isNew).map((age) => ({ age, names: [word] })));
  }
  // A portrait shows someone, unless it is that of a cat.
  const isSomeone = named.some(({ draws }) => !draws.isView) && animalsIn(words).length === 0;
  if (found.length === 0) return isSomeone ? anyone(random) : [];
  const [first, ...others] = found;
  // Nobody embraces or proposes alone.
  const isForTwo = words.some(
    ({ what, draws: { pose = "", thing } }) =>
      (/embrace|kiss|join/.test(pose) && !what?.draws.thing) || (pose === "kneel" && thing),
  );
  if (first && others.length === 0 && isForTwo && animalsIn(words).length === 0)
    return [first, { age: isMale(first.age) ? "woman" : "man", names: [] }];
  if (first && others.length === 0) return [{ ...first, age: aged(first.age, years) }];
  // Whoever gets something stands beside who gives it.
  const order = ({ age, names: [word] }: Named) =>
    word?.part === "for" ? 2 : Number(isChild(age));
  return found.sort((one, other) => order(one) - order(other)).slice(0, MOST);
}

/** So many people have room beside each other. */
const MOST = 4;

/** Each kind once, or as many of one kind as are counted; there is room for three. */
function animalsIn(words: readonly Word[]): Creature[] {
  // "寻猫：橘猫" is about one cat.
  const isTold = (word: Word) =>
    word.text.length === 1 &&
    !coatsIn(words).some(({ of }) => of === word) &&
    words.some(({ text }) => text !== word.text && text.endsWith(word.text));
  const named = words.flatMap((word) => {
    const { animal } = word.draws;
    return animal && !isTold(word)
      ? Array.from({ length: Math.min(3, word.count) }, () => animal)
      : [];
  });
  const isCounted =
    coatsIn(words).length > 1 || words.some(({ draws, count }) => draws.animal && count > 1);
  return (isCounted ? oneOfEach(named) : [...new Set(named)]).slice(0, 3);
}

/** One of each comes before more of them. */
const oneOfEach = <Name>(all: readonly Name[]) => [
  ...new Set(all),
  ...all.filter((name, index) => all.indexOf(name) < index),
];

type Animal = Extract<Subject, { kind: "animal" }>;

function choosePet(
  words: readonly Word[],
  animal: Animal["animal"],
  friends: readonly Creature[],
): Animal {
  // Animals drink without a cup.
  const own = words.filter(({ kind, text }) => kind !== "act" || !text.startsWith("喝"));
  const { near, holds, also, laid = [] } = doingOf(own, true);
  const on = standIn(words);
  const within = friends.length === 0 ? words.find(isVessel)?.draws.thing : undefined;
  const placed = (name: ThingName) =>
    name !== within ? name : name === "toy 📦" ? "carton" : "basket";
  return {
    kind: "animal",
    animal,
    friends: friends.length > 0 ? friends : undefined,
    hat: modernHat(drawn(words, "headwear")),
    outfit: drawn(words, "outfit"),
    beside: oneOfEach(
      [near, holds, also, ...laid].flatMap((name) => (name && name !== on ? placed(name) : [])),
    ).slice(0, 3),
    shot: drawn(words, "shot", "view"),
    coats: coatsOf([animal, ...friends], words),
    runs: words.some(
      ({ text, draws: { pose } }) =>
        isChase(text) || pose === "walk" || pose === "run" || (pose === "leap" && !on),
    ),
    lies: drawn(words, "lies"),
    sleeps: drawn(words, "sleeps"),
    holds: words.flatMap((word) => (word.by?.draws.animal && gripOf(word)) || []).at(0),
    on,
  };
}

/** The colours of animals: "一只白猫和一只黑猫" are two. */
const coatsIn = (words: readonly Word[]) =>
  words.filter(({ kind, of }) => kind === "colour" && of?.draws.animal);

function coatsOf(animals: readonly Creature[], words: readonly Word[]) {
  const named = words.flatMap((word) =>
    Array.from({ length: word.draws.animal ? Math.min(3, word.count) : 0 }, () => word),
  );
  return animals.map((animal) => {
    const [own] = named.splice(
      named.findIndex(({ draws }) => draws.animal === animal),
      1,
    );
    return toneOf(coatsIn(words).find(({ of }) => of === own));
  });
}

/** What an animal sits in: "从纸箱里探出头". */
const isVessel = ({ part, isBeside, draws: { thing } }: Word) =>
  part === "where" && !isBeside && /[📦🧺]/u.test(thing ?? "");

/** What an animal is on: "沙发上", "窗台". */
function standIn(words: readonly Word[]): StandName | "rock" | undefined {
  const { text = "" } = words.find(({ text }) => seats.test(text)) ?? {};
  return text ? stands.find(([sign]) => text.includes(sign))?.[1] : undefined;
}
const seats = /沙发|窗台|石头|[桌床椅凳]子?上?$/;
// biome-ignore format: a short table
const stands = [["沙", "sofa"], ["石", "rock"], ["窗", "sill"], ["桌", "table"], ["床", "bed"], ["", "bench"]] as const;

/** Only who wears armour has a helmet with a plume. */
const modernHat = (hat: HeadwearName | undefined) => (hat === "helmet" ? "hardhat" : hat);

function choosePerson(
  words: readonly Word[],
  random: Random,
  [first = { age: "woman", names: [] }, ...all]: Named[],
): Subject {
  const baby = isChild(first.age) ? undefined : all.find((one) => isCarried(one, words));
  const others = all.filter((one) => one !== baby);
  const isGroup = others.length > 0;
  const [pet, ...friends] = first.species ? [] : animalsIn(words);
  const own = actsOf([first, ...others], words);
  // "脚边趴着一只猫" tells of the cat.
  const isPets = ({ draws, by, what, of }: Word) =>
    Boolean(pet && draws.lies && (by ?? what ?? of)?.draws.animal);
  const theirs = (own[0] ?? words).filter(
    (word) => !isPets(word) && (first.species || word.kind !== "act" || word.by?.kind !== "animal"),
  );
  const dozes = words.some(isPets);
  const sleeps = !dozes && (own[0] ?? words).some(({ draws }) => draws.sleeps);
  const doing: Partial<Doing> = {
    ...doingOf(theirs, !isGroup),
    ...(sleeps && { pose: baby ? "hug" : bedIn(words) }),
  };
  // Nobody pushes a pram with a child in their arms.
  if (baby && doing.pose === "push") Object.assign(doing, { pose: "hug", holds: undefined });
  // A group dresses alike, unless someone is named who wears something of their own.
  const alike = isGroup ? random.pick<CostumeName>(["knit", "coat", "tee"]) : undefined;
  const dress = (one: Named) => dressUp(words, random, one, alike);
  const person = dress(first);
  const isAlone = !isGroup && !pet && !baby && !doing.near && !doing.holds && !doing.laid;
  const isWide =
    isSeenWide(doing) ||
    own.slice(1).some((acts) => isSeenWide(doingOf(acts, true))) ||
    dozes ||
    others.length === MOST - 1;
  const taken = isGroup && isTaken(doing, words);
  // Who has flowers in their arms has no dog there.
  const isHug = ({ draws, what }: Word) => draws.pose === "hug" && !what?.draws.thing;
  const hugs = pet && words.some((word) => isHug(word) || isLap(word));
  const seen = shotOf(words, random, isWide, isAlone && !doing.pose);
  // An animal that someone bends down to would be below the picture.
  const shot = pet && !hugs && isWide && seen === "half" ? "full" : seen;
  // Whoever has both hands free, and room for them, does something with them.
  const isIdle = isAlone && !isClose(shot);
  const pose =
    doing.pose ?? (hugs ? "hug" : isIdle ? idle(person, shot === "full", random) : "rest");
  return {
    kind: "person",
    shot,
    person,
    ...doing,
    pose,
    expression: {
      smile: smileOf(words, random, first.age, isGroup || Boolean(doing.holds)),
      ...(doing.holds === "toy 🎤" && { open: 0.5 }),
      ...(((sleeps && !baby) || pose === "pray" || words.some(isBlind)) && { blink: 1 }),
    },
    tints: tintsIn(words, doing.near),
    baby: baby && { ...dress(baby), isBaby: baby.names.some(({ draws }) => draws.isBaby) },
    pet,
    friends,
    coats: pet && coatsOf([pet, ...friends], words),
    hugs,
    dozes,
    beside: isGroup ? others.map(dress) : undefined,
    acts: own.length > 0 && !taken ? own.slice(1).map((acts) => doingOf(acts, true)) : undefined,
    scarf: scarfIn(words),
    isAway: pose !== "away" && !doing.near && words.some(({ draws }) => draws.pose === "away"),
    ...(taken && { takes: own[1] ? withBag(doingOf(own[1], true)) : {} }),
  };
}

/** The colour of a scarf that someone wears; that of an animal is its outfit. */
function scarfIn(words: readonly Word[]) {
  const scarf = words.find(({ text, kind }) => kind === "clothing" && text.endsWith("围巾"));
  const own = words.find(({ kind, of }) => kind === "colour" && of === scarf);
  return scarf && dyed(own?.draws.tint ?? 25);
}

/** "骑车送儿子上学": both are on it, the second behind. */
const isTaken = ({ pose }: Partial<Doing>, words: readonly Word[]) =>
  pose === "ride" &&
  words.some(
    ({ text, what }) =>
      /^后[座面]/.test(text) || (/^[带载送驮搭接]/.test(text) && what?.kind === "person"),
  );
const withBag = ({ holds }: Partial<Doing>) =>
  holds && holdOf(holds).grip === "back" ? { holds } : {};

const isBlind = ({ text }: Word) => /^[闭眯]/.test(text);

/** "腿上趴着一只猫". */
const isLap = ({ kind, part, text }: Word) =>
  kind === "body" && part === "where" && /[腿怀膝]/.test(text);

/** Whom someone has in their arms. */
const isCarried = ({ age, species, names }: Named, words: readonly Word[]) =>
  !species &&
  (isChild(age) || carryingIn(words) === "bear") &&
  (words.some(
    ({ draws, by, what }) =>
      draws.pose === "hug" && what?.kind !== "thing" && !(by && what && names.includes(by)),
  ) ||
    carryingIn(words) !== undefined ||
    // Who plays with something needs both hands.
    (names.some(({ draws }) => draws.isBaby) && !words.some(({ draws }) => draws.thing)));

/** Away from home there is only a table to sleep at, and on the way a seat. */
const bedIn = (words: readonly Word[]): PoseName =>
  drawn(words, "pose") === "doze"
    ? "doze"
    : words.every(({ kind, text }) => kind !== "place" || /[床卧家宿]/.test(text))
      ? "sleep"
      : words.some(({ draws }) => /carriage|station|hearth/.test(draws.room ?? ""))
        ? "nod"
        : "doze";

/** Above heads, on the ground or far to the side there is more to see. */
const isSeenWide = ({ pose, legs, holds, near, laid = [] }: Partial<Doing>) =>
  (pose && isSeenWhole(pose)) ||
  legs !== undefined ||
  near !== undefined ||
  /^umbrella|[🪁🎈]/u.test(holds ?? "") ||
  laid.some((thing) => isBig(thing) || thing === "toy 🔥");

/** Of a face from near one sees neither clothes nor a place. */
function shotOf(words: readonly Word[], random: Random, isWide: boolean, isOpen: boolean): Shot {
  const named = drawn(words, "shot", "view");
  if (named && !(isWide && isClose(named))) return named;
  if (isWide || !isOpen) return isWide ? "full" : "half";
  const isMuch = ({ kind, draws }: Word) => /clothing|place/.test(kind ?? "") && !draws.isPlain;
  const shots = ["half", "full", ...(words.some(isMuch) ? ["half"] : ["close", "close"])] as const;
  return random.pick<Shot>(shots as readonly Shot[]);
}

function smileOf(words: readonly Word[], random: Random, age: Age, isGlad: boolean): number {
  const [least, most] = isGlad || isChild(age) ? [0.75, 1] : [age === "man" ? 0.3 : 0.4, 0.85];
  const usual = random.between(least, most);
  return drawn(words, "smile") ?? usual;
}

/** The colours that words give to things; rice is white by itself. */
const tintsIn = (words: readonly Word[], near?: ThingName) =>
  new Map(
    words.flatMap((word) => {
      // Carps are red.
      const own = word.kind === "animal" && word.draws.tint;
      if (own && word.draws.thing) return [[word.draws.thing, dyed(own)] as const];
      const { thing } = word.of?.draws ?? {};
      const { tint: said } = word.draws;
      const isOwn = word.of?.kind === "food" && said === "white";
      const tint = word.kind === "colour" && said !== undefined && !isOwn && dyed(said);
      return tint && thing ? [[thing === "car" && near ? near : thing, tint] as const] : [];
    }),
  );

/** The words that tell what each of several people does, where each does something else. */
function actsOf(people: readonly Named[], words: readonly Word[]): Word[][] {
  const isAct = ({ kind }: Word) => kind === "act" || kind === "feat";
  const isSeen = ({ draws }: Word) => draws.pose || draws.thing || draws.sleeps;
  // A drummer has a drum, whatever the others play.
  const isOwn = (word: Word, names: readonly Word[]) =>
    (isAct(word) && word.by && names.includes(word.by) && isSeen(word)) ||
    (word.draws.thing && names.includes(word));
  const done = people.map(({ names }) => words.filter((word) => isOwn(word, names)));
  const isSame = done.every((acts) => acts[0] === done[0]?.[0]);
  if (isSame || done.some((acts) => acts.length === 0)) return [];
  const used = done.flatMap((acts) => acts.flatMap(({ what }) => what ?? []));
  return done.map((acts, index) => {
    const own = acts.flatMap(({ what }) => what ?? []);
    const free = words.filter((word) => !isAct(word) && !used.includes(word));
    return [...acts, ...own, ...(index === 0 ? free : [])];
  });
}

/** What men wear where the words name something for women. */
// biome-ignore format: a short table
const forMen: Partial<Record<CostumeName, CostumeName>> = { fairy: "hanfu", dress: "tee", gown: "suit", qipao: "suit", sarong: "suit" };

/** Whether a word tells of someone: what "穿白大褂的牙医" wears is worn by nobody else. */
function tellsOf(word: Word, names: readonly Word[], all: readonly Word[]): boolean {
  const { kind, of } = word;
  if (kind === "person") return names.includes(word);
  if (kind === "colour")
    return !of || (!/^(?:thing|food|animal|place)$/.test(of.kind ?? "") && tellsOf(of, names, all));
  const worn = ({ text, at }: Word) => /[穿戴披]/.test(text) && at < word.at && word.at - at < 8;
  const wearer = all.findLast((other) => other.what === word || worn(other))?.by;
  const isNamed = wearer?.kind === "person" && !/^[他她]$/.test(wearer.text);
  return !isNamed || names.length === 0 || names.includes(wearer);
}

function dressUp(
  all: readonly Word[],
  random: Random,
  { age, names, species }: Named,
  usual?: CostumeName,
): Person {
  const words = all.filter((word) => tellsOf(word, names, all));
  const years = drawn(words, "years");
  const named = drawn(words, "costume", "clothing", "style", "person", "act");
  const wanted = named ?? usual ?? random.pick(looks[age].wears);
  // Summer alone puts no grandmother into a dress.
  const isOfSeason =
    wanted === "dress" && !words.some(({ kind, draws }) => kind === "clothing" && draws.costume);
  const costume =
    (isMale(age) && forMen[wanted]) || (isOld(age) && isOfSeason && "shirt") || wanted;
  const isOldDress = /hanfu|fairy|armour|cloak/.test(costume);
  const isListening = words.some(({ draws }) => draws.thing === "toy 🎧");
  const hat = isListening ? "headphones" : drawn(words, "headwear", "clothing");
  const headwear = costume === "armour" ? hat : modernHat(hat);
  const dye = toneOf(words.find(({ kind, of }) => kind === "colour" && of?.kind === "hair"));
  const usualHair = random.pick(looks[age][headwear ? "flat" : isOldDress ? "old" : "hair"]);
  const own = drawn(names, "tint");
  // A scarf has a colour of its own.
  const others = words.filter(({ kind, of }) => kind !== "colour" || !of?.text.endsWith("围巾"));
  const dyes = coloursOf(others, random, costume, isMale(age));
  return {
    age,
    ...(species && { species }),
    costume,
    headwear,
    strong: drawn(words, "isStrong") ?? false,
    years: names.length > 0 ? years : undefined,
    hair: (!isMale(age) && !headwear && drawn(words, "hair")) || usualHair,
    ...(dye && { dye }),
    glasses: drawn(words, "glasses"),
    colours: own === undefined ? dyes : { ...dyes, main: dyed(own), accent: dyed(own) },
    beard:
      (isMale(age) ? drawn(words, "beard") : undefined) ??
      (age === "man" && costume === "hanfu" && random.chance(0.5) ? 0.35 : undefined),
    seed: Math.floor(random.next() * 1e6),
  };
}

/** How strong a beard a description asks for. */
export function beardIn(text: string): number | undefined {
  if (!/(?<!二|京|无|没|没有)胡(?![同椒萝琴杨])/.test(text)) return undefined;
  return /[白长大]胡|胡须/.test(text) ? 2 : 1;
}
