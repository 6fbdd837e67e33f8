import { type Brief, withShot } from "../../picture/brief";
import type { Shot } from "../../picture/subject";
import { isSmall } from "../../things/things";
import type { Role } from "../../words/people";
import { drawn } from "../../words/seen";
import { isSpoken } from "../scripts/beats";
import type { Take } from "../take";
import type { Timed } from "./dialogue";

/** How far people smile who are told to feel so; above 1 they laugh aloud. */
const moods = [
  [/大笑|哈哈|笑出声|笑得|欢呼/, 1.3],
  [/哭|泪|伤心|难过/, -0.8],
  [/笑/, 1],
] as const;

const lastOf = (text: string, words: RegExp) => text.length - text.split(words).at(-1)!.length;

export function felt(brief: Brief, text: string): Brief {
  const { subject } = brief;
  // "擦干眼泪笑了" ends with a smile.
  const told = moods.filter(([words]) => words.test(text));
  const [, smile] =
    told.toSorted(([one], [other]) => lastOf(text, other) - lastOf(text, one))[0] ?? [];
  if (subject.kind !== "person" || smile === undefined) return brief;
  return { ...brief, subject: { ...subject, expression: { ...subject.expression, smile } } };
}

export interface Manner {
  weather: Take["weather"];
  isUpright: boolean;
  /** Something is to be read above them. */
  isTitled: boolean;
  /** Whom the next beat is about. */
  next?: Role;
}

/** A picture as near as one has to be to see what happens. */
export function shownTo(
  beat: Timed,
  brief: Brief,
  isWide: boolean,
  { isTitled, isUpright }: Manner,
) {
  const { subject } = brief;
  const named = drawn(beat.telling.words, "shot", "view");
  // From near, a cat at their feet would be as large as they are, and one would see no hands that are raised.
  const isTall =
    subject.kind === "person" &&
    ((subject.pet && !subject.hugs) || /^(?:raise|lift)$/.test(subject.pose));
  const distance = isSpoken(beat) ? speakersShot(brief) : (named ?? ((isWide || isTall) && "full"));
  const shown = withHeadroom(distance ? withShot(brief, distance) : brief, isTitled);
  return asMany(felt(shown, beat.text), beat.text, isUpright);
}

/** Letters and long ears stand above heads. */
function withHeadroom(brief: Brief, isTitled: boolean): Brief {
  const isEared = brief.subject.kind === "person" && brief.subject.person.species !== undefined;
  return isTitled || isEared ? { ...brief, headroom: 0.09 } : brief;
}

function mostBeside(pose: string, isCrowd: boolean): number {
  // Each would have a car of their own.
  if (pose === "drive") return 0;
  if (/^(?:embrace|kiss)$/.test(pose) || (isCrowd && isBroad(pose))) return 1;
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

/** They need room beside them. */
const isBroad = (pose: string) => /^(?:lunge|kick|dance|stretch|run|leap|swing)$/.test(pose);

function speakersShot({ subject }: Brief): Shot | false {
  if (subject.kind !== "person") return false;
  // Several are too small for less than all of them.
  if (subject.beside) return "full";
  return subject.shot === "close" || subject.holds ? "half" : "close";
}
