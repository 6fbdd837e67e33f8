import type { Creature } from "../animals/pets";
import type { CostumeName } from "../clothes/costumes";
import type { Pose } from "../figures/body";
import { type Age, isChild, isMale } from "../figures/person";
import { type PoseName, poses } from "../figures/poses";
import { isWhole, shownAt } from "../places/settings";
import type { Random } from "../renderer/random";
import { holdOf } from "../things/holding";
import type { ThingName } from "../things/things";
import { isFire, isFurniture, isInSky } from "../things/things";
import type { Word } from "../words/readWish";
import { drawn } from "../words/seen";
import { meaningOf } from "../words/vocabulary";
import { animalsIn, choosePet, coatsOf, isBreed, isHuman, isVessel } from "./creatures";
import { carryingIn, type Doing, doingOf, idle, isSeated, isSeenWhole } from "./doing";
import { isOnTable } from "./furnish";
import { anyone, isGetter, isService, type Named, peopleIn } from "./people";
import { dyed } from "./schemes";
import { fruitOf, isAt, thingsAt } from "./spots";
import { garmentIn, isAfterThing, isSold, isSummary, shownIn, thingIn, tintsIn } from "./still";
import { isClose, type Shot, type Subject } from "./subject";
import { dressUp, forMen, isOnFeet } from "./wardrobe";
import { actsOf, doerFirst, pushIn } from "./whoDoesWhat";

/** People come first; without one the words may name an animal, clothes, a product, a room or a view. */
export function chooseSubject(told: readonly Word[], random: Random): Subject {
  // What hangs on a wall is a part of the room that they are in.
  const isPeopled = told.some(({ kind }) => /person|animal/.test(kind ?? ""));
  const isHung = (word: Word) =>
    (word.draws.thing || word.kind === "clothing") && isAt("wall")(word);
  const all = told.filter((word) => !isPeopled || !isHung(word));
  const people = peopleIn(all, random);
  // Animals of tales have boats as people do.
  const words = withoutLand(all, people.length > 0 || all.some(isHuman));
  if (people.length > 0)
    return choosePerson(words, random, doerFirst(people, words), all.some(isSight));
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
  // Nobody is named who does it to them: "给泰迪剪毛".
  const isTreated = words.some(({ kind, part }) => kind === "animal" && part === "for");
  if (isTreated && words.some(({ kind, by, draws }) => kind === "act" && !by && draws.thing))
    return choosePerson(words, random, anyone(random));
  return animal
    ? { ...choosePet(words, animal, friends, random), tints: tintsIn(words) }
    : chooseStill(words, all, random);
}

/** Boats on a lake and palms on a beach belong to the landscape, unless someone has them or sells them. */
function withoutLand(all: readonly Word[], isPeopled: boolean): readonly Word[] {
  const isElsewhere = ({ draws: { setting } }: Word) =>
    setting !== undefined && isWhole(setting) && !/alley|street/.test(setting);
  const isLand =
    !isPeopled &&
    all.some(({ draws }) => draws.setting || draws.mood) &&
    !all.some((word) => isSold(word) || isElsewhere(word) || isVessel(word));
  const isHeld = (word: Word) => all.some(({ what, draws }) => what === word && draws.pose);
  // Chairs would hide a tent that is further off; a fire burns before it.
  const isAmong = ({ draws }: Word) =>
    draws.thing === "toy ⛺" &&
    all.some(({ draws: { thing, land } }) => thing && !isFire(thing) && !land);
  const shown = all.flatMap(({ draws: { setting } }) => (setting && shownAt(setting)) ?? []);
  return all.filter(
    (word) =>
      !(word.draws.thing && shown.includes(word.draws.thing)) &&
      (!(
        isLand ||
        isAt("far")(word) ||
        word.kind === "place" ||
        (word.draws.thing && isInSky(word.draws.thing))
      ) ||
        !word.draws.land ||
        !word.draws.thing ||
        word.kind === "act" ||
        isHeld(word) ||
        isAmong(word)),
  );
}

/** Without people and animals: what is done by somebody, a thing, clothes, a room or a view. */
function chooseStill(words: readonly Word[], all: readonly Word[], random: Random): Subject {
  const thing = thingIn(words),
    // On a "海盗船" nobody has to be a pirate.
    costume = drawn(
      words.filter(({ part }) => part !== "of"),
      ...(["costume", "clothing", "person"] as const),
    );
  const isThing = words.some(({ kind, draws }) => draws.thing && kind !== "occasion");
  // Nobody is named who does it.
  const isAct = (word: Word) => {
    const { kind, at, draws, by, what } = word;
    return (
      kind === "act" &&
      !isSummary(word, words) &&
      !isAfterThing(words, at) &&
      !by?.kind &&
      (isThing ? draws.thing && !what : draws.thing || (draws.pose && draws.pose !== "give"))
    );
  };
  if (words.some(isAct)) {
    const isForSomeone = words.some((word) => isAct(word) && isService(word));
    const guests = isForSomeone ? anyone(random) : [];
    return choosePerson(words, random, [...anyone(random, costume), ...guests]);
  }
  // A room is furnished by itself.
  const [about] = words.filter(({ part }) => part === "subject");
  const inside = all.find(({ kind, draws }) => kind === "place" && draws.room)?.draws.room;
  if (about?.kind === "place" && inside && isFurniture(thing))
    return { kind: "room", room: inside };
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
  // At "包子铺" one sees what is sold.
  const stall = words.find(
    ({ kind, part, text }) => kind === "place" && part === "subject" && /[铺摊]$/.test(text),
  )?.text;
  const goods = stall && meaningOf(stall.slice(0, -1));
  if (goods && goods.kind === "food" && goods.draws.thing)
    return { kind: "thing", ...shownIn(words, goods.draws.thing) };
  const named = words.filter(({ part }) => part !== "where");
  const room = drawn(named, "room") ?? drawn(words, "room");
  return room ? { kind: "room", room } : { kind: "view" };
}

/** Who is on a picture, and what is told of them. */
interface Party {
  words: readonly Word[];
  first: Named;
  others: readonly Named[];
  /** In the arms of the first. */
  baby?: Named;
  pet?: Creature;
  /** It sleeps at their feet. */
  dozes: boolean;
  /** What each of them does, where that isn't the same, and what they only do together. */
  own: readonly Word[][];
  met?: PoseName;
}

function choosePerson(
  told: readonly Word[],
  random: Random,
  [first = { age: "woman", names: [] }, ...all]: Named[],
  hasSight = false,
): Subject {
  const [perched, flying] = [thingsAt("tree", told), thingsAt("sky", told)];
  const isUp = (word: Word) => word.draws.thing && (isAt("tree")(word) || isAt("sky")(word));
  const words = told.filter((word) => !isUp(word));
  // Children carry only who is smaller.
  const baby = all.find(
    (one) => isCarried(one, words) && (!isChild(first.age) || one.names.some(isYounger)),
  );
  const others = all.filter((one) => one !== baby);
  const isGroup = others.length > 0;
  const [pet, ...friends] = first.species ? [] : animalsIn(words);
  const dozes = pet !== undefined && words.some(isPets);
  const own = actsOf([first, ...others], words);
  const met = mutualIn(own.flat().flatMap(({ draws }) => draws.pose ?? []));
  const party = { words, first, others, baby, pet, dozes, own, met };
  // "小狗叼着球跑回主人身边": the ball is nobody else's.
  const fetched = pet && words.find(isFetching)?.what;
  const sleeps = !dozes && (own[0] ?? words).some(({ draws }) => draws.sleeps);
  const doing = togetherOf(party, fetched, sleeps, random);
  const dress = dresserOf(party, doing, random);
  const person = dress(first);
  // Only long legs in trousers are crossed, and on the ground a long dress would be a sack.
  const isStiff =
    isChild(first.age) || /dress|gown|hanfu|fairy|qipao|sarong|robe/.test(person.costume);
  const low = person.costume === "dress" ? "lounge" : "sit";
  if (isStiff && doing.legs === "meditate") doing.legs = low;
  if (isStiff && doing.pose === "meditate") doing.pose = low;
  const isAlone = !isGroup && !pet && !baby && !doing.near && !doing.holds && !doing.laid;
  const watches = words.some(isWatching);
  const isWide = watches || hasSight || needsRoom(party, doing);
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
  const taken = isGroup && !pushIn(words) && isTaken(doing, words);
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
    tints: new Map([
      ...tintsIn(words, doing.near),
      ["fruitTree", fruitOf(perched[0] ?? doing.holds)] as const,
    ]),
    ...(perched.length > 0 && { perched }),
    ...(flying.length > 0 && { flying }),
    hasTable: words.some(isAt("table")),
    isPetUp: words.some((word) => word.draws.animal && isAt("table")(word)),
    isAboard: /ride/.test(pose) && words.some(isAt("basket")),
    ...(baby && sleeps && { hasAsleep: true }),
    baby: baby && { ...dress(baby), isBaby: baby.names.some(({ draws }) => draws.isBaby) },
    pet,
    friends,
    coats: pet && coatsOf([pet, ...friends], words),
    fetched: fetched?.draws.thing,
    hugs,
    dozes,
    beside: isGroup ? others.map(dress) : undefined,
    acts: taken ? undefined : actsBeside(party, pose),
    scarf: scarfIn(words),
    isAway:
      pose !== "away" &&
      !doing.near &&
      // A child in their arms would be hidden, and so would a cup.
      ((watches && !baby && !isBeforeThem(doing.holds)) ||
        // From the front one would see no satchel.
        (pose === "join" && doing.holds && holdOf(doing.holds).grip === "back") ||
        words.some(({ draws }) => draws.pose === "away")),
    ...(taken && { takes: own[1] ? withBag(doingOf(own[1], true)) : {} }),
  };
}

/** "脚边趴着一只猫" tells of the cat. */
const isPets = ({ draws, by, what, of }: Word) =>
  Boolean(draws.lies && (by ?? what ?? of)?.draws.animal);

/** What they only do together. Whoever is held on a bicycle goes on riding. */
function mutualIn(poses: readonly PoseName[]): PoseName | undefined {
  const isJoined = poses.includes("join") && poses.every((pose) => /join|walk/.test(pose));
  return poses.find((pose) => /^(?:embrace|kiss)$/.test(pose)) ?? (isJoined ? "join" : undefined);
}

/** What the first of them does, or all. */
function togetherOf(party: Party, fetched: Word | undefined, sleeps: boolean, random: Random) {
  const { words, first, others, baby, pet, own, met } = party;
  const isGroup = others.length > 0;
  const theirs = ((met ? undefined : own[0]) ?? words).filter(
    (word) =>
      !(pet && isPets(word)) &&
      word !== fetched &&
      (first.species || word.kind !== "act" || word.by?.kind !== "animal"),
  );
  const doing: Partial<Doing> = {
    ...doingOf(theirs, !isGroup),
    ...(met && { pose: met }),
    ...(sleeps && !carryingIn(words) && { pose: baby ? "hug" : bedIn(words, isGroup) }),
  };
  // Nobody pushes a pram with a child in their arms, or swings their arms as they walk.
  if (baby && doing.pose === "push") Object.assign(doing, { pose: "hug", holds: undefined });
  if (baby && doing.pose === "embrace") doing.pose = "hug";
  if (baby && doing.pose === "walk") Object.assign(doing, { pose: "hug", legs: "walk" });
  // Who holds an animal may stand or sit.
  const isFree = words.every(({ text }) => !text.startsWith("站")) && !doing.legs && !doing.near;
  if (pet && !isGroup && isFree && doing.pose === "hug" && random.chance(0.4)) doing.legs = "sit";
  // A meal for all of them stands on a table, and so does the cake that they are around.
  const isOnTheWay = words.some(({ text }) => /^(?:[买卖端拿送提拎搬扛]|排队)/.test(text));
  const isFood = words.some(({ kind }) => kind === "food");
  if (isGroup && doing.pose === "carry" && isMeal(doing) && isFood && !isOnTheWay)
    doing.pose = "dine";
  if (isGroup && doing.pose === "carry" && words.some(({ text }) => /^[围吹]/.test(text)))
    Object.assign(doing, { pose: "meet", laid: [doing.holds], holds: undefined });
  return isLesson(party) ? { ...doing, pose: "point" as const } : doing;
}

const isMeal = ({ holds }: Partial<Doing>) => holds !== undefined && holdOf(holds).grip === "table";

/** Who are taught sit at their desks. */
const isLesson = ({ words, others }: Party) =>
  others.length > 0 &&
  words.some(
    ({ text, draws, what }) =>
      draws.pose === "speak" && (/课/.test(text) || (text === "教" && (what?.count ?? 0) > 1)),
  );

/** What is told of one after the other: "一个扎马尾，一个戴草帽". */
function eachIn(words: readonly Word[]): Word[][] {
  const starts = words.filter(
    ({ isOne, kind }) => isOne && /^(?:hair|clothing|act)$/.test(kind ?? ""),
  );
  const parts = starts.map(({ at }, index) => {
    const end = Math.min(starts[index + 1]?.at ?? at + 8, at + 8);
    return words.filter((word) => word.at >= at && word.at < end);
  });
  // "一个戴草帽的女孩" tells of her alone.
  const isOwn = parts.every((part) => !part.some(({ kind }) => /person|animal/.test(kind ?? "")));
  return parts.length > 1 && isOwn ? parts : [];
}

/** Dresses a group for the same weather, but not all alike. */
function dresserOf({ words, first, others, baby }: Party, doing: Partial<Doing>, random: Random) {
  const all = [first, ...others, ...(baby ? [baby] : [])];
  const women = all.filter(({ age }) => !isMale(age));
  const isOld = all.some(({ names }) =>
    names.some(({ draws }) => /hanfu|fairy/.test(draws.costume ?? "")),
  );
  const sits = isSeated(doing);
  const warm: readonly CostumeName[] = sits ? ["knit", "shirt"] : ["knit", "hoodie"];
  const light: readonly CostumeName[] = ["tee", "shirt"];
  const usual = isOld ? (["hanfu"] as const) : random.chance(0.5) ? light : warm;
  // What one wears at the sea is nothing to sit in.
  const clothes = sits ? words.filter(({ kind }) => kind !== "place") : words;
  const each = others.length > 0 ? eachIn(clothes) : [];
  return (one: Named, index = -1) => {
    const costume = others.length > 0 || sits ? random.pick(usual) : undefined;
    // "爸爸和两个女儿，一个短头发一个扎马尾" tells of the girls.
    const place = women.length > 1 ? women.indexOf(one) : -1;
    const own = place < 0 ? index + 1 : place;
    const isOthers = (word: Word) => each.some((part, at) => at !== own && part.includes(word));
    return dressUp(
      clothes.filter((word) => !isOthers(word)),
      random,
      one,
      costume,
      own,
    );
  };
}

/** Whether there is more to see of them than their faces and hands. */
function needsRoom(party: Party, doing: Partial<Doing>): boolean {
  const { first, others, own, dozes } = party;
  const isAtTable = (poses[doing.pose ?? "rest"](0) as Pose).tends !== undefined;
  return (
    dozes ||
    others.length > 2 ||
    isLesson(party) ||
    isSeenWide(doing) ||
    (others.length > 0 && isAtTable) ||
    own.slice(1).some((acts) => isSeenWide(doingOf(acts, true))) ||
    // Of a child beside a grown-up there would be only a head, unless both are at a table.
    (!isMeal(doing) && others.some(({ age }) => isChild(age) !== isChild(first.age)))
  );
}

/** What each of the others does, if it isn't the same. */
function actsBeside(party: Party, pose: PoseName): readonly Partial<Doing>[] | undefined {
  const { others, own, met } = party;
  if (isLesson(party)) return others.map(() => ({ pose: "write" }));
  // Both embrace, however they got there.
  if (own.length === 0 || met || /embrace|kiss/.test(pose)) return undefined;
  const push = pushIn(party.words);
  return own.slice(1).map((acts, index) => {
    if (push && acts[0] === push) return { pose: "shove" };
    if (acts[0]) return doingOf(acts, true);
    return isGetter(others[index]!) ? {} : { pose: "rest" };
  });
}

/** An animal has something in its mouth. */
const isFetching = ({ text, by, what }: Word) =>
  /^[叼衔咬]/.test(text) && by?.draws.animal !== undefined && what?.draws.thing !== undefined;

/** The colour of a scarf that someone wears; that of an animal is its outfit. */
function scarfIn(words: readonly Word[]) {
  const scarf = words.find(({ text, kind }) => kind === "clothing" && text.endsWith("围巾"));
  const own = words.find(({ kind, of }) => kind === "colour" && of === scarf);
  return scarf && dyed(own?.draws.tint ?? 25);
}

/** "骑车送儿子上学": both are on it, the second behind. */
const isTaken = ({ pose }: Partial<Doing>, words: readonly Word[]) =>
  /ride|drive/.test(pose ?? "") &&
  words.some(
    ({ text, what }) =>
      /^后[座面]/.test(text) || (/^[带载送驮搭接]/.test(text) && what?.kind === "person"),
  );
const withBag = ({ holds }: Partial<Doing>) =>
  holds && holdOf(holds).grip === "back" ? { holds } : {};

/** A church or a castle is seen beside those who are there, and not out of focus behind them. */
export const isSight = ({ kind, draws: { land } }: Word) =>
  kind === "place" && /castle|church|ironTower|lighthouse|windmill|pagoda/.test(land?.[0] ?? "");

/** Whoever looks at the sky or the sea sees what the picture shows, and turns their back to the viewer. */
function isWatching(
  { kind, text, draws: own }: Word,
  index: number,
  words: readonly Word[],
): boolean {
  const { kind: sort = "", draws = {} } = words[index + 1] ?? {};
  return (
    kind === "act" &&
    !own.thing &&
    /^(?:看|望|赏|观|眺|欣赏)/.test(text) &&
    /^(?:hour|weather|place)$/.test(sort) &&
    (draws.land !== undefined || draws.mood !== undefined)
  );
}

const isBlind = ({ text }: Word) => /^[闭眯]/.test(text);

/** "腿上趴着一只猫". */
const isLap = ({ kind, part, text }: Word) =>
  kind === "body" && part === "where" && /[腿怀膝]/.test(text);

const isYounger = ({ text, draws }: Word) => draws.isBaby || /弟弟|妹妹|娃/.test(text);

/** Whom someone has in their arms. */
const isCarried = ({ age, species, names }: Named, words: readonly Word[]) =>
  !species &&
  (isChild(age) || carryingIn(words) === "bear") &&
  (words.some(
    ({ draws, by, what }) =>
      draws.pose === "hug" &&
      !/thing|food|animal/.test(what?.kind ?? "") &&
      !(by && what && names.includes(by)),
  ) ||
    carryingIn(words) !== undefined ||
    // Who plays with something needs both hands.
    (names.some(({ draws }) => draws.isBaby) && !words.some(({ draws }) => draws.thing)));

/** Away from home there is only a table to sleep at, and on the way a seat. */
const bedIn = (words: readonly Word[], isGroup: boolean): PoseName =>
  drawn(words, "pose") === "doze"
    ? "doze"
    : words.every(({ kind, text }) => kind !== "place" || /[床卧家宿]/.test(text))
      ? "sleep"
      : // Of several at a table one would see nothing but hair.
        isGroup || words.some(({ draws }) => /carriage|station|hearth/.test(draws.room ?? ""))
        ? "nod"
        : "doze";

/** Above heads, on the ground or far to the side there is more to see. */
const isSeenWide = ({ pose, legs, holds, near, laid = [] }: Partial<Doing>) =>
  (pose && isSeenWhole(pose)) ||
  legs !== undefined ||
  near !== undefined ||
  /^umbrella|[🪁🎈]/u.test(holds ?? "") ||
  !laid.every(isOnTable);

/** Of a face from near one sees neither clothes nor a place. */
function shotOf(words: readonly Word[], random: Random, isWide: boolean, isOpen: boolean): Shot {
  const named = drawn(words, "shot", "view");
  if (named && !(isWide && isClose(named))) return named;
  // Nobody sees shoes beside a face.
  if (words.some((word) => isOnFeet(word, words))) return "full";
  if (isWide || !isOpen) return isWide ? "full" : random.pick(["half", "half", "full"] as const);
  const isMuch = ({ kind, draws }: Word) => /clothing|place/.test(kind ?? "") && !draws.isPlain;
  const shots = ["half", "full", ...(words.some(isMuch) ? ["half"] : ["close", "close"])] as const;
  return random.pick<Shot>(shots as readonly Shot[]);
}

function smileOf(words: readonly Word[], random: Random, age: Age, isGlad: boolean): number {
  const [least, most] = isGlad || isChild(age) ? [0.75, 1] : [age === "man" ? 0.3 : 0.4, 0.85];
  const usual = random.between(least, most);
  return drawn(words, "smile") ?? usual;
}

/** Whether one sees what they hold only from the front. */
const isBeforeThem = (thing?: ThingName) =>
  thing !== undefined && thing !== "umbrella" && /^(?:fist|both|open)$/.test(holdOf(thing).grip);
