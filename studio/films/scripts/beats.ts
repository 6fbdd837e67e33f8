import type { Kind } from "../../words/meanings";
import { createPeople, isNarrator, type People, type Role } from "../../words/people";
import { readWish, type Telling } from "../../words/readWish";
import { namesSubject } from "../../words/seen";
import type { Line, Shot } from "./screenplay";

/** A part of a script: something that happens, or something that is said. */
export interface Beat {
  text: string;
  telling: Telling;
  /** Who is there, the one that acts or speaks first. */
  roles: readonly Role[];
  line?: Line;
  /** What is to be read meanwhile. */
  title?: string;
}

/** Longer than this nobody looks at one picture; then it is seen from nearer. */
export const longest = 4.4;

/** What happens in a shot comes before what is said in it. */
export function beatsOf(scene: string, shots: readonly Shot[]): Beat[] {
  const lines = shots.flatMap((shot) => shot.lines);
  const told = lines.map(({ told, words }) => `${told.replace(/说：$/, "：")}“${words}”`);
  const people = createPeople([scene, ...shots.map(({ text }) => text), ...told].join("\n"));
  return shots.flatMap(({ text, lines }) => {
    const moments = momentsIn(text).map((moment) => seenIn(people, moment));
    const shot = moments.at(-1) ?? seenIn(people, text);
    // "办公室，白天" only tells where they speak.
    const isWhere = shot.telling.words.every(({ part }) => part === "where");
    const isPlace = isWhere || (shot.roles.length === 0 && !namesSubject(shot.telling));
    const isSeen = text !== "" && !(isPlace && lines.length > 0);
    const told = lines.map((line) =>
      line.isWritten ? { ...shot, title: line.words } : spoken(people, line, shot),
    );
    return [...(isSeen ? moments : []), ...told];
  });
}

/** "两人" are those who were named last. */
function seenIn(people: People, text: string): Beat {
  const [one, other] = people.latest();
  const named =
    one && other ? text.replace(/[两二俩]人|[他她]们/, `${other.name}和${one.name}`) : text;
  // "它" is the animal that was met last.
  const telling = people.read(one?.age === "animal" ? named.replace(/它(?!们)/, one.name) : named);
  return { text, telling, roles: people.rolesIn(telling) };
}

/** Tells of who is there already: "小狗趴在旁边", "同事给她披上外套". */
const joining = /[旁身一脚]边|一旁|身旁|陪|[给把对向和跟拉牵抱帮为][她他它]|[她他它]们/;

/** A sentence tells of several moments where somebody else does something by themselves. */
function momentsIn(text: string): string[] {
  const moments: string[] = [];
  let isDone = false;
  for (const clause of text.split(/(?<=[，；])/)) {
    const telling = readWish(clause);
    const isNew =
      isDone &&
      !joining.test(clause) &&
      telling.deeds.some(({ who }) => who && /person|animal/.test(who.kind ?? ""));
    if (isNew || moments.length === 0) moments.push(clause);
    else moments[moments.length - 1] += clause;
    // Goods are seen by themselves before somebody uses them.
    isDone ||= telling.deeds.length > 0 || namesSubject(telling);
  }
  return moments;
}

/** What is told of a shot that is to be seen while someone speaks there. */
const lasting = new Set<Kind | undefined>(["place", "hour", "weather", "season"]);
const worn = new Set<Kind | undefined>([...lasting, "clothing", "hair", "colour", "feeling"]);

/** The clause that names someone last tells who speaks: "小兵跑进来，喊道". They do so where the shot plays. */
function spoken(people: People, line: Line, shot: Beat): Beat {
  const clauses = line.told.split("，").map((clause) => people.rolesIn(people.read(clause)));
  const [speaker] = clauses.findLast((roles) => roles.length > 0) ?? shot.roles;
  const isSeen = speaker && !isNarrator(line.told);
  const told = people.read(line.told);
  const held = told.deeds.flatMap(({ act, what }) => (what?.draws.thing ? [act, what] : []));
  const words = [
    ...(isSeen ? people.read(speaker.name).words : []),
    ...told.words.filter((word) => worn.has(word.kind) || held.includes(word)),
    ...shot.telling.words.filter(({ kind }) => lasting.has(kind)),
  ].filter(({ isDenied }) => !isDenied);
  const text = words.map((word) => word.text).join(" ");
  return { text, telling: { text, words, deeds: [] }, roles: isSeen ? [speaker] : [], line };
}
