import type { Person } from "../../figures/person";
import { type Brief, readBrief } from "../../picture/brief";
import { seedOf } from "../../renderer/random";
import { isVehicle } from "../../things/things";
import type { Role } from "../../words/people";
import { readWish, type Telling } from "../../words/readWish";
import { drawn, isOldTimes, namesSubject, seenIn } from "../../words/seen";
import type { Film } from "../order";
import type { Beat } from "./beats";
import { readScreenplay } from "./screenplay";

const changes = /换[上成]|变成|变为|化作|化成|穿上/;
/** Words for what can be seen without anyone in it. */
const wide = /远景|全景|整[条座片间]|天空|画面/;

/** What people wear where nothing is said of it. */
const clothes = ["毛衣", "衬衫", "风衣", "卫衣", "T恤", "休闲西装"];

/** "妈妈递给他" is not about a man: whoever is meant is known by their role. */
function withoutPronouns(telling: Telling): Telling {
  const words = telling.words.filter(({ text }) => !/^[他她它]$/.test(text));
  return words.some(({ kind }) => kind === "person") ? { ...telling, words } : telling;
}

/** Where a script begins. People of today talk at home, if it names no place. */
function placeOf(scene: string, seed: number, isOld: boolean): Brief {
  const found = readBrief(scene, seed);
  const words = seenIn(readWish(scene));
  const isNamed = drawn(words, "setting") !== undefined;
  const isOnTheWay = words.some(
    ({ part, draws: { thing } }) => part === "where" && thing && isVehicle(thing),
  );
  // Animals are at home outside.
  const isHuman = !words.some(({ kind }) => kind === "animal");
  const isTalk =
    isHuman && !isOld && readScreenplay(scene).shots.some(({ lines }) => lines.length > 0);
  return isTalk && !isNamed
    ? { ...found, setting: isOnTheWay ? "street" : "room", room: undefined }
    : found;
}

/**
 * Gives each part of a script its picture. Everybody looks the same from one to the next, and place and hour
 * stay until others are named. `lead` is the picture that the film begins with.
 */
export function createCast({ seed, script }: Film, scene: string, lead?: Brief) {
  // Goods are shown in a studio; stories about them play elsewhere.
  const hasPlace = lead && lead.subject.kind !== "thing";
  const isOld = isOldTimes(script ?? scene);
  let place = hasPlace ? lead : placeOf(scene, lead?.seed ?? seed, isOld);
  let before = lead;
  const known = new Map<Role, Person>();

  /** Whom the first picture shows is the first in the script who can be meant. */
  function cast(role: Role, found: Person): Person {
    const first = lead?.subject.kind === "person" ? lead.subject.person : undefined;
    const isFree = first?.age === role.age && ![...known.values()].includes(first);
    return isFree ? first : { ...found, seed: seedOf(`${role.name} ${seed}`) };
  }

  /** Gives everyone on a picture to the first of the roles who can be them. */
  function play(roles: readonly Role[], isChanged: boolean) {
    const free = [...roles];
    return (found: Person): Person => {
      const role = free.find(({ age }) => age === found.age);
      if (!role) return found;
      free.splice(free.indexOf(role), 1);
      const person = (!isChanged && known.get(role)) || cast(role, found);
      known.set(role, person);
      return person;
    };
  }

  /** What is told, and what people wear of whom nothing is said. */
  function dressed(telling: Telling, roles: readonly Role[]): Telling {
    const isTold = seenIn(telling).some(
      ({ kind, draws }) => draws.costume && (kind === "clothing" || kind === "person"),
    );
    if (isTold || roles.every(({ age }) => age === "animal")) return telling;
    const usual = isOld ? "汉服" : clothes[known.size % clothes.length]!;
    return { ...telling, words: [...telling.words, ...readWish(usual).words] };
  }

  /** Two women are two people, if one does something to the other. */
  function missing({ telling: { words }, roles }: Beat, seen: readonly Person[]): Person[] {
    const isShared = words.some(({ kind, part }) => kind === "person" && /object|for/.test(part));
    const left = roles.filter((role) => role.age !== "animal" && !isOn(seen, role));
    return left.slice(0, isShared ? 2 : 0).flatMap((role) => {
      const alone = { text: role.name, words: [role.word], deeds: [] };
      const { subject } = readBrief(dressed(alone, [role]), seedOf(role.name));
      return subject.kind === "person" ? play([role], false)(subject.person) : [];
    });
  }
  const isOn = (seen: readonly Person[], role: Role) => seen.some((one) => one === known.get(role));

  return (beat: Beat): Brief => {
    const { text, telling, roles, line } = beat;
    const words = seenIn(telling);
    const isView = drawn(words, "setting") !== undefined && wide.test(text);
    if (before && !isView && roles.length === 0 && !namesSubject(telling)) return before;
    const found = readBrief(dressed(withoutPronouns(telling), roles), place.seed);
    const { subject } = found;
    const played = play(roles, changes.test(text));
    const { setting, land } = drawn(words, "setting") ? found : place;
    const people = subject.kind === "person" ? [subject.person, ...(subject.beside ?? [])] : [];
    const [person, ...named] = people.slice(0, line ? 1 : undefined).map(played);
    const beside = line || !person ? [] : [...named, ...missing(beat, [person, ...named])];
    const seen: Brief = {
      ...found,
      ...(subject.kind === "person" &&
        person && {
          subject: { ...subject, person, beside: beside.length > 0 ? beside : undefined },
        }),
      setting,
      land,
      room: found.room ?? (setting === place.setting ? place.room : undefined),
      mood: drawn(words, "mood") ? found.mood : place.mood,
      side: place.side,
    };
    // The first picture stays what it is, whatever the script tells of it.
    if (subject.kind !== "thing" && (before !== lead || !hasPlace)) place = seen;
    before = seen;
    return seen;
  };
}
