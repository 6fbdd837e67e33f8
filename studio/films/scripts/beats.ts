import type { Kind } from "../../words/meanings";
import { createPeople, isNarrator, type People, type Role } from "../../words/people";
import type { Telling } from "../../words/readWish";
import { namesSubject } from "../../words/seen";
import type { Line, Shot } from "./screenplay";

/** A part of a script: something that happens, or something that is said. */
export interface Beat {
  text: string;
  telling: Telling;
  /** Who is there, the one that acts or speaks first. */
  roles: readonly Role[];
  line?: Line;
}

/** Longer than this nobody looks at one picture; then it is seen from nearer. */
export const longest = 4.4;

/** What happens in a shot comes before what is said in it. */
export function beatsOf(scene: string, shots: readonly Shot[]): Beat[] {
  const lines = shots.flatMap((shot) => shot.lines);
  const told = lines.map(({ told, words }) => `${told.replace(/说：$/, "：")}“${words}”`);
  const people = createPeople([scene, ...shots.map(({ text }) => text), ...told].join("\n"));
  return shots.flatMap(({ text, lines }) => {
    const telling = people.read(text);
    const shot = { text, telling, roles: people.rolesIn(telling) };
    // "办公室，白天" only tells where they speak.
    const isPlace = shot.roles.length === 0 && !namesSubject(telling);
    const isSeen = text !== "" && !(isPlace && lines.length > 0);
    return [...(isSeen ? [shot] : []), ...lines.map((line) => spoken(people, line, shot))];
  });
}

const places = new Set<Kind | undefined>(["place", "hour", "weather", "season"]);

/** The clause that names someone last tells who speaks: "小兵跑进来，喊道". They do so where the shot plays. */
function spoken(people: People, line: Line, shot: Beat): Beat {
  const clauses = line.told.split("，").map((clause) => people.rolesIn(people.read(clause)));
  const [speaker] = clauses.findLast((roles) => roles.length > 0) ?? shot.roles;
  const isSeen = speaker && !isNarrator(line.told);
  const place = shot.telling.words.filter(({ kind, isDenied }) => places.has(kind) && !isDenied);
  const text = [...(isSeen ? [speaker.name] : []), ...place.map((word) => word.text)].join(" ");
  return { text, telling: people.read(text), roles: isSeen ? [speaker] : [], line };
}
