import { feelingIn } from "../../figures/feelings";
import type { Person } from "../../figures/person";
import { type Brief, withShot } from "../../picture/brief";
import type { Shot } from "../../picture/subject";
import { drawn } from "../../words/seen";
import { isSpoken } from "../scripts/beats";
import type { Take } from "../take";
import type { Timed } from "./dialogue";

/** People as they feel by what is told; where one of them speaks, only that one. */
export function felt(brief: Brief, text: string): Brief {
  const { subject } = brief;
  const feels = feelingIn(text);
  if (subject.kind !== "person" || !feels) return brief;
  const { speaker, person, beside } = subject;
  const feeling = (one: Person, index: number) =>
    index === (speaker ?? index) ? { ...one, feels } : one;
  const others = beside?.map((one, index) => feeling(one, index + 1));
  return { ...brief, subject: { ...subject, person: feeling(person, 0), beside: others } };
}

export interface Framing {
  weather: Take["weather"];
  /** Something is to be read above them. */
  isTitled: boolean;
}

/** A picture as near as one has to be to see what happens. */
export function shownTo(beat: Timed, brief: Brief, isWide: boolean, { isTitled }: Framing) {
  const { subject } = brief;
  const named = drawn(beat.telling.words, "shot", "view");
  // From near, a cat at their feet would be as large as they are, and one would see no hands that are raised.
  const isTall =
    subject.kind === "person" &&
    ((subject.pet && !subject.hugs) || /^(?:raise|lift)$/.test(subject.pose));
  const distance = isSpoken(beat) ? speakersShot(brief) : (named ?? ((isWide || isTall) && "full"));
  const shown = withHeadroom(distance ? withShot(brief, distance) : brief, isTitled);
  return felt(shown, toneOf(beat));
}

/** How whoever speaks feels is told right before their line, or by it. */
export function toneOf({ line, roles: [speaker], text }: Timed): string {
  if (!line) return text;
  const from = line.told.lastIndexOf(speaker?.name ?? "");
  return line.told.slice(Math.max(0, from)) + line.words;
}

/** Letters and long ears stand above heads. */
function withHeadroom(brief: Brief, isTitled: boolean): Brief {
  const isEared = brief.subject.kind === "person" && brief.subject.person.species !== undefined;
  return isTitled || isEared ? { ...brief, headroom: 0.09 } : brief;
}

function speakersShot({ subject }: Brief): Shot | false {
  if (subject.kind !== "person") return false;
  // Several are too small for less than all of them, unless they sit close to each other.
  if (subject.beside) return (subject.speaker ?? subject.takes) === undefined ? "full" : "half";
  return subject.shot === "close" || subject.holds ? "half" : "close";
}
