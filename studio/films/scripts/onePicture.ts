import type { Person } from "../../figures/person";
import { readBrief } from "../../picture/brief";
import { undrawable } from "../../picture/canDraw";
import { peopleOn } from "../../picture/subject";
import type { Role } from "../../words/people";
import { readWish, type Telling } from "../../words/readWish";
import { fateIn, isFalling } from "../fates";
import { withoutCamera } from "./camera";
import { plainly } from "./clauses";
import { suited } from "./context";

/** What one picture shows on which all of a film is seen, and who is there. */
export interface Scene {
  telling: Telling;
  roles: readonly Role[];
}

/** Something happens after something else, or elsewhere. */
const later =
  /然后|接着|随后|最后(?![一的])|后来|突然|忽然|终于|[下刮]起|学会|第二天|切[到换]|转场|[抱带送走跑飞][着了]?回|，\p{Script=Han}[好完](?!的)/u;

/** What a script tells beside its lines, if one picture shows all of it, as a drawing would. */
export function sceneOf(told: string, all: readonly Role[], isTalk: boolean): Scene | undefined {
  const text = plainly(withoutCamera(told)).replace(/[，。\s]+$/, "");
  const telling = readWish(text);
  const isStory = (!isTalk && later.test(told)) || isFalling(telling) || fateIn(telling);
  // Of "夫妻俩" nobody is the first.
  const roles = all.filter(({ word }) => (word.draws.people?.length ?? 1) < 2 && word.count < 2);
  for (const word of telling.words) {
    const { age = "animal" } = roles.find(({ name }) => name === word.text) ?? {};
    if (age !== "animal") word.draws = { ...word.draws, people: [age] };
  }
  suited(telling);
  if (isStory || undrawable(telling)) return undefined;
  const { subject } = readBrief(telling, 0);
  const people = [
    ...peopleOn(subject),
    ...(subject.kind === "person" ? [subject.baby ?? []].flat() : []),
  ];
  const isThere = (one: Role) =>
    (one.age === "animal" && !isTalk) || placeOnPicture(one, roles, people) !== undefined;
  return subject.kind !== "view" && roles.every(isThere) ? { telling, roles } : undefined;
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
