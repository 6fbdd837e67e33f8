import { type Brief, readBrief, type Wish, withShot } from "../../picture/brief";
import { isSeated, isSeenWhole } from "../../picture/doing";
import type { Figure } from "../../picture/subject";
import { range } from "../../renderer/curves";
import type { Act } from "../acting";
import { type Fate, fateIn } from "../fates";
import { atWork, type Handiwork, handiworkIn } from "../handiwork/handiwork";
import { writtenSheet } from "../handiwork/paper";
import { isSpoken, longest } from "../scripts/beats";
import { cameraIn } from "../scripts/camera";
import { shortest } from "../scripts/outline";
import { inParts, type Take } from "../take";
import { crossing } from "../takes";
import type { Star } from "./actors";
import { actTold, isOnTheWay, isWide } from "./actTold";
import { outcomeOf, underSkies } from "./afterwards";
import { beginningOf, isAtTable } from "./beginning";
import { createCast } from "./cast";
import { arrived, beforeThem, comersIn } from "./coming";
import type { Staged, Timed } from "./dialogue";
import { felt, type Manner, shownTo } from "./framed";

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
  const takes = beats.flatMap((beat, index) => {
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
    const manner = {
      weather,
      isUpright: film.width < film.height,
      isTitled,
    };
    const shown = takesOf(beat, brief, manner);
    // What happens later does so under the same sky.
    const [first, ...others] = beats[index + 1] ? shown : underSkies(shown, beat);
    if (!first) return others;
    // The camera goes back where it came from.
    const near = isFar && index % 2 === 1 && { near: [1.24, 1] as const };
    // Who brought the picture wants to see it first.
    const own = brief === lead && { brief, posing: "first" as const };
    return [{ ...first, ...near, ...own }, ...others];
  });
  return (lead ? takes : takes.reduce(joined, [])).flatMap(fromNearer);
}

/** Nobody looks long at one view: then there is more to see of a part of it. */
function fromNearer(take: Take): Take[] {
  const { brief, seconds, drift, fate } = take;
  const isLong = /view|room/.test(brief.subject.kind) && seconds > longest * 1.3 && !drift && !fate;
  const half = seconds / 2;
  return isLong ? inParts(take, [half], [half, { near: [1.75, 1.55], drift: [0.1, 0] }]) : [take];
}

/** Nobody sees the same view begin again. */
function joined(takes: Take[], next: Take): Take[] {
  const last = takes.at(-1);
  const placeOf = ({ brief, weather }: Take) =>
    [brief.subject.kind, brief.setting, brief.land, brief.mood, weather].join();
  const isSame = last?.brief.subject.kind === "view" && placeOf(last) === placeOf(next);
  return isSame
    ? [...takes.slice(0, -1), { ...last, seconds: last.seconds + next.seconds }]
    : [...takes, next];
}

/** All of a beat as one view of it. */
function takeOf(beat: Timed, brief: Brief, manner: Manner, told: Act | undefined): Take {
  const isSaid = isSpoken(beat);
  const seen = beat.scene ? brief : shownTo(beat, brief, isWide(told), manner);
  const isView = /view|room/.test(brief.subject.kind);
  const isMoving = told !== undefined && "play" in told && /stride|run/.test(told.play);
  // It rains before a window, and not in a classroom.
  const isDry = isInside(brief) && brief.room !== "window" && /rain|snow/.test(brief.weather ?? "");
  const weather = isDry ? undefined : brief.weather;
  return {
    brief: seen,
    seconds: beat.seconds,
    act: { play: "muse" },
    ...(told && { act: told, ...crossing(brief, isMoving) }),
    // Whoever isn't told to do what takes all of them stays as a picture shows them.
    ...(!told && brief.subject.kind === "person" && { posing: "always" }),
    ...(isSaid && {
      act: { play: "talk" },
      posing: "always",
      passes: isOnTheWay(brief),
      crosses: false,
    }),
    // Of several nobody is to stand at the edge.
    near: isView ? [1, 1.24] : isCompany(seen) || isWhole(seen) ? [0.95, 0.98] : [1, 1.1],
    // Whoever speaks among others is looked at.
    ...(isSaid && beat.scene && { near: [1.2, 1.3] }),
    ...cameraIn(beat.text),
    isMute: !isSaid,
    weather: weather ?? (isInside(brief) ? "dust" : manner.weather),
    enters: "cut",
  };
}

/** Shows what happens in a beat, and then what has become of it. */
export function takesOf(beat: Timed, brief: Brief, manner: Manner): Take[] {
  const { telling, said, seconds } = beat;
  const told = actTold(beat, brief);
  const take = takeOf(beat, brief, manner, told);
  if (isSpoken(beat)) {
    // Nobody goes on talking without a word.
    const rest = said ? seconds - said.seconds - 1 : 0;
    const silent = { act: { play: "muse" }, near: [1.1, 1.16] } as const;
    return rest > 2 ? inParts(take, [seconds - rest], [rest, silent]) : [take];
  }
  const fate = fateIn(telling);
  if (fate) return fated(take, fate);
  const play = told && "play" in told ? told.play : "";
  // Nobody falls twice.
  if (play === "fall") return [take];
  const comers = comersIn(telling, take.brief);
  if (comers.length === 0) return happening(take, beat);
  const coming = {
    ...there,
    act: { play: play === "run" ? "run" : "stride" },
    posing: "always",
    comesIn: comers,
    near: [0.95, 0.98],
  } as const;
  const seen = arrived(take.brief, comers);
  const first = { ...take, ...coming, brief: beforeThem(seen, comers) };
  const left = seconds - COMING;
  if (left < shortest) return [first];
  const then = { ...take, ...there, posing: "always", brief: seen, seconds: left } as const;
  return [{ ...first, seconds: COMING }, ...happening(then, beat)];
}

/** So long it takes until all who come are there, and one has seen them. */
const COMING = 2.7;

/** What is done there, and what has become of it. */
function happening(take: Take, { telling }: Timed): Take[] {
  const { brief: seen, seconds } = take;
  const after = outcomeOf(seen);
  if (after && seconds > 2 * shortest) {
    const glad = felt(withShot(after, "half"), "笑");
    return inParts(take, [seconds / 2], [seconds / 2, { ...there, brief: glad }]);
  }
  const work = handiworkIn(telling, seen);
  if (work?.way === "given") return giving(take, work);
  if (work) return working({ ...take, brief: atWork(seen, work) }, work);
  const isView = /view|room/.test(seen.subject.kind);
  return seconds < longest || isView ? [take] : inTwo(take);
}

/** Nobody is on the way any more. */
const there = { act: { play: "muse" }, passes: false, crosses: false } as const;

/** Whoever was given something has it then, and is glad. */
function giving(take: Take, work: Handiwork): Take[] {
  const { seconds, brief } = take;
  const hands = { ...there, posing: "always", work } as const;
  const first = Math.min(seconds, longest);
  const glad = { ...hands, way: [1, 1], near: [1.1, 1.2], brief: felt(brief, "笑") } as const;
  const left = seconds - first;
  return left < 1 ? inParts(take, [seconds, hands]) : inParts(take, [first, hands], [left, glad]);
}

/** Once one sees who works, and once what their hands do. Whoever blows out candles smiles then. */
function working(take: Take, work: Handiwork): Take[] {
  const count = take.seconds < 2 * shortest ? 1 : 2 * Math.max(1, Math.round(take.seconds / 8));
  const { subject } = take.brief;
  const isBelow = subject.kind === "person" && (isAtTable(subject.pose) || isLow(subject));
  const isBlowing = work.way === "putOut";
  const takes = range(count).map(
    (view): Take => ({
      ...take,
      work,
      act: { play: isBlowing && view === 0 ? "blow" : "muse" },
      posing: isBlowing && view === 0 ? undefined : "always",
      seconds: take.seconds / count,
      way: [view / count, (view + 1) / count],
      ...(view % 2 === 1 && {
        near: isCompany(take.brief) ? [1.06, 1.14] : [1.15, 1.3],
        ...(isBelow && onHands),
      }),
      ...(view > 0 && isBlowing && { brief: felt(take.brief, "笑"), near: [1.2, 1.3] }),
    }),
  );
  return work.words && !work.isUpright ? [...takes.slice(0, -1), shownUp(takes.at(-1)!)] : takes;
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
  return { ...take, brief: shown, work: undefined, focus: undefined, near: [1, 1.1] };
}

/** What takes long is seen from two distances. */
function inTwo(take: Take): Take[] {
  const { brief, seconds, crosses, passes } = take;
  const person = brief.subject.kind === "person" ? brief.subject : undefined;
  // Each of several who do something of their own has to stay on it.
  const isBelow = !crosses && !passes && person && isLow(person);
  const isWide = crosses || isBelow || person?.acts || person?.beside?.[1];
  const close: Take["near"] = isWide ? [1.06, 1.14] : isCompany(brief) ? [1.2, 1.3] : [1.35, 1.5];
  const later: Partial<Take> = { near: close, ...(isBelow && onHands) };
  // Another version begins from near, where nothing goes by meanwhile.
  const [first, last] =
    brief.seed % 2 === 0 && !passes && !crosses ? [later, undefined] : [undefined, later];
  return inParts(
    take,
    [seconds * 0.55, { ...first, way: [0, 0.55] }],
    [seconds * 0.45, { ...last, way: [0.55, 1] }],
  );
}

/** What somebody does with all of themselves, or at their feet, would be below a nearer picture. */
const isLow = (figure: Figure) =>
  Boolean(figure.pet && !figure.hugs) || (isSeenWhole(figure.pose) && !isSeated(figure));

/** What hands do is below a face; it stays where it is when the camera comes nearer. */
const onHands = { focus: [0.5, 0.66] } as const;

/** What is thrown is seen with whoever throws it; all else that happens to a thing after whoever did it. */
function fated(take: Take, fate: Fate): Take[] {
  const { brief, seconds } = take;
  const { subject } = brief;
  if (fate.way === "thrown") return [{ ...take, act: { play: "cheer" }, posing: undefined, fate }];
  const alone = {
    ...there,
    near: [1, 1.06],
    brief: { ...brief, subject: { kind: "view" } },
    fate,
  } as const;
  const before = seconds * 0.4;
  return /view|thing/.test(subject.kind)
    ? inParts(take, [seconds, alone])
    : inParts(take, [before], [seconds - before, alone]);
}

/** Feet have to stay in the picture, too. */
const isWhole = ({ subject }: Brief) => subject.kind === "person" && subject.shot === "full";

const isCompany = ({ subject }: Brief) => subject.kind === "person" && Boolean(subject.beside);

const isInside = ({ setting, subject }: Brief) =>
  subject.kind === "room" || /^(?:room|table|office|studio|canvas)$/.test(setting);
