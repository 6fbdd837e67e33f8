import { isChild, type Person } from "../../figures/person";
import { type Brief, readBrief, withShot } from "../../picture/brief";
import { isSeenWhole } from "../../picture/doing";
import { hiddenOn } from "../../picture/sight";
import { isClose, peopleOn } from "../../picture/subject";
import { indoors } from "../../places/indoors";
import type { Colour } from "../../renderer/colour";
import { range } from "../../renderer/curves";
import { isVehicle, type ThingName } from "../../things/things";
import type { Role } from "../../words/people";
import { readWish, type Telling } from "../../words/readWish";
import { drawn, isOldTimes, namesSubject, seenIn } from "../../words/seen";
import type { Film } from "../order";
import { type Beat, isSpoken, lasting } from "../scripts/beats";
import { placeOnPicture, type Scene } from "../scripts/onePicture";
import { createActors, isOne, type Star } from "./actors";
import {
  beginningOf,
  home,
  inOldTown,
  isAtTable,
  isOutside,
  isPlaced,
  isPlayed,
  isWithin,
  outside,
  placeOf,
} from "./beginning";
import { createHands, dressed } from "./belongings";

const changes = /换[上成]|变成|变为|化作|化成|穿上/;

/** Words for what can be seen without anyone in it. */
const wide = /远景|全景|整[条座片间]|天空|画面/;

/** What each thing is coloured with, chosen once. */
function createColours() {
  const goods = new Map<ThingName, Pick<Brief, "colours"> & { tint?: Colour }>();
  return ({ subject, colours }: Brief, place: Brief) => {
    if (subject.kind !== "thing") return { colours: place.colours };
    const { thing, tint } = subject;
    const first = goods.get(thing) ?? { colours, tint };
    const own = { ...first, tint: tint ?? first.tint };
    goods.set(thing, own);
    return { colours: own.colours, subject: { ...subject, tint: own.tint } };
  };
}

/**
 * Gives each part of a script its picture. Everybody looks the same from one to the next, and place and hour
 * stay until others are named. `lead` is the picture that the film begins with.
 */
export function createCast(
  film: Sized & Pick<Film, "script">,
  scene: string,
  lead?: Brief,
  stars: readonly Star[] = [],
) {
  // Goods are shown in a studio; stories about them play elsewhere.
  const hasPlace = lead && lead.subject.kind !== "thing";
  const seed = lead?.seed ?? film.seed;
  const isOld = isOldTimes(film.script ?? scene);
  const isTale = isPlayed(readBrief(scene, film.seed));
  const { play, familiar, aged, unlike, isHere } = createActors(film, lead, stars);
  const [coloured, holding] = [createColours(), createHands()];
  let place = hasPlace ? lead : placeOf(beginningOf(scene), seed, isOld);
  let before = lead;
  let shown: { scene: Scene; whole: Brief; near?: Brief } | undefined;
  let isPlaceTold =
    hasPlace || readWish(beginningOf(scene)).words.some(({ kind }) => kind === "place");

  const pictureOf = (telling: Telling, roles: readonly Role[]) => {
    const times = { isOld, isTale, room: place.room ?? place.setting };
    return unlike(dressed(aged(telling, roles), roles, times), roles, seed);
  };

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

  /** A cat that came onto the sofa sleeps there. */
  function onSeat(subject: Brief["subject"]): Brief["subject"] {
    const last = before?.subject;
    const isThere =
      subject.kind === "animal" && last?.kind === "animal" && subject.animal === last.animal;
    return isThere && !subject.on && !subject.runs ? { ...subject, on: last.on } : subject;
  }

  /** The people of a picture, each as they are known. Whoever speaks is alone on it, but "学生们" speak together. */
  function peopled(subject: Brief["subject"], beat: Beat): Brief["subject"] {
    if (subject.kind !== "person") return onSeat(subject);
    const { text, roles, telling } = beat;
    const isAlone = isSpoken(beat) && roles.length < 2 && !roles.some(({ word }) => word.count > 1);
    const isDressed = seenIn(telling).some(
      ({ kind, draws }) => kind === "clothing" && draws.costume,
    );
    const played = play(roles, isDressed, changes.test(text));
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
    const { pose } = subject;
    const last = before?.subject.kind === "person" ? before.subject : undefined;
    // Whoever lay on their desk sleeps there.
    const isAsleep = pose === "sleep" && last?.person === person && last.pose === "doze";
    return { ...subject, pose: isAsleep ? "doze" : pose, person, baby, beside };
  }

  /** Everyone on it as they were seen before. */
  function knownOn(brief: Brief, { roles }: Scene): Brief {
    const { subject } = brief;
    if (subject.kind !== "person") return brief;
    const people = [...peopleOn(subject)];
    for (const role of roles) {
      const place = placeOnPicture(role, roles, people);
      const one = place === undefined ? undefined : people[place];
      // How somebody feels is told anew.
      if (one) people[people.indexOf(one)] = { ...play([role])(one), feels: one.feels };
    }
    const [person = subject.person, ...beside] = people.map((one, index) =>
      peopleOn(subject)[index] === one ? familiar(one, people) : one,
    );
    return { ...brief, subject: { ...subject, person, ...(subject.beside && { beside }) } };
  }

  return (beat: Beat): Brief => {
    const { text, telling, roles, scene } = beat;
    if (scene) {
      if (shown?.scene !== scene)
        shown = { scene, whole: knownOn(inSight(scene.telling, film, isOld, shown?.whole), scene) };
      const { whole } = shown;
      if (!isSpoken(beat)) return whole;
      shown.near ??= nearerOn(whole, scene.telling, film);
      return withSpeaker(shown.near, scene, roles);
    }
    const words = seenIn(telling);
    const isView =
      (drawn(words, "setting") ?? drawn(words, "land")) !== undefined && wide.test(text);
    if (before && !isView && roles.length === 0 && !namesSubject(telling)) return before;
    const read = pictureOf(holding(telling, roles, seed), roles);
    const found = isOld ? inOldTown(read) : read;
    const { subject } = found;
    const { pose, near: vehicle } = subject.kind === "person" ? subject : {};
    // A table stands in the room that they are in, and a doctor who comes home is no hospital.
    const isNamed =
      isPlaced(words.filter(({ kind }) => kind !== "person")) &&
      !(found.setting === "shopfront" && isWithin(found.setting, place.setting)) &&
      (found.setting !== "room" || found.room !== undefined || !place.room);
    isPlaceTold ||= isNamed && words.some(({ kind }) => kind === "place");
    // Nobody rides on in the room that they were in before.
    const isInside = place.setting in indoors;
    const isOut = isInside && (outside.test(pose ?? "") || isVehicle(vehicle));
    // Whoever cooks or writes does so in a room, if nobody said where, and nobody in a picture of a table.
    const isAnywhere = !isNamed && !isPlaceTold && !isOld && !isInside;
    if (isAtTable(pose) && (isAnywhere || place.setting === "table")) place = atHome(place);
    const { setting, land } = isNamed || isOut || isView ? found : place;
    const isSame = setting === place.setting;
    // Whoever is given an apple needs no kitchen, and nobody lives in a restaurant.
    const isRoomKept = place.room || pose === "give" || /restaurant|tavern/.test(found.room ?? "");
    const seen: Brief = {
      ...found,
      subject: peopled(subject, beat),
      setting,
      land,
      room: isSame && !isNamed && isRoomKept ? place.room : found.room,
      mood: (drawn(words, "mood") ? found : place).mood,
      side: place.side,
      ...(isSame && { sign: place.sign, sells: place.sells }),
      // A room keeps its colours, and so do goods.
      seed,
      ...coloured(found, place),
    };
    // The first picture stays what it is, whatever the script tells of it.
    if (subject.kind !== "thing" && (before !== lead || !hasPlace)) place = seen;
    if (home.test(text) && !(place.setting in indoors)) place = atHome(place);
    before = seen;
    // Alone and together they are in the same room.
    return setting === "room" && !seen.room ? { ...seen, room: "living" } : seen;
  };
}

/** The same people from nearer, if one still sees all of it then. A cat at their feet would be as large as they are. */
function nearerOn(brief: Brief, telling: Telling, film: Sized): Brief {
  const near = withShot(brief, "half");
  const isSmall = peopleOn(brief.subject).map(({ age }) => isChild(age));
  // Of a child beside a grown-up there would be only a head.
  const isWide =
    (brief.subject.kind === "person" && brief.subject.pet !== undefined) ||
    new Set(isSmall).size > 1;
  return isWide || isHiddenOn(near, telling, film) ? brief : near;
}

function withSpeaker(brief: Brief, { roles }: Scene, [speaker]: readonly Role[]): Brief {
  const { subject } = brief;
  if (subject.kind !== "person" || !speaker) return brief;
  const place = placeOnPicture(speaker, roles, peopleOn(subject));
  return { ...brief, subject: { ...subject, speaker: place } };
}

/** Before a film is ordered it has no size, and nobody waits for that. */
const isHiddenOn = (brief: Brief, telling: Telling, { width, height }: Sized) =>
  width !== undefined &&
  height !== undefined &&
  hiddenOn(brief, telling, width, height) !== undefined;

/** So many ways to lay a picture out are tried. */
const WAYS = 8;

/** One person as near as one has to be to see what their hands do. */
function withHands(brief: Brief): Brief {
  const { subject } = brief;
  if (subject.kind !== "person") return brief;
  const { pose, legs, near, pet, baby, beside, laid, holds, shot } = subject;
  const isWide =
    isSeenWhole(pose) ||
    [legs, near, pet, baby, beside, laid?.[0]].some(Boolean) ||
    /🪁|🎈/u.test(holds ?? "");
  return isWide && !isClose(shot) ? brief : withShot(brief, "half");
}

/** All of a script as one picture, on which nothing hides what its words name. It is where it was `before`. */
function inSight(telling: Telling, film: Sized, isOld: boolean, before?: Brief): Brief {
  const words = seenIn(telling);
  const isOut = before && before.setting in indoors && isOutside(words, telling.text);
  const isElsewhere = isOut || isPlaced(words) || home.test(telling.text);
  const wayOf = (way: number): Brief => {
    const own = film.seed + way * 1009;
    const last = isElsewhere ? undefined : before;
    const { setting, land, room } = last ?? placeOf(telling.text, own, isOld);
    const isAnyRoom = setting === "room" && !room;
    const read = readBrief(telling, own);
    const brief = way < WAYS / 2 && !drawn(words, "shot", "view") ? withHands(read) : read;
    return {
      ...brief,
      // Of snow alone one sees no more than that.
      ...(words.every(({ kind }) => lasting.has(kind)) && { subject: { kind: "view" } }),
      // A room keeps its colours, and the hour is that of the picture before.
      ...(last && { seed: last.seed, colours: last.colours, side: last.side }),
      ...(last && !drawn(words, "mood") && { mood: last.mood }),
      setting,
      land,
      room: isAnyRoom ? "living" : room,
    };
  };
  return wayOf(range(WAYS).find((way) => !isHiddenOn(wayOf(way), telling, film)) ?? 0);
}

type Sized = Pick<Film, "seed"> & Partial<Pick<Film, "width" | "height">>;

const atHome = (place: Brief): Brief => ({ ...place, setting: "room", land: [], room: undefined });
