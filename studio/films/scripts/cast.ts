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
import { type Beat, isSpoken, turning } from "./beats";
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

/** Whoever feeds birds from a bench leaves it: on a table they would be a meal. */
function settled(subject: Brief["subject"]): Brief["subject"] {
  if (subject.kind === "person" && subject.pose === "feed") return { ...subject, legs: undefined };
  // Whoever gets something from a dog comes down to it.
  if (subject.kind === "person" && subject.fetched && subject.pose === "rest")
    return { ...subject, pose: "squat" };
  // Whoever comes home to pat their dog has come down to it.
  if (subject.kind === "person" && subject.pose === "walk" && subject.legs === "squat")
    return { ...subject, pose: "squat", legs: undefined };
  // A bowl that nobody has a table for would be on the ground.
  if (subject.kind === "person" && subject.holds && holdOf(subject.holds).grip === "table") {
    const { at, on, grip } = poses[subject.pose](0) as Pose;
    if (!at && !on && !grip && !subject.legs && !subject.acts) return { ...subject, pose: "carry" };
  }
  // Small ones have room in somebody's arms.
  if (subject.kind === "person" && subject.pose === "hug" && subject.near?.startsWith("beast"))
    return { ...subject, holds: subject.near, near: undefined };
  const isBlocked =
    subject.kind === "animal" &&
    subject.beside?.some((name) => isBig(name) && !name.startsWith("beast"));
  return isBlocked ? { ...subject, runs: false } : subject;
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

const isSporty = ({ draws }: Word) => draws.costume === "sport";

/** What can pass from hand to hand. */
const isGift = ({ kind, part, draws }: Word) =>
  draws.thing !== undefined &&
  !isBig(draws.thing) &&
  /food|thing|plant/.test(kind ?? "") &&
  !/where|of/.test(part);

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
  whole
    .replace(arrivals, "")
    .split(/(?<=[，。！？；\n])/)
    .filter((clause, index) => !isLater(clause, index))
    .join("");

/** Where a script begins. People of today are at home, if it names no place and nothing that is done outside. */
function placeOf(whole: string, seed: number, isOld: boolean): Brief {
  const scene = beginningOf(whole);
  const found = readBrief(scene, seed);
  const words = seenIn(readWish(scene));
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
  const isPeopled = words.some(({ kind }) => kind === "person");
  // Nobody trains on a stage, or at home.
  const isTraining =
    (found.setting === "stage" || words.some((word) => word.kind === "person" && isSporty(word))) &&
    !isOutside &&
    !isUnderSky &&
    !isPlaced(words);
  if (isTraining) return readBrief(`健身房里，${scene}`, seed);
  // Whoever writes or cooks is in a room, also at New Year.
  const isAtTable = words.some(({ draws: { pose } }) => pose && (poses[pose](0) as Pose).at);
  const isNamed = isAtTable
    ? words.some(({ kind, draws: { setting } }) => kind === "place" && setting)
    : isPlaced(words);
  const isHome =
    !isOld &&
    (!(found.setting in indoors) ||
      isOnTheWay ||
      (isTalk && /^(?:studio|stage)$/.test(found.setting))) &&
    !isNamed &&
    (isTalk || isPeopled) &&
    // Animals are at home outside, but for the night.
    (found.mood === "night" || words.every(({ kind }) => kind !== "animal")) &&
    !(isUnderSky || (isOutside && !isTalk && !isAtTable));
  if (isHome) return { ...found, setting: isOnTheWay ? "street" : "room", room: undefined };
  // Dishes are on a table.
  const isDish =
    found.subject.kind === "thing" &&
    /studio|canvas/.test(found.setting) &&
    words.find(({ draws }) => draws.thing)?.kind === "food";
  if (isDish) return readBrief(`餐桌上，${scene}`, seed);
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

/**
 * Gives each part of a script its picture. Everybody looks the same from one to the next, and place and hour
 * stay until others are named. `lead` is the picture that the film begins with.
 */
export function createCast(
  { seed, script }: Pick<Film, "seed" | "script">,
  scene: string,
  lead?: Brief,
  stars: readonly Star[] = [],
) {
  // Goods are shown in a studio; stories about them play elsewhere.
  const hasPlace = lead && lead.subject.kind !== "thing";
  const isOld = isOldTimes(script ?? scene);
  const isTale = isPlayed(readBrief(scene, seed));
  let place = hasPlace ? lead : placeOf(scene, lead?.seed ?? seed, isOld);
  let before = lead;
  let isPlaceTold =
    hasPlace || readWish(beginningOf(scene)).words.some(({ kind }) => kind === "place");
  const known = new Map<Role, Person>();
  /** Who was seen before they were named: "夫妻俩看电视", then "妻子：…". */
  const strangers: Person[] = [];
  /** What each thing is coloured with, chosen once. */
  const goods = new Map<ThingName, Pick<Brief, "colours"> & { tint?: Colour }>();
  function coloured({ subject, colours }: Brief) {
    // "红围巾" has a colour of its own.
    if (subject.kind === "animal" && subject.outfit) return { colours };
    if (subject.kind !== "thing") return { colours: place.colours };
    const { thing, tint } = subject;
    const first = goods.get(thing) ?? { colours, tint };
    const own = { ...first, tint: tint ?? first.tint };
    goods.set(thing, own);
    return { colours: own.colours, subject: { ...subject, tint: own.tint } };
  }

  /** Whom the first picture shows is the first in the script who can be meant. */
  function cast(role: Role, found: Person, seen: readonly Person[]): Person {
    const first = lead?.subject.kind === "person" ? [lead.subject.person] : strangers;
    const taken = [...known.values()];
    // Of some friends at a table nobody is the waiter.
    const { costume } = role.word.draws;
    const isOther = (one: Person) => !lead && costume !== undefined && one.costume !== costume;
    const free = first.find((one) => one.age === role.age && !taken.includes(one) && !isOther(one));
    const person = free ?? { ...found, seed: seedOf(`${role.name} ${seed}`) };
    return starred(person, stars, [...taken, ...strangers], seen);
  }

  /** Gives everyone on a picture to the first of the roles who can be them. */
  function play(roles: readonly Role[], isDressed: boolean, isChanged = false) {
    const free = roles.filter(isOne);
    const seen: Person[] = [];
    return (found: Person): Person => {
      const role = free.find(({ age, word }) =>
        found.species ? word.draws.animal === found.species : age === found.age,
      );
      if (!role) {
        const met = roles.some(isFamily) ? [...known.values(), ...strangers] : strangers;
        const same = met.find((one) => one.age === found.age && !seen.includes(one));
        const one = same ?? starred(found, stars, [...known.values(), ...strangers], seen);
        if (!same) strangers.push(one);
        seen.push(one);
        return one;
      }
      free.splice(free.indexOf(role), 1);
      const own = known.get(role);
      // "穿着西装" told again is the same suit.
      const isOther = isChanged || (isDressed && own?.costume !== found.costume);
      const person = own
        ? isOther
          ? { ...found, seed: own.seed, ...looksOf(own) }
          : own
        : cast(role, found, seen);
      known.set(role, person);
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
      const role = roles.find(({ name, word: { text } }) => [name, text].includes(word.text));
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

  /** What is told, and what people wear for it. */
  function dressed(telling: Telling, roles: readonly Role[]): Telling {
    // Long ago nobody wore what sellers wear today.
    const isOf = ({ kind, draws: { costume, room } }: Word) =>
      kind === "clothing" ||
      // Nobody trains in a pullover.
      (kind === "place" && room === "gym") ||
      (kind === "act" && costume !== undefined) ||
      (kind === "person" && !(isOld && modern.test(costume ?? "")));
    const isTold = seenIn(telling).some((word) => word.draws.costume && isOf(word));
    // Nobody stands at a stove in their best suit.
    const isCook = telling.words.some(
      ({ kind, draws: { pose, thing } }) =>
        kind === "act" &&
        (pose === "cook" || /^(?:wok|grill|oven|kneading|dumplings|cutting)$/.test(thing ?? "")),
    );
    // Neither does the owner of a shop, or anybody who sells fruit.
    const isShop = /shop|restaurant|tavern|cafe|salon/.test(place.room ?? "");
    for (const word of telling.words) {
      const { draws, text } = word;
      const isSeller =
        (isShop && /老板|店长/.test(text)) ||
        telling.deeds.some(({ who, what }) => who === word && what?.kind === "food");
      if (draws.costume === "suit" && isSeller) word.draws = { ...draws, costume: "apron" };
    }
    const isWorn = seenIn(telling).some(({ kind, draws }) => kind === "clothing" && draws.costume);
    if (isCook && !isWorn && !isOld)
      return { ...telling, words: [...telling.words, ...readWish("围裙").words] };
    // Nobody rides in a long skirt.
    const isRide = telling.words.some(({ draws }) => draws.pose === "ride");
    if (isRide && !isWorn && !isOld) {
      for (const { kind, draws } of telling.words) if (kind === "place") draws.costume = undefined;
      return { ...telling, words: [...telling.words, ...readWish("T恤").words] };
    }
    // Nobody is in the snow in their vest.
    const isCold = telling.words.some(({ draws }) => draws.setting === "snow");
    if (isCold && !isWorn && !isOld && telling.words.some(isSporty))
      return { ...telling, words: [...telling.words, ...readWish("羽绒服").words] };
    const isAnimal = roles.every(({ age }) => age === "animal");
    if (isTold || (isAnimal && !isTale)) return telling;
    const usual = isAnimal ? "T恤" : isOld ? "汉服" : "";
    return { ...telling, words: [...telling.words, ...readWish(usual).words] };
  }

  /** Everyone has clothes or colours of their own, also where two emperors meet. */
  function unlike(telling: Telling, [role]: readonly Role[]): Brief {
    const first = place.seed + (seedOf(role?.name ?? "") % 97);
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

  /** Everyone who is told of is there, also where two women could be one. */
  function missing({ roles }: Beat, seen: readonly Person[]): Person[] {
    const left = roles.filter(
      (role) => (isTale || role.age !== "animal") && isOne(role) && !isOn(seen, role),
    );
    return left.slice(0, 3).flatMap((role) => {
      const alone = { text: role.name, words: [role.word], deeds: [] };
      const { subject } = unlike(dressed(aged(alone, [role]), [role]), [role]);
      return subject.kind === "person" ? play([role], false)(subject.person) : [];
    });
  }

  /** What each has in their hands from one picture to the next: "撑着伞". */
  const hands = new Map<Role | undefined, readonly Word[]>();
  /** It stays there, unless that keeps them from what they do next. */
  function holding(telling: Telling, [role, other]: readonly Role[], seed: number): Telling {
    const held = telling.deeds.findLast(
      ({ act, what = act }) => what.draws.thing || (what.draws.animal && hasInHand.test(act.text)),
    );
    if (held) {
      const { act, what = act } = held;
      const colours = telling.words.filter((word) => word.kind === "colour" && word.of === what);
      hands.set(role, hasInHand.test(act.text) ? [...new Set([...colours, act, what])] : []);
    }
    const gift = telling.deeds.find(({ act, what }) => act.draws.pose === "give" && what)?.what;
    if (gift && isGift(gift) && other) {
      const { words } = readWish(`拿着${gift.text}`);
      const colours = telling.words.filter(({ kind, of }) => kind === "colour" && of === gift);
      hands.set(other, [...words, ...colours]);
    }
    const isBusy = telling.deeds.some(
      ({ act: { draws } }) => draws.sleeps || draws.play === "run" || handy.test(draws.pose ?? ""),
    );
    const isTold = ({ text }: Word) => telling.words.some((word) => word.text === text);
    const had = held || isBusy ? [] : (hands.get(role) ?? []);
    const kept = had.some(isTold) ? [] : had;
    const whole = { ...telling, words: [...telling.words, ...kept] };
    return kept.length > 0 && !undrawable(telling, readBrief(whole, seed)) ? whole : telling;
  }

  const isOn = (seen: readonly Person[], role: Role) => seen.some((one) => one === known.get(role));

  return (beat: Beat): Brief => {
    const { text, telling, roles } = beat;
    const isAlone = isSpoken(beat);
    const words = seenIn(telling);
    const isView =
      (drawn(words, "setting") ?? drawn(words, "land")) !== undefined && wide.test(text);
    if (before && !isView && roles.length === 0 && !namesSubject(telling)) {
      // Birds fly over the place.
      const isAbove = words.some(({ kind, draws }) => kind === "animal" && draws.weather);
      const { weather } = readBrief(telling, place.seed);
      return isAbove ? { ...before, subject: { kind: "view" }, weather } : before;
    }
    const told = holding(telling, roles, place.seed);
    const read = unlike(dressed(aged(told, roles), roles), roles);
    const found = isOld ? inOldTown(read) : read;
    const subject = settled(found.subject);
    const isDressed = words.some(({ kind, draws }) => kind === "clothing" && draws.costume);
    const played = play(roles, isDressed, changes.test(text));
    // Nobody rides on in the room that they were in before.
    const isOut =
      subject.kind === "person" &&
      (outside.test(subject.pose) || (subject.near && isVehicle(subject.near))) &&
      place.setting in indoors;
    // A table stands in the room that they are in.
    const isRoomNamed = found.setting !== "room" || found.room || !place.room;
    // A doctor who comes home is no hospital.
    const isNamed = isPlaced(words.filter(({ kind }) => kind !== "person")) && isRoomNamed;
    isPlaceTold ||= isNamed && words.some(({ kind }) => kind === "place");
    // Whoever cooks or writes does so in a room, if nobody said where.
    const isAtHome =
      !isNamed &&
      !isPlaceTold &&
      !isOld &&
      subject.kind === "person" &&
      (poses[subject.pose](0) as Pose).at !== undefined &&
      !(place.setting in indoors);
    if (isAtHome) place = { ...place, setting: "room", land: [], room: undefined };
    const isGiving = subject.kind === "person" && subject.pose === "give";
    const { setting, land } = isNamed || isOut || isView ? found : place;
    const people = peopleOn(subject);
    const [person, ...named] = people.slice(0, isAlone ? 1 : undefined).map(played);
    const baby = subject.kind === "person" && subject.baby ? played(subject.baby) : undefined;
    const met = [person, ...named, baby].filter((one) => one !== undefined);
    // Whoever is given something by many stands next to the first of them.
    const others = isAlone || !person ? [] : missing(beat, met);
    const isTheirs = subject.kind === "person" && subject.acts !== undefined;
    // "小朋友们给老师送花" needs the teacher, however many children there are.
    const isMeant = (one: Person) => roles.some((role) => isOne(role) && known.get(role) === one);
    const all = isTheirs
      ? [...named, ...others]
      : [
          ...others,
          ...named.filter(isMeant),
          // Whoever was only thought to be there makes room for them.
          ...named.filter((one) => !isMeant(one)).slice(others.length),
        ];
    const beside = isAlone ? [] : all.slice(0, 3);
    const seen: Brief = {
      ...found,
      subject,
      setting,
      land,
      // Whoever is given an apple needs no kitchen, and nobody lives in a restaurant.
      room:
        setting === place.setting &&
        !isNamed &&
        (place.room || isGiving || /restaurant|tavern/.test(found.room ?? ""))
          ? place.room
          : found.room,
      mood: /蓝/.test(skyIn(telling)?.text ?? "")
        ? "day"
        : drawn(words, "mood")
          ? found.mood
          : place.mood,
      side: place.side,
      sign: setting === place.setting ? place.sign : found.sign,
      // A room keeps its colours, and so do goods.
      seed: place.seed,
      ...coloured(found),
      ...(subject.kind === "person" &&
        person && {
          subject: {
            ...subject,
            // Alone they only have it.
            pose: isGiving && !subject.pet && beside.length === 0 ? "carry" : subject.pose,
            person,
            baby,
            beside: beside.length > 0 ? beside : undefined,
          },
        }),
    };
    // The first picture stays what it is, whatever the script tells of it.
    // Whoever opened a door goes on in the room behind it.
    const isAtDoor = setting === "doorway" && place.setting in indoors;
    if (subject.kind !== "thing" && !isAtDoor && (before !== lead || !hasPlace)) place = seen;
    if (home.test(text) && !(place.setting in indoors))
      place = { ...place, setting: "room", land: [], room: undefined };
    before = seen;
    // Alone and together they are in the same room.
    return setting === "room" && !seen.room ? { ...seen, room: "living" } : seen;
  };
}
