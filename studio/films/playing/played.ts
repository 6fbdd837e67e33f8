import { isMoving } from "../../figures/motions";
import { type Brief, readBrief, type Wish } from "../../picture/brief";
import { atWork, type Handiwork, handiworkIn } from "../handiwork/handiwork";
import { writtenSheet } from "../handiwork/paper";
import { isSpoken } from "../scripts/beats";
import { cameraIn } from "../scripts/camera";
import { inParts, type Take } from "../take";
import { crossing } from "../takes";
import type { Star } from "./actors";
import { actTold, isOnTheWay, isWide } from "./actTold";
import { underSkies } from "./afterwards";
import { beginningOf } from "./beginning";
import { createCast } from "./cast";
import { arrived, beforeThem, comersIn, leaversIn } from "./coming";
import type { Staged, Timed } from "./dialogue";
import { type Framing, felt, shownTo, toneOf } from "./framed";

/** People, animals and things act; the first picture is the one that is given. */
export function played(
  { film, beats, scene }: Staged,
  given?: Pick<Wish, "text" | "seed">,
  stars?: readonly Star[],
): Take[] {
  const lead = given && readBrief(given.text, given.seed);
  const pictureOf = createCast(film, scene, lead, stars);
  // It rains from when that is told.
  let { weather } = readBrief(beginningOf(scene), film.seed);
  const end = beats.findLast(({ said }) => !said);
  const isTitled = beats.some(({ titles }) => titles);
  return beats.flatMap((beat, index) => {
    // A story about goods may begin without them, but not end so.
    const isOfLead =
      lead?.subject.kind === "thing"
        ? beat === end || (index === 0 && beat.roles.length === 0)
        : index === 0 && !(lead?.subject.kind === "room" && beat.roles.length > 0);
    // Whoever the first picture shows is known from then on.
    const found = pictureOf(beat);
    // In a wide view birds and lanterns are far away.
    const isFar = lead?.subject.kind === "view" && found.subject.kind !== "person";
    const brief = lead && (isOfLead || isFar) ? lead : found;
    const falls = found.falls ?? found.weather;
    if (/rain|snow/.test(falls ?? "")) weather = falls;
    const shown = takesFor(beat, brief, { weather, isTitled });
    // What happens later does so under the same sky.
    const [first, ...others] = beats[index + 1] ? shown : underSkies(shown, beat);
    if (!first) return others;
    // The camera goes back where it came from.
    const near = isFar && index % 2 === 1 && { near: [1.24, 1] as const };
    // Who brought the picture wants to see it first.
    const own = brief === lead && { brief, posing: "first" as const };
    return [{ ...first, ...near, ...own }, ...others];
  });
}

/** All of a beat as one view of it. */
function takeOf(beat: Timed, brief: Brief, manner: Framing): Take {
  const isSaid = isSpoken(beat);
  const told = isSaid ? undefined : actTold(beat, brief);
  const seen = beat.scene
    ? felt(brief, isSaid ? toneOf(beat) : "")
    : shownTo(beat, brief, isWide(told), manner);
  const isMoving = told !== undefined && "play" in told && /stride|run/.test(told.play);
  // It rains before a window, and not in a classroom.
  const isDry = isInside(brief) && brief.room !== "window" && /rain|snow/.test(brief.weather ?? "");
  const weather = isDry ? undefined : brief.weather;
  return {
    brief: seen,
    seconds: beat.seconds,
    act: told ?? { play: isSaid ? "talk" : "muse" },
    ...(told && crossing(brief, isMoving)),
    ...(isSaid && { passes: isOnTheWay(brief) }),
    // Whoever isn't told to do what takes all of them stays as a picture shows them.
    ...(!told && isStaying(brief, isSaid) && { posing: "always" }),
    near: nearFor(seen, beat),
    ...cameraIn(beat.text),
    isMute: !isSaid,
    weather: weather ?? (isInside(brief) ? "dust" : manner.weather),
    enters: "cut",
  };
}

/** Whoever speaks goes on with the work in their hands, and else moves them to their words. */
const isStaying = ({ subject }: Brief, isSaid: boolean) =>
  subject.kind === "person" &&
  (!isSaid || (isMoving(subject.pose) && subject.speaker === 0 && !subject.acts));

/** The camera comes slowly nearer, and loses nobody. */
function nearFor(seen: Brief, beat: Timed): Take["near"] {
  if (/view|room/.test(seen.subject.kind)) return [1, 1.24];
  // Whoever speaks among others is looked at.
  if (isSpoken(beat) && beat.scene) return [1.2, 1.3];
  return isWhole(seen) ? [0.95, 1.03] : [1, 1.12];
}

/** Shows what happens in a beat. */
export function takesFor(beat: Timed, brief: Brief, manner: Framing): Take[] {
  const { telling, said, seconds } = beat;
  const take = takeOf(beat, brief, manner);
  if (isSpoken(beat)) {
    // Nobody goes on talking without a word.
    const rest = said ? seconds - said.seconds - 1 : 0;
    const silent = { act: { play: "muse" }, near: [1.1, 1.16] } as const;
    return rest > 2 ? inParts(take, [seconds - rest], [rest, silent]) : [take];
  }
  const leavers = leaversIn(telling, take.brief);
  const walkers = leavers.length > 0 ? leavers : comersIn(telling, take.brief);
  if (walkers.length > 0) return walking(take, walkers, leavers.length > 0);
  const work = handiworkIn(telling, take.brief);
  return work ? working({ ...take, brief: atWork(take.brief, work) }, work) : [take];
}

/** So long it takes until all who come are there, and one has seen them. */
const COMING = 2.7;

/** Some only come there, and stay, or walk out of the picture. */
function walking(take: Take, walkers: readonly number[], isLeaving: boolean): Take[] {
  const { act } = take;
  const isRun = "play" in act && act.play === "run";
  const brief = arrived(take.brief, walkers);
  const there = { ...take, brief, passes: false, crosses: false, posing: "always" } as const;
  const first = {
    act: { play: isRun ? "run" : "stride" },
    comesIn: walkers,
    isLeaving,
    near: [0.95, 0.98],
    brief: isLeaving ? brief : beforeThem(brief, walkers),
  } as const;
  if (isLeaving) return inParts(there, [take.seconds, first]);
  const way = Math.min(COMING, take.seconds * 0.6);
  const next = { act: { play: "muse" }, near: [0.98, 1.04] } as const;
  return inParts(there, [way, first], [take.seconds - way, next]);
}

/** Steam comes out when a lid is lifted. Whoever blows out candles smiles then, and writing can be read at the end. */
function working(take: Take, work: Handiwork): Take[] {
  const half = take.seconds / 2;
  const hands = { ...take, work, act: { play: "muse" }, posing: "always" } as const;
  if (work.way === "uncovered")
    return inParts(
      hands,
      [take.seconds * 0.12, { weather: "clear", near: [1, 1], way: [0, 0.12] }],
      [take.seconds * 0.88, { weather: "steam", near: [1, 1.1], way: [0.12, 1] }],
    );
  if (work.way === "putOut")
    return inParts(
      hands,
      [half, { act: { play: "blow" }, posing: undefined, way: [0, 0.5] }],
      [half, { brief: felt(take.brief, "笑"), way: [0.5, 1] }],
    );
  if (!work.words || work.isUpright) return [hands];
  return [{ ...hands, seconds: half }, shownUp({ ...hands, seconds: half })];
}

/** Nobody can read what lies on a table: whoever wrote it holds it up. */
function shownUp(take: Take): Take {
  const { brief, work } = take;
  const { subject } = brief;
  if (subject.kind !== "person" || !work) return take;
  const { person, expression, shot } = subject;
  const made = new Map([[work.thing, writtenSheet(work)]]);
  const holding = { person, expression, shot, made, pose: "carry", holds: work.thing } as const;
  const shown = { ...brief, subject: { kind: "person", ...holding } } as const;
  return { ...take, brief: shown, work: undefined, near: [1, 1.1] };
}

/** Feet have to stay in the picture, too, and all who are there. */
const isWhole = ({ subject }: Brief) =>
  subject.kind === "person" && (subject.shot === "full" || subject.beside !== undefined);

const isInside = ({ setting, subject }: Brief) =>
  subject.kind === "room" || /^(?:room|table|office|studio|canvas)$/.test(setting);
