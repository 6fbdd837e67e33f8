import type { Creature } from "../animals/pets";
import type { CostumeName } from "../clothes/costumes";
import type { HeadwearName } from "../clothes/headwear";
import type { HairStyle } from "../figures/hair";
import type { Age, Person } from "../figures/person";
import type { PoseName } from "../figures/poses";
import type { Random } from "../renderer/random";
import { isBig, type ThingName } from "../things/things";
import type { Word } from "../words/readWish";
import { drawn } from "../words/seen";
import { coloursOf, toneOf } from "./schemes";
import type { Shot, Shown, Subject } from "./subject";

const hairOf: Record<Age, readonly HairStyle[]> = {
  woman: ["long", "waves", "bangs", "bob", "ponytail", "bun", "curls"],
  man: ["short", "swept", "bowl"],
  girl: ["twins", "bob", "bangs", "ponytail"],
  boy: ["bowl", "short"],
  grandmother: ["bun", "bob"],
  grandfather: ["swept", "short"],
};
/** What a hat can be worn on. */
const flatHair: Record<Age, readonly HairStyle[]> = {
  woman: ["braids", "long", "braids", "bangs"],
  man: ["short"],
  girl: ["braids", "bangs"],
  boy: ["bowl"],
  grandmother: ["bob"],
  grandfather: ["short"],
};
const oldHair: Record<Age, readonly HairStyle[]> = {
  woman: ["court", "maiden", "bun"],
  man: ["topknot"],
  girl: ["twins"],
  boy: ["twins"],
  grandmother: ["bun"],
  grandfather: ["topknot"],
};

/** People come first; without one the words may name an animal, clothes, a product, a room or a view. */
export function chooseSubject(words: readonly Word[], random: Random): Subject {
  const people = peopleIn(words, random);
  const costume = drawn(words, "costume", "clothing", "person");
  // Of who sits on a chair or stands before a mirror one sees what they do.
  const within = words.filter(
    ({ part, draws: { thing } }) => part !== "where" || (thing && !/[🪑🪞]/u.test(thing)),
  );
  const thing = drawn(within, "thing", "animal", "thing", "food", "plant");
  if (people.length > 0) return choosePerson(words, random, people);
  const [animal, ...friends] = animalsIn(words);
  if (animal) return choosePet(words, animal, friends);
  const isThing = words.some(({ kind, draws }) => draws.thing && kind !== "occasion");
  if (drawn(words, "isView") && !isThing) return { kind: "view" };
  const clothes = words.filter(({ kind }) => kind === "clothing");
  const isGarment = clothes.some(({ draws }) => Object.keys(draws).length === 0);
  if (costume && isGarment) return { kind: "garment", costume };
  const isPlace = words.some(({ kind }) => kind === "place" || kind === "plant");
  // Of a feast a place is more to see than its cake.
  if (thing && (isThing || !isPlace)) return { kind: "thing", ...shownIn(words, thing) };
  // "招聘" and "古风" tell how people are dressed; where a place is named too, that is enough to see.
  if (clothes.length > 0 || (costume && !isPlace))
    return choosePerson(words, random, anyone(random, costume));
  const named = words.filter(({ part }) => part !== "where");
  const room = drawn(named, "room") ?? drawn(words, "room");
  return room ? { kind: "room", room } : { kind: "view" };
}

/** The colour that words give to a thing. */
const tintOf = (words: readonly Word[], thing: ThingName | undefined) =>
  toneOf(
    // White rice is white by itself.
    words.find(
      ({ kind, of, draws }) =>
        kind === "colour" &&
        thing &&
        of?.draws.thing === thing &&
        !(of.kind === "food" && draws.tint === "white"),
    ),
  );

/** What there is beside a thing, and whether it flies or swims. */
function shownIn(words: readonly Word[], thing: ThingName): Shown {
  const counts = new Map<ThingName, number>();
  for (const { kind, count, draws } of words)
    if (draws.thing && /^(?:animal|thing|food|plant)$/.test(kind ?? ""))
      counts.set(draws.thing, Math.max(counts.get(draws.thing) ?? 0, count));
  counts.set(thing, (counts.get(thing) ?? 1) - 1);
  // First one of each, then more of them.
  const others = [0, 1, 2, 3].flatMap((more) =>
    [...counts].flatMap(([name, count]) => (count > more ? [name] : [])),
  );
  // Nobody has to say of a plane that it flies.
  const isAfloat = drawn(words, "isAfloat") ?? /plane|[🚀🛸🚁]/u.test(thing);
  return { thing, tint: tintOf(words, thing), others: others.slice(0, 4), isAfloat };
}

/** Someone in the picture, and the words that name them. */
interface Named {
  age: Age;
  names: Word[];
}

/** Whoever suits the clothes. */
const anyone = (random: Random, costume?: CostumeName): Named[] => [
  { age: random.chance(0.65) || (costume && costume in forMen) ? "woman" : "man", names: [] },
];

const isOld = (age: Age) => age === "grandmother" || age === "grandfather";
const isChild = (age: Age) => age === "girl" || age === "boy";

/** "性别：男" tells of someone who may be called anything else. */
const sexIn = (words: readonly Word[]) =>
  words.find((_, index) => words[index - 1]?.text === "性别")?.draws.people;

const isMale = (age: Age) => age === "man" || age === "boy" || age === "grandfather";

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
  for (const word of named) {
    const { people = [] } = word.draws;
    const count = people.length && Math.min(MOST, Math.max(word.count, people.length));
    const group = Array.from(
      { length: count },
      (_, index) => people[index % people.length] ?? "man",
    );
    // Whom something is done for is somebody else.
    const isOther = word.part === "for" || word.part === "object";
    const known = found.find(({ age }) => !isOther && people.length === 1 && age === people[0]);
    if (known) known.names.push(word);
    // "爸爸给全家做饭" tells of one father.
    const isNew = (age: Age) => people.length < 2 || !found.some((other) => other.age === age);
    if (!known) found.push(...group.filter(isNew).map((age) => ({ age, names: [word] })));
  }
  // A portrait shows someone, unless it is that of a cat.
  const isSomeone = named.some(({ draws }) => !draws.isView) && animalsIn(words).length === 0;
  if (found.length === 0) return isSomeone ? anyone(random) : [];
  const [first, ...others] = found;
  // Nobody embraces alone.
  if (first && others.length === 0 && /embrace|join/.test(drawn(words, "pose", "act") ?? ""))
    return [first, first.age === "woman" ? { ...first, age: "man" } : first];
  if (first && others.length === 0) return [{ ...first, age: aged(first.age, years) }];
  const order = ({ age }: Named) => Number(isChild(age));
  return found.sort((one, other) => order(one) - order(other)).slice(0, MOST);
}

/** So many people have room beside each other. */
const MOST = 4;

/** Each kind once, or as many of one kind as are counted; there is room for three. */
function animalsIn(words: readonly Word[]): Creature[] {
  // "寻猫：橘猫" is about one cat.
  const isTold = ({ text }: Word) =>
    words.some((other) => other.text !== text && other.text.endsWith(text));
  const named = words.flatMap((word) => {
    const { animal } = word.draws;
    return animal && !isTold(word)
      ? Array.from({ length: Math.min(3, word.count) }, () => animal)
      : [];
  });
  const isCounted = words.some(({ draws, count }) => draws.animal && count > 1);
  return (isCounted ? named : [...new Set(named)]).slice(0, 3);
}

type Animal = Extract<Subject, { kind: "animal" }>;

function choosePet(
  words: readonly Word[],
  animal: Animal["animal"],
  friends: readonly Creature[],
): Animal {
  const { near, holds, laid } = propsIn(words, undefined, false);
  // Without them it would be taken for a dog.
  const hat = modernHat(drawn(words, "headwear")) ?? (animal === "deer" ? "antlers" : undefined);
  return {
    kind: "animal",
    animal,
    friends: friends.length > 0 ? friends : undefined,
    hat,
    outfit: drawn(words, "outfit"),
    beside: [near, holds, ...laid].flatMap((name) => name ?? []).slice(0, 3),
    shot: drawn(words, "shot", "view"),
    coat: toneOf(words.find(({ kind, of }) => kind === "colour" && of?.draws.animal)),
    runs: drawn(words, "pose", "act") === "walk",
    lies: drawn(words, "lies"),
    sleeps: drawn(words, "sleeps"),
  };
}

/** Someone who walks away is seen from behind. */
const bearing = (words: readonly Word[]) =>
  words.find(({ draws: { pose } }) => pose && pose !== "walk" && pose !== "show")?.draws.pose;

/** Only who wears armour has a helmet with a plume. */
const modernHat = (hat: HeadwearName | undefined) => (hat === "helmet" ? "hardhat" : hat);

function choosePerson(
  words: readonly Word[],
  random: Random,
  [first = { age: "woman", names: [] }, ...others]: Named[],
): Subject {
  const told = bearing(words) ?? drawn(words, "pose");
  const isGroup = others.length > 0;
  const isBesideChild = others.some(({ age }) => isChild(age));
  const { near, holds, laid } = propsIn(words, told, isBesideChild);
  const [pet] = animalsIn(words);
  const asleep = words.filter(({ draws }) => draws.sleeps);
  const dozes = pet !== undefined && asleep.some(({ of }) => of?.draws.animal);
  const sleeps = asleep.length > 0 && !dozes;
  const { age } = first;
  // A group dresses alike, unless someone is named who wears something of their own.
  const alike = isGroup ? random.pick<CostumeName>(["knit", "coat", "tee"]) : undefined;
  const dress = (one: Named) => dressUp(words, random, one, alike);
  const person = dress(first);
  const isAlone = !near && !holds && laid.length === 0 && !isGroup && !pet;
  // Above heads, on the ground or far to the side there is more to see.
  const isWide =
    holds === "umbrella" || near || dozes || others.length === MOST - 1 || laid.some(isOnGround);
  const usualShot = isWide ? "full" : isAlone ? random.pick(shotsOf(words)) : "half";
  // A long skirt hides how someone sits.
  const isHidden = told === "sit" && /hanfu|fairy|gown|qipao/.test(person.costume);
  const shot = isHidden ? "half" : (drawn(words, "shot", "view") ?? usualShot);
  // Whoever has both hands free, and room for them, does something with them.
  const isFree = isAlone && shot !== "close";
  const usualPose = isFree ? random.pick(stances(person, shot)) : holds ? "show" : "rest";
  // Swinging arms would carry an umbrella before the face.
  const pose = holds === "umbrella" ? "show" : (told ?? (sleeps ? "lowered" : usualPose));
  const isGlad = holds || isGroup || isChild(age);
  const [least, most] = isGlad ? [0.75, 1] : [age === "man" ? 0.3 : 0.4, 0.85];
  const usual = random.between(least, most);
  const smile = drawn(words, "smile") ?? usual;
  return {
    kind: "person",
    shot,
    person,
    pose,
    expression: {
      smile,
      ...(holds === "toy 🎤" && { open: 0.5 }),
      ...(sleeps && { blink: 1 }),
    },
    holds,
    near,
    laid,
    tint: tintOf(words, near ?? holds),
    pet,
    hugs: pet && words.some(({ draws }) => draws.pose === "hug"),
    dozes,
    beside: isGroup ? others.map(dress) : undefined,
  };
}

/** Of a face from near one sees neither clothes nor a place. */
const shotsOf = (words: readonly Word[]): readonly Shot[] =>
  words.some(({ kind, draws }) => /clothing|place|act/.test(kind ?? "") && !draws.isPlain)
    ? ["half", "half", "full"]
    : ["close", "close", "half", "full"];

const isOnGround = (thing: ThingName) => isBig(thing) || thing === "toy 🔥";

/** Whoever stands so has no hand free. */
const isBusy = (pose: PoseName | undefined) =>
  /^(?:stretch|embrace|join|ride|play)$/.test(pose ?? "");
/** Lies on the ground or a table, even if it is small. */
const isLaid = (thing: ThingName) => /[🔥🎹♟🀄🧩🍽🧱]/u.test(thing);
/** What is held above all heads hides nobody. */
const isHigh = (thing: ThingName) => /umbrella|[🪁🎈⚽🏀]/u.test(thing);

/** A phone or camera that someone uses is in their hand, whatever else there is. */
const isInUse = ({ kind, draws }: Word) => kind === "act" && /[📱📷]/u.test(draws.thing ?? "");
/** Tools of a trade make room for what is named beside them. */
const orderOf = (word: Word) => (word.kind === "person" ? 1 : isInUse(word) ? -1 : 0);

/** What someone has in their hands, what large thing is near them, and what else there is. */
function propsIn(words: readonly Word[], pose: PoseName | undefined, isBesideChild: boolean) {
  const isPhoned = words.some(({ kind, draws }) => kind === "thing" && draws.thing === "phone");
  const sorted = words
    // Whoever takes pictures with a phone needs no other one, and no camera.
    .filter((word) => !(isPhoned && isInUse(word)))
    .sort((one, other) => orderOf(one) - orderOf(other));
  const named = sorted.flatMap(({ kind, count, draws: { thing } }) =>
    // Whoever sits has a seat.
    thing && !(pose === "sit" && thing === "toy 🪑")
      ? [{ thing, isThere: kind === "place", count: Math.min(3, count) }]
      : [],
  );
  const near = named.find(({ thing }) => isBig(thing))?.thing;
  const canHold = ({ thing, isThere }: (typeof named)[number]) =>
    !isThere && !isBig(thing) && !isLaid(thing) && (!isBesideChild || isHigh(thing));
  const holds = isBusy(pose) ? undefined : named.find(canHold)?.thing;
  const seen = new Map(named.map(({ thing, count }) => [thing, count]));
  const laid = [...seen].flatMap(([thing, count]) =>
    Array.from({ length: thing === near || thing === holds ? count - 1 : count }, () => thing),
  );
  return { near, holds, laid: laid.slice(0, 3) };
}

const forWomen = ["dress", "shirt", "knit", "coat", "tee"] as const;
const wardrobe: Record<Age, readonly CostumeName[]> = {
  woman: forWomen,
  man: ["shirt", "coat", "hoodie", "knit", "tee"],
  girl: forWomen,
  boy: ["hoodie", "knit", "tee"],
  grandmother: ["shirt", "knit", "coat"],
  grandfather: ["shirt", "coat", "knit"],
};

/** What men wear where the words name something for women. */
const forMen: Partial<Record<CostumeName, CostumeName>> = {
  fairy: "hanfu",
  dress: "tee",
  gown: "suit",
  qipao: "suit",
  sarong: "suit",
};

function dressUp(
  all: readonly Word[],
  random: Random,
  { age, names }: Named,
  usual?: CostumeName,
): Person {
  const words = all.filter((word) => word.kind !== "person" || names.includes(word));
  const years = drawn(words, "years");
  const named = drawn(words, "costume", "clothing", "person", "act");
  const wanted = named ?? usual ?? random.pick(wardrobe[age]);
  // Summer alone puts no grandmother into a dress.
  const isOfSeason =
    wanted === "dress" && !words.some(({ kind, draws }) => kind === "clothing" && draws.costume);
  const costume =
    (isMale(age) && forMen[wanted]) || (isOld(age) && isOfSeason && "shirt") || wanted;
  const isOldDress = /hanfu|fairy|armour|cloak/.test(costume);
  const hat = drawn(words, "headwear", "clothing");
  const headwear = costume === "armour" ? hat : modernHat(hat);
  const dye = toneOf(words.find(({ kind, of }) => kind === "colour" && of?.kind === "hair"));
  const usualHair = random.pick((headwear ? flatHair : isOldDress ? oldHair : hairOf)[age]);
  return {
    age,
    costume,
    headwear,
    strong: drawn(words, "isStrong") ?? false,
    years: names.length > 0 ? years : undefined,
    hair: (!isMale(age) && !headwear && drawn(words, "hair")) || usualHair,
    ...(dye && { dye }),
    glasses: drawn(words, "glasses"),
    colours: coloursOf(words, random, costume, isMale(age)),
    beard: age === "man" && costume === "hanfu" && random.chance(0.5) ? 0.35 : undefined,
    seed: Math.floor(random.next() * 1e6),
  };
}

/** How strong a beard a description asks for. */
export function beardIn(text: string): number | undefined {
  if (!/(?<!二|京|无|没|没有)胡(?![同椒萝琴杨])/.test(text)) return undefined;
  return /短胡|胡茬|小胡/.test(text) ? 1 : 2;
}

/** How someone could stand who has nothing to show and nobody beside them. */
function stances({ age, costume }: Person, shot: Shot): readonly PoseName[] {
  if (costume === "hanfu" || costume === "fairy")
    return shot === "full" ? ["clasp", "wave", "show"] : ["rest", "clasp"];
  if (shot === "full") return ["walk", "hip", "wave"];
  return age === "man" ? ["crossed", "hip"] : ["hip", "wave", "think"];
}
