import type { Person } from "../../figures/person";
import { type Brief, readBrief } from "../../picture/brief";
import { type Missing, undrawable } from "../../picture/canDraw";
import { peopleOn } from "../../picture/subject";
import type { Role } from "../../words/people";
import { readWish, type Telling, type Word } from "../../words/readWish";
import { isAlive } from "../../words/roles";
import { withoutCamera } from "./camera";
import { changeIn, stillIn } from "./changes";
import { suited } from "./context";
import { plainly } from "./plainWords";

/** What one picture shows on which all of a film is seen, who is there, and what it would lack. */
export interface Scene {
  telling: Telling;
  roles: readonly Role[];
  lacks?: Missing | undefined;
  /** What somebody does there without moving. */
  still?: Missing | undefined;
  /** Somebody does one thing after the other, which several pictures show better. */
  isInTurn?: boolean;
}

/** All that a script tells beside its lines, as a drawing would show it. */
export function sceneOf(told: string, all: readonly Role[], isTalk: boolean): Scene {
  const text = plainly(withoutCamera(told)).replace(/[，。\s]+$/, "");
  const telling = readWish(text);
  // Of "夫妻俩" nobody is the first.
  const roles = all.filter(({ word }) => (word.draws.people?.length ?? 1) < 2 && word.count < 2);
  for (const word of telling.words) {
    const { age = "animal" } = roles.find(({ name }) => name === word.text) ?? {};
    if (age !== "animal") word.draws = { ...word.draws, people: [age] };
  }
  suited(telling);
  const brief = readBrief(telling, 0);
  // "镜头推近" shows nothing by itself.
  const isEmpty = told !== "" && text === "";
  const lacks =
    (isEmpty ? { name: told, at: 0 } : changeIn(telling, brief)) ??
    undrawable(telling) ??
    absentFrom(
      brief,
      roles.filter((role) => !isSameAs(role, telling)),
      isTalk,
    );
  const still = isTalk ? undefined : stillIn(telling, brief);
  return { telling, roles, lacks, still, isInTurn: isInTurn(telling, isTalk) };
}

/**
 * "儿子骑车，儿子摔倒了": nobody does both at once, cries while somebody cheers them up, or eats what is still cooked.
 * Whoever talks does so all the time.
 */
function isInTurn({ text, words, deeds }: Telling, isTalk: boolean): boolean {
  let who: Word | undefined;
  const done = words.flatMap((word) => {
    if (isAlive(word) && word.part === "subject") who = word;
    const { pose = "walk", play, smile } = word.draws;
    const told = text.slice(word.at, word.at + word.text.length + 1);
    const isEvent = /(?:了|起来)./.test(`${told}。`);
    const feels = smile !== undefined && isEvent && (smile > 0.3 ? "smile" : "frown");
    const does = /^(?:walk|run)$/.test(pose) ? feels : pose;
    const deed = deeds.find(({ act }) => act === word);
    const by = (deed?.who ?? who)?.text;
    const what = deed?.what?.text ?? "";
    const weeps = play === "weep" || does === "frown";
    return does ? [{ by, does, what, all: word.text + what, isEvent, weeps }] : [];
  });
  return done.some((next, index) =>
    done.slice(0, index).some((one) => {
      const isOther = one.does !== next.does;
      if (one.by !== next.by)
        return one.weeps !== next.weeps || (isOther && next.what && one.all.endsWith(next.what));
      const isOver = isTalk ? one.isEvent && next.does !== "smile" : next.isEvent;
      return isOver && isOther && (next.does !== "smile" || one.weeps);
    }),
  );
}

/** "飞天仙女" is one. */
const isSameAs = ({ name }: Role, { text, words }: Telling) =>
  words.some((word) => word.kind === "person" && text.includes(word.text + name));

/** Whoever is told of, but not on the picture. */
function absentFrom(
  { subject }: Brief,
  roles: readonly Role[],
  isTalk: boolean,
): Missing | undefined {
  const baby = subject.kind === "person" ? [subject.baby ?? []].flat() : [];
  const people = [...peopleOn(subject), ...baby];
  const one = roles.find(
    (role) =>
      (role.age !== "animal" || isTalk) && placeOnPicture(role, roles, people) === undefined,
  );
  const speaks = one?.age === "animal" ? "说话" : "";
  return one && { name: one.name + speaks, at: one.word.at, kind: "person" };
}

/** Which of the people on a picture somebody is, by their age. */
export function placeOnPicture(
  role: Role,
  roles: readonly Role[],
  people: readonly Person[],
): number | undefined {
  const isAlike = ({ age }: { age: Role["age"] }) => age === role.age;
  const places = people.flatMap((one, index) => (isAlike(one) ? [index] : []));
  return places[roles.filter(isAlike).indexOf(role)];
}
