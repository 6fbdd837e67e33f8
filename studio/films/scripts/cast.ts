import type { Pose } from "../../figures/body";
import type { Person } from "../../figures/person";
import { poses } from "../../figures/poses";
import { type Brief, readBrief } from "../../picture/brief";
import { undrawable } from "../../picture/canDraw";
import { peopleOn } from "../../picture/subject";
import { indoors } from "../../places/indoors";
import type { Colour } from "../../renderer/colour";
import { seedOf } from "../../renderer/random";
import { holdOf } from "../../things/holding";
import { isBig, isFire, isVehicle, type ThingName } from "../../things/things";
import type { Role } from "../../words/people";
import { readWish, type Telling, type Word } from "../../words/readWish";
import { drawn, isOldTimes, namesSubject, seenIn } from "../../words/seen";
import type { Film } from "../order";
import { type Beat, isGoods, isSpoken } from "./beats";
import { plainly } from "./clauses";
import { readScreenplay } from "./screenplay";
import { looksOf, type Star, starred } from "./stars";

const changes = /换[上成]|变成|变为|化作|化成|穿上/;
/** Words for what can be seen without anyone in it. */
const wide = /远景|全景|整[条座片间]|天空|画面/;

/** What is done under the sky only. */
const outside = /^(?:ride|drive|row|swim|ski|surf|skate|kick|dunk)$/;

const modern = /^(?:apron|suit|shirt|doctor|sport|hoodie)$/;

/** Flowers in somebody's hands are no field of them, and a wedding day is no wedding. */
const isPlaced = (words: readonly Word[]) =>
  words.some(
    ({ kind = "", part, draws }) =>
      draws.setting && (part === "where" || !/plant|occasion/.test(kind)),
  );

/** How people and animals are once they have come to what they do. */
function settled(subject: Brief["subject"], room: Brief["room"]): Brief["subject"] {
  if (subject.kind !== "person") return subject;
  const { pose, legs, holds, near, fetched, acts, laid } = subject;
  // There are no beds where one learns or works.
  if (pose === "sleep" && /^(?:class|office|library|cafe)$/.test(room ?? ""))
    return { ...subject, pose: "doze" };
  // Whoever feeds birds from a bench leaves it: on a table they would be a meal.
  if (pose === "feed") return { ...subject, legs: undefined };
  // Whoever gets something from a dog comes down to it, and so does who comes home to pat theirs.
  if ((fetched && pose === "rest") || (pose === "walk" && legs === "squat"))
    return { ...subject, pose: "squat", legs: undefined };
  // A bowl that nobody has a table for would be on the ground.
  const { at, on, grip } = poses[pose](0) as Pose;
  if (holds && holdOf(holds).grip === "table" && !at && !on && !grip && !legs && !acts)
    return { ...subject, pose: "carry" };
  // What somebody brings doesn't lie on the ground as well.
  if (holds && !at && laid?.includes(holds))
    return { ...subject, laid: laid.filter((one) => one !== holds) };
  // Small ones have room in somebody's arms.
  return pose === "hug" && near?.startsWith("beast")
    ? { ...subject, holds: near, near: undefined }
    : subject;
}

/** Whether two are dressed alike. */
const isTwin = (one: Person, other: Person) =>
  one.costume === other.costume &&
  one.colours.main.every((light, at) => Math.abs(light - other.colours.main[at]!) < 0.12);

/** Those who were seen before are of the family. */
const isFamily = ({ name, word }: Role) =>
  /家|[父母祖孙夫亲]/.test(name) && (word.draws.people?.length ?? 1) > 1;

/** "夫妻俩" are two. */
const isOne = ({ word }: Role) => (word.draws.people?.length ?? 1) < 2;

/** So somebody has it in their hands from then on: "撑着伞", "买了一束花". */
const hasInHand = /^(?:[撑打提抱背拿举捧端握拎扛挎牵拄叼]着|[买挑选摘捡采][了下到]?$)/;

/** What can pass from hand to hand. */
const isGift = (word: Word) => isGoods(word) && !isBig(word.draws.thing!);

/** What needs empty hands. */
const handy = /^(?:dab|despair|clap|pray|cover|embrace|kiss|lift|dunk)$/;

/** The colour that a text gives to the sky. */
export const skyIn = ({ words }: Telling): Word | undefined =>
  words.find(({ kind, of }) => kind === "colour" && /天/.test(of?.text ?? ""));

/** What people do under the sky. */
const outdoors =
  /^(?:ride|drive|row|walk|run|swim|ski|surf|skate|kick|swing|rock|join|fish|upward|board|dunk)$/;

/** Between home and school or work there are streets. */
const onTheStreet = /街|[上放]学|[上下]班|回家/;
/** So far somebody was on the way; what comes then happens at home. */
const home = /回到?了?家|到家|进了?[家屋]/;

/** Where what is done that tells its place, whichever rooms teachers work in. */
const events = [
  [/上台(?!阶)|登台|领奖台/, "舞台上"],
  [/体育课|课间|升旗|运动会|军训|(?:毕业|开学)典礼/, "操场"],
  [/[文学语理史治术工乐]课|自习|班会|月考|期[中末]考|班主任|家长会/, "教室"],
] as const;

const farm = /^beast .*[🐔🐓🐖🐷🐄🐂🐃🐑🐐🦆🪿🐴🐎]$/u;
const boats = /^(?:dragon|toy) [⛵🚤🛶🚢]$/u;

const atOwnHome = /在家(?![具电乡门附])/;

/** Animals that do as people do. */
const isPlayed = ({ subject }: Brief) =>
  subject.kind === "person" && subject.person.species !== undefined;

/** In old times streets had no neon lights, and officials no computers. */
function inOldTown(found: Brief): Brief {
  if (/^(?:city|street)$/.test(found.setting))
    return { ...found, setting: "watertown", land: ["oldTown"] };
  return found.room === "office"
    ? { ...found, setting: "palace", land: ["palace"], room: undefined }
    : found;
}

/** From then on it rains, or snows. */
const turning = /[下刮飘]起|开始[下刮飘]|突然[下刮飘]/;

/** What happens later, at another time or place: "冬天孙女在雪地里转圈", "孩子在门口放鞭炮". */
function isLater(clause: string, index: number): boolean {
  const { words } = readWish(clause);
  const isNew = words.some(({ kind, part }) => kind === "person" && part === "subject");
  const isElsewhere = words.some(({ kind, part }) => kind === "place" && part === "where");
  const [first] = words;
  const isThen = first?.at === 0 && /^(?:season|hour)$/.test(first.kind ?? "");
  return index > 0 && (isThen || turning.test(clause) || (isNew && isElsewhere));
}

/** Where somebody only comes later: "把它抱回家", "走进教堂". */
const arrivals = /[，。！？；\n][^，。！？；\n]*(?:[回进]|来到|走在)[^，。！？；\n]{1,6}/g;

/** What people have with them under the sky; nobody holds an open umbrella in a room. */
const ofMeadows = /[🪁⚽🏐🎾🏸⛺🎣🛝]/u;
const isOpenAir = ({ kind, draws: { thing } }: Word) =>
  ofMeadows.test(thing ?? "") || (kind === "act" && thing === "umbrella");

/** What a script tells of where and when it begins. */
export const beginningOf = (whole: string) =>
  plainly(whole)
    .replace(arrivals, "")
    .split(/(?<=[，。！？；\n])/)
    .filter((clause, index) => !isLater(clause, index))
    .join("");

/** Where a script begins. People of today are at home, if it names no place and nothing that is done outside. */
function placeOf(whole: string, seed: number, isOld: boolean): Brief {
  const scene = beginningOf(whole);
  const words = seenIn(readWish(scene));
  const [, own] = events.find(([event]) => event.test(scene)) ?? [];
  if (own && !words.some(({ kind }) => kind === "place")) return readBrief(own, seed);
  const found = readBrief(scene, seed);
  const isOnTheWay = words.some(({ draws: { thing } }) => thing && isVehicle(thing));
  const isGoing = outdoors.test(drawn(words, "pose") ?? "");
  const isOutside =
    isGoing ||
    words.some(
      ({ kind, draws: { land, thing = "" } }) =>
        kind === "weather" || (land && kind !== "occasion") || isFire(thing as ThingName),
    );
  const isUnderSky =
    words.some(isOpenAir) ||
    words.some(({ draws: { pose } }) => outside.test(pose ?? "")) ||
    /天[空上]/.test(scene);
  const isTalk = readScreenplay(scene).shots.some(({ lines }) =>
    lines.some((line) => !line.isWritten),
  );
  const [isPeopled, isMany] = words.filter(({ kind }) => kind === "person");
  // Whoever writes or cooks is in a room, also at New Year.
  const isAtTable = words.some(({ draws: { pose } }) => pose && (poses[pose](0) as Pose).at);
  const isNamed = isAtTable
    ? words.some(({ kind, draws: { setting } }) => kind === "place" && setting)
    : isPlaced(words);
  const isHome =
    !isOld &&
    (!(found.setting in indoors) ||
      isOnTheWay ||
      (isTalk && found.setting === "stage") ||
      ((isTalk || isMany) && found.setting === "studio")) &&
    !isNamed &&
    (isTalk || isPeopled) &&
    // Animals are at home outside, but for the night.
    (found.mood === "night" || words.every(({ kind }) => kind !== "animal")) &&
    !(isUnderSky || (isOutside && !isTalk && !isAtTable));
  // Hens and cows are in no kitchen, whatever they are given there.
  const isFarm = words.some(
    ({ kind, draws: { thing } }) => kind === "animal" && farm.test(thing ?? ""),
  );
  if (isFarm && !isNamed && found.setting in indoors) return readBrief("农家院子", seed);
  const isAfloat = words.some(({ draws: { thing } }) => boats.test(thing ?? ""));
  if (isAfloat && !isNamed && !isOld) return readBrief("大海", seed);
  if (isHome) return { ...found, setting: isOnTheWay ? "street" : "room", room: undefined };
  const isAnywhere = !words.some(({ kind, draws: { land } }) => land || kind === "weather");
  const isWet = /^(?:row|swim|surf)$/.test(drawn(words, "pose") ?? "");
  if ((isUnderSky || (isGoing && isAnywhere)) && isPeopled && !isWet && !isPlaced(words))
    return readBrief(
      `${isOnTheWay || onTheStreet.test(scene) ? "街上" : "公园里"}，${scene}`,
      seed,
    );
  // Tales about animals play outside.
  const animals = new Set(words.flatMap(({ draws: { animal } }) => animal ?? []));
  const isAlone = words.every(
    ({ kind, part }) => (kind !== "person" || part === "of") && part !== "where",
  );
  const isTale = !isPlaced(words) && (isPlayed(found) || (animals.size > 1 && isAlone));
  if (isTale) return { ...found, setting: "meadow", land: [], room: undefined };
  return isOld ? inOldTown(found) : found;
}

/** What each thing is coloured with, chosen once. */
function createColours() {
  const goods = new Map<ThingName, Pick<Brief, "colours"> & { tint?: Colour }>();
  return ({ subject, colours }: Brief, place: Brief) => {
    // "红围巾" has a colour of its own.
    if (subject.kind === "animal" && subject.outfit) return { colours };
    if (subject.kind !== "thing") return { colours: place.colours };
    const { thing, tint } = subject;
    const first = goods.get(thing) ?? { colours, tint };
    const own = { ...first, tint: tint ?? first.tint };
    goods.set(thing, own);
    return { colours: own.colours, subject: { ...subject, tint: own.tint } };
  };
}

/** What each has in their hands from one picture to the next, unless that keeps them from what they do there. */
function createHands() {
  const hands = new Map<Role | undefined, readonly Word[]>();
  return (telling: Telling, [role, other]: readonly Role[], seed: number): Telling => {
    const { deeds, words } = telling;
    const coloursOf = (what: Word) =>
      words.filter((word) => word.kind === "colour" && word.of === what);
    const held = deeds.findLast(
      ({ act, what = act }) => what.draws.thing || (what.draws.animal && hasInHand.test(act.text)),
    );
    if (held) {
      const { act, what = act } = held;
      const isKept = hasInHand.test(act.text);
      hands.set(role, isKept ? [...new Set([...coloursOf(what), act, what])] : []);
    }
    const gift = deeds.find(({ act, what }) => act.draws.pose === "give" && what)?.what;
    if (gift && isGift(gift) && other)
      hands.set(other, [...readWish(`拿着${gift.text}`).words, ...coloursOf(gift)]);
    const isBusy = deeds.some(
      ({ act: { draws } }) => draws.sleeps || draws.play === "run" || handy.test(draws.pose ?? ""),
    );
    const had = held || isBusy ? [] : (hands.get(role) ?? []);
    if (had.length === 0 || had.some(({ text }) => words.some((word) => word.text === text)))
      return telling;
    const whole = { ...telling, words: [...words, ...had] };
    return undrawable(telling, readBrief(whole, seed)) ? telling : whole;
  };
}

/** Where a story plays, and when. */
type Times = Pick<Brief, "room"> & { isOld: boolean; isTale: boolean };

/** What is told, and what people wear for it. */
function dressed(telling: Telling, roles: readonly Role[], { isOld, isTale, room }: Times) {
  const { words, deeds } = telling;
  const wearing = (own: string) => ({ ...telling, words: [...words, ...readWish(own).words] });
  const seen = seenIn(telling).filter(({ draws }) => draws.costume);
  // Nobody sells fruit in their best suit, or stands in their own shop in it.
  const isShop = /shop|restaurant|tavern|cafe|salon/.test(room ?? "");
  for (const word of words) {
    const isSeller =
      (isShop && /老板|店长/.test(word.text)) ||
      deeds.some(({ who, what }) => who === word && what?.kind === "food");
    if (word.draws.costume === "suit" && isSeller) word.draws = { ...word.draws, costume: "apron" };
  }
  if (!isOld && seen.every(({ kind }) => kind !== "clothing")) {
    // Neither does anybody cook in it.
    const isCook = ({ kind, draws: { pose, thing } }: Word) =>
      kind === "act" &&
      (pose === "cook" || /^(?:wok|grill|oven|kneading|dumplings|cutting)$/.test(thing ?? ""));
    if (words.some(isCook)) return wearing("围裙");
    // Nobody rides in a long skirt.
    if (words.some(({ draws }) => draws.pose === "ride")) {
      for (const word of words)
        if (word.kind === "place") word.draws = { ...word.draws, costume: undefined };
      return wearing("T恤");
    }
  }
  const isTold = seen.some(
    ({ kind, draws }) =>
      /clothing|act/.test(kind ?? "") ||
      // Nobody trains in a pullover.
      (kind === "place" && draws.room === "gym") ||
      // Long ago nobody wore what sellers wear today.
      (kind === "person" && !(isOld && modern.test(draws.costume ?? ""))),
  );
  const isAnimal = roles.every(({ age }) => age === "animal");
  if (isTold || (isAnimal && !isTale)) return telling;
  return wearing(isAnimal ? "T恤" : isOld ? "汉服" : "");
}

/** Keeps everyone of a script as they were first seen. */
function createActors(
  { seed, script }: Pick<Film, "seed" | "script">,
  lead: Brief | undefined,
  stars: readonly Star[],
) {
  const known = new Map<Role, Person>();
  /** Who was seen before they were named: "夫妻俩看电视", then "妻子：…". */
  const strangers: Person[] = [];
  const all = () => [...known.values(), ...strangers];
  const isHere = (person: Person, role: Role) => known.get(role) === person;

  /** Whom the first picture shows is the first in the script who can be meant. */
  function cast(role: Role, found: Person, seen: readonly Person[]): Person {
    const first = lead?.subject.kind === "person" ? [lead.subject.person] : strangers;
    const taken = [...known.values()];
    // Of some friends at a table nobody is the waiter.
    const { costume } = role.word.draws;
    const isOther = (one: Person) => !lead && costume !== undefined && one.costume !== costume;
    const free = first.find((one) => one.age === role.age && !taken.includes(one) && !isOther(one));
    return starred(free ?? { ...found, seed: seedOf(`${role.name} ${seed}`) }, stars, all(), seen);
  }

  /** Whoever has no part on a picture is somebody who was seen before, or a stranger. */
  function meet(found: Person, isFamiliar: boolean, seen: readonly Person[], isMet: boolean) {
    // Whoever comes over to chat does so with whom one saw before.
    const other =
      isMet && !found.species ? all().findLast((one) => !seen.includes(one)) : undefined;
    if (other) return other;
    const same = (isFamiliar ? all() : strangers).find(
      (one) => one.age === found.age && !seen.includes(one),
    );
    if (same) return same;
    const one = starred(found, stars, all(), seen);
    strangers.push(one);
    return one;
  }

  /** Gives everyone on a picture to the first of the roles who can be them. */
  function play(roles: readonly Role[], isDressed = false, isChanged = false, isMet = false) {
    const free = roles.filter(isOne);
    const seen: Person[] = [];
    function personFor(found: Person): Person {
      const role = free.find(({ age, word }) =>
        found.species ? word.draws.animal === found.species : age === found.age,
      );
      if (!role) return meet(found, roles.some(isFamily), seen, isMet);
      free.splice(free.indexOf(role), 1);
      const own = known.get(role);
      // "穿着西装" told again is the same suit.
      const isOther = isChanged || (isDressed && own?.costume !== found.costume);
      const changed = own && isOther ? { ...found, seed: own.seed, ...looksOf(own) } : own;
      const person = changed ?? cast(role, found, seen);
      known.set(role, person);
      return person;
    }
    return (found: Person) => {
      const person = personFor(found);
      seen.push(person);
      return person;
    };
  }

  /** "闺蜜" are two, but one of them where she speaks. */
  const speaking = ({ text }: Word) =>
    [`${text}说`, `${text}：`].some((said) => script?.includes(said));
  /** A doctor who is "he" later is a man from the beginning. */
  function aged(telling: Telling, roles: readonly Role[]): Telling {
    for (const word of telling.words) {
      const [first, other] = word.draws.people ?? [];
      const isAlone = telling.words.filter(({ kind }) => kind === "person").length === 1;
      const role =
        roles.find(({ name, word: { text } }) => [name, text].includes(word.text)) ??
        (isAlone ? roles[0] : undefined);
      if (first && role && isFamily(role) && known.size > 1) {
        const others = [...known.values()].map(({ age }) => age);
        const [one = first, ...rest] = new Set([...others, ...(word.draws.people ?? [])]);
        word.draws = { ...word.draws, people: [one, ...rest.slice(0, 2)] };
      }
      if (!first || (other && !speaking(word))) continue;
      const age = role && role.age !== "animal" && !other ? role.age : first;
      word.draws = { ...word.draws, people: [age] };
    }
    return telling;
  }

  /** Everyone has clothes or colours of their own, also where two emperors meet. */
  function unlike(telling: Telling, [role]: readonly Role[], from: number): Brief {
    const first = from + (seedOf(role?.name ?? "") % 97);
    const met = role && known.has(role) ? [] : [...known.values()];
    const twinsIn = ({ subject }: Brief) =>
      peopleOn(subject).filter((person, index, people) =>
        [...met, ...people.slice(0, index)].some((one) => isTwin(one, person)),
      ).length;
    let best = readBrief(telling, first);
    for (let turn = 1; turn < 6 && twinsIn(best) > 0; turn++) {
      const next = readBrief(telling, first + turn * 101);
      if (twinsIn(next) < twinsIn(best)) best = next;
    }
    return best;
  }

  return { play, aged, unlike, isHere };
}

/**
 * Gives each part of a script its picture. Everybody looks the same from one to the next, and place and hour
 * stay until others are named. `lead` is the picture that the film begins with.
 */
export function createCast(
  film: Pick<Film, "seed" | "script">,
  scene: string,
  lead?: Brief,
  stars: readonly Star[] = [],
) {
  // Goods are shown in a studio; stories about them play elsewhere.
  const hasPlace = lead && lead.subject.kind !== "thing";
  const seed = lead?.seed ?? film.seed;
  const isOld = isOldTimes(film.script ?? scene);
  const isTale = isPlayed(readBrief(scene, film.seed));
  const { play, aged, unlike, isHere } = createActors(film, lead, stars);
  const [coloured, holding] = [createColours(), createHands()];
  let place = hasPlace ? lead : placeOf(scene, seed, isOld);
  let before = lead;
  let isPlaceTold =
    hasPlace || readWish(beginningOf(scene)).words.some(({ kind }) => kind === "place");

  const pictureOf = (telling: Telling, roles: readonly Role[]) =>
    unlike(dressed(aged(telling, roles), roles, { isOld, isTale, room: place.room }), roles, seed);

  /** Everyone who is told of is there, also where two women could be one. */
  function missing(roles: readonly Role[], seen: readonly Person[]): Person[] {
    const left = roles.filter(
      (role) =>
        (isTale || role.age !== "animal") &&
        isOne(role) &&
        !seen.some((person) => isHere(person, role)),
    );
    return left.slice(0, 3).flatMap((role) => {
      const alone = { text: role.name, words: [role.word], deeds: [] };
      const { subject } = pictureOf(alone, [role]);
      return subject.kind === "person" ? play([role])(subject.person) : [];
    });
  }

  /** The people of a picture, each as they are known. Whoever speaks is alone on it. */
  function peopled(subject: Brief["subject"], beat: Beat): Brief["subject"] {
    if (subject.kind !== "person") return subject;
    const { text, roles, telling } = beat;
    const isAlone = isSpoken(beat);
    const isDressed = seenIn(telling).some(
      ({ kind, draws }) => kind === "clothing" && draws.costume,
    );
    const isMet = /^(?:chat|embrace|kiss|shake)$/.test(subject.pose) && !subject.beside?.[1];
    const played = play(roles, isDressed, changes.test(text), isMet);
    const person = played(subject.person);
    const named = isAlone ? [] : (subject.beside ?? []).map(played);
    const baby = subject.baby && played(subject.baby);
    // Whoever is given something by many stands next to the first of them.
    const others = isAlone ? [] : missing(roles, [person, ...named, ...(baby ? [baby] : [])]);
    // "小朋友们给老师送花" needs the teacher, however many children there are.
    const isMeant = (one: Person) => roles.some((role) => isOne(role) && isHere(one, role));
    // Whoever was only thought to be there makes room for them.
    const guests = named.filter((one) => !isMeant(one)).slice(others.length);
    const all = subject.acts
      ? [...named, ...others]
      : [...others, ...named.filter(isMeant), ...guests];
    const beside = all.length > 0 ? all.slice(0, 3) : undefined;
    // Alone they only have it.
    const pose = subject.pose === "give" && !subject.pet && !beside ? "carry" : subject.pose;
    return { ...subject, pose, person, baby, beside };
  }

  return (beat: Beat): Brief => {
    const { text, telling, roles } = beat;
    const words = seenIn(telling);
    if (atOwnHome.test(text)) place = atHome(place);
    const isView =
      (drawn(words, "setting") ?? drawn(words, "land")) !== undefined && wide.test(text);
    if (before && !isView && roles.length === 0 && !namesSubject(telling)) {
      // Birds fly over the place.
      const isAbove = words.some(({ kind, draws }) => kind === "animal" && draws.weather);
      const { weather } = readBrief(telling, seed);
      const isGone = telling.words.some(({ kind, isDenied }) => kind === "person" && isDenied);
      if (isAbove || isGone) return { ...before, subject: { kind: "view" }, weather };
      if (!/rain|snow/.test(drawn(words, "weather") ?? "")) return before;
      // Nobody sees from within a room that it begins to rain.
      const isUnseen = before.setting in indoors && before.room !== "window";
      return isUnseen
        ? { ...readBrief(`街上${text}`, seed), subject: { kind: "view" } }
        : { ...before, weather };
    }
    const read = pictureOf(holding(telling, roles, seed), roles);
    const found = isOld ? inOldTown(read) : read;
    const subject = settled(found.subject, place.room);
    const { pose, near } = subject.kind === "person" ? subject : {};
    // A table stands in the room that they are in, and a doctor who comes home is no hospital.
    const isNamed =
      isPlaced(words.filter(({ kind }) => kind !== "person")) &&
      (found.setting !== "room" || found.room !== undefined || !place.room);
    isPlaceTold ||= isNamed && words.some(({ kind }) => kind === "place");
    // Nobody rides on in the room that they were in before.
    const isInside = place.setting in indoors;
    const isOut = isInside && (outside.test(pose ?? "") || (near && isVehicle(near)));
    // Whoever cooks or writes does so in a room, if nobody said where.
    const isAtTable = pose && (poses[pose](0) as Pose).at !== undefined;
    if (isAtTable && !isNamed && !isPlaceTold && !isOld && !isInside) place = atHome(place);
    const isLeaving = isOut && !isNamed && pose === "ride";
    const { setting, land } = isLeaving
      ? readBrief("街上", seed)
      : isNamed || isOut || isView
        ? found
        : place;
    const isSame = setting === place.setting;
    // Whoever is given an apple needs no kitchen, and nobody lives in a restaurant.
    const isRoomKept = place.room || pose === "give" || /restaurant|tavern/.test(found.room ?? "");
    const isBlue = /蓝/.test(skyIn(telling)?.text ?? "");
    const seen: Brief = {
      ...found,
      subject: peopled(subject, beat),
      setting,
      land,
      room: isSame && !isNamed && isRoomKept ? place.room : found.room,
      mood: isBlue ? "day" : (drawn(words, "mood") ? found : place).mood,
      side: place.side,
      sign: isSame ? place.sign : found.sign,
      // A room keeps its colours, and so do goods.
      seed,
      ...coloured(found, place),
    };
    // The first picture stays what it is, whatever the script tells of it.
    // Whoever opened a door goes on in the room behind it.
    const isAtDoor = setting === "doorway" && place.setting in indoors;
    if (subject.kind !== "thing" && !isAtDoor && (before !== lead || !hasPlace)) place = seen;
    if (home.test(text) && !(place.setting in indoors)) place = atHome(place);
    before = seen;
    // Whoever is at home when it begins to rain sees that through a window.
    const isRainy = turning.test(text) && /rain|snow/.test(drawn(words, "weather") ?? "");
    if (setting === "room" && isRainy && /living|bedroom|^$/.test(seen.room ?? ""))
      return { ...seen, room: "window" };
    // Alone and together they are in the same room.
    return setting === "room" && !seen.room ? { ...seen, room: "living" } : seen;
  };
}

const atHome = (place: Brief): Brief => ({ ...place, setting: "room", land: [], room: undefined });
