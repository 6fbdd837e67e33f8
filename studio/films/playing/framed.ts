import { feelingIn } from "../../figures/feelings";
import { type Brief, withShot } from "../../picture/brief";
import type { Shot } from "../../picture/subject";
import { isSmall } from "../../things/things";
import { drawn } from "../../words/seen";
import { isSpoken } from "../scripts/beats";
import type { Take } from "../take";
import type { Timed } from "./dialogue";

export function felt(brief: Brief, text: string): Brief {
  const { subject } = brief;
  const feeling = feelingIn(text);
  if (subject.kind !== "person" || !feeling) return brief;
  return { ...brief, subject: { ...subject, expression: { ...subject.expression, ...feeling } } };
}

export interface Framing {
  weather: Take["weather"];
  isUpright: boolean;
  /** Something is to be read above them. */
  isTitled: boolean;
}

/** A picture as near as one has to be to see what happens. */
export function shownTo(
  beat: Timed,
  brief: Brief,
  isWide: boolean,
  { isTitled, isUpright }: Framing,
) {
  const { subject } = brief;
  const named = drawn(beat.telling.words, "shot", "view");
  // From near, a cat at their feet would be as large as they are, and one would see no hands that are raised.
  const isTall =
    subject.kind === "person" &&
    ((subject.pet && !subject.hugs) || /^(?:raise|lift)$/.test(subject.pose));
  const distance = isSpoken(beat) ? speakersShot(brief) : (named ?? ((isWide || isTall) && "full"));
  const shown = withHeadroom(distance ? withShot(brief, distance) : brief, isTitled);
  return asMany(felt(shown, toneOf(beat)), beat.text, isUpright);
}

/** How whoever speaks feels is told right before their line, or by it. */
function toneOf({ line, roles: [speaker], text }: Timed): string {
  if (!line) return text;
  const from = line.told.lastIndexOf(speaker?.name ?? "");
  return line.told.slice(Math.max(0, from)) + line.words;
}

/** Letters and long ears stand above heads. */
function withHeadroom(brief: Brief, isTitled: boolean): Brief {
  const isEared = brief.subject.kind === "person" && brief.subject.person.species !== undefined;
  return isTitled || isEared ? { ...brief, headroom: 0.09 } : brief;
}

function mostBeside(pose: string, isCrowd: boolean): number {
  if (/^(?:embrace|kiss|drive)$/.test(pose)) return 1;
  return isCrowd ? 2 : 3;
}

/** Two embrace, however many are told to; of a crowd an upright picture shows as many as one can see. */
function asMany(brief: Brief, text: string, isUpright: boolean): Brief {
  const { subject } = brief;
  // No flowers fly with a butterfly, and one alone would be as large as a kite.
  if (subject.kind === "thing" && subject.isAfloat && isSmall(subject.thing)) {
    const others = subject.isOne ? [] : [subject.thing, subject.thing];
    return { ...brief, subject: { ...subject, others } };
  }
  if (subject.kind !== "person") return brief;
  const isCrowd = isUpright && /们/.test(text) && !/[三四五3-5]个?/.test(text);
  const most = mostBeside(subject.pose, isCrowd);
  const { beside, acts } = subject;
  return {
    ...brief,
    subject: { ...subject, beside: beside?.slice(0, most), acts: acts?.slice(0, most) },
  };
}

function speakersShot({ subject }: Brief): Shot | false {
  if (subject.kind !== "person") return false;
  // Several are too small for less than all of them, unless they sit close to each other.
  if (subject.beside) return (subject.speaker ?? subject.takes) === undefined ? "full" : "half";
  return subject.shot === "close" || subject.holds ? "half" : "close";
}
