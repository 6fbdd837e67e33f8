import { type Brief, readBrief, type Wish, withShot } from "../../picture/brief";
import { peopleOn, type Shot } from "../../picture/subject";
import { holdOf } from "../../things/holding";
import { isSmall } from "../../things/things";
import type { Role } from "../../words/people";
import type { Telling } from "../../words/readWish";
import { drawn, seenIn } from "../../words/seen";
import type { Act } from "../acting";
import { ASIDE, type Fate, fateIn, isFalling, withGrown } from "../fates";
import type { Take } from "../take";
import { closer, crossing } from "../takes";
import { type Beat, isSpoken, longest } from "./beats";
import { beginningOf } from "./beginning";
import { cameraIn } from "./camera";
import { createCast } from "./cast";
import type { Staged, Timed } from "./dialogue";
import type { Star } from "./stars";
import { shortest } from "./unplayable";

/** People, animals and things act; the first picture is the one that is given. */
export function played(
  { film, beats, scene }: Staged,
  given?: Pick<Wish, "text" | "seed">,
  stars?: readonly Star[],
): Take[] {
  const lead = given && readBrief(given.text, given.seed);
  const picture = goingOn(createCast(film, scene, lead, stars));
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
    const { found, telling } = picture(beat);
    // In a wide view birds and lanterns are far away.
    const isFar = lead?.subject.kind === "view" && found.subject.kind !== "person";
    const brief = lead && (isOfLead || isFar) ? lead : found;
    const falls = found.falls ?? found.weather;
    if (/rain|snow/.test(falls ?? "")) weather = falls;
    const [first, ...others] = takesOf({ ...beat, telling }, brief, {
      weather,
      isUpright: film.width < film.height,
      isTitled,
      next: beats[index + 1]?.roles[0],
    });
    if (!first) return others;
    // The camera goes back where it came from.
    const near = isFar && index % 2 === 1 && { near: [1.24, 1] as const };
    // Who brought the picture wants to see it first.
    const own = brief === lead && { brief, posing: "first" as const };
    return [{ ...first, ...near, ...own }, ...others];
  });
  return withGrown(lead ? takes : takes.reduce(joined, [])).flatMap(fromNearer);
}

/** Whoever only laughs goes on with what they did before: "两个人都笑了". */
function goingOn(picture: (beat: Beat) => Brief) {
  const done: { found: Brief; telling: Telling }[] = [];
  const namesOf = ({ subject }: Brief) => peopleOn(subject).map(({ seed }) => seed);
  return (beat: Beat) => {
    const { telling, line } = beat;
    const own = { found: picture(beat), telling };
    const isFelt = !line && telling.words.every(({ kind = "" }) => /person|feeling/.test(kind));
    if (telling.deeds.length > 0 && !isFalling(telling)) done.push(own);
    const people = namesOf(own.found);
    // Whoever was given something still has it.
    const isFree = own.found.subject.kind === "person" && !own.found.subject.holds;
    const before = done.findLast(({ found }) =>
      people.every((one) => namesOf(found).includes(one)),
    );
    return isFelt && isFree && before ? before : own;
  };
}

/** Nobody looks long at one view: then there is more to see of a part of it. */
function fromNearer(take: Take): Take[] {
  const { brief, seconds, act, drift, fate } = take;
  const isLong = /view|room/.test(brief.subject.kind) && seconds > longest * 1.3 && !drift && !fate;
  const half = { ...take, seconds: seconds / 2, act };
  return isLong ? [half, { ...half, near: [1.75, 1.55], drift: [0.1, 0] }] : [take];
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

/** What needs room to be done. */
const isWide = (act: Act | undefined) =>
  !!act && ("dance" in act || /stride|run|twirl|fight|cheer|jump|bow|fall/.test(act.play));

/** Whoever was told to do something that has a pose of its own does nothing else. */
const isHeld = ({ telling }: Timed, { subject }: Brief) =>
  subject.kind === "person" &&
  (!/^(?:rest|show|hip|wave|walk|clasp|think|crossed)$/.test(subject.pose) ||
    seenIn(telling).some(({ kind, draws }) => kind !== "person" && draws.pose));

const isOnTheWay = ({ subject }: Brief) =>
  subject.kind === "person" && /^(?:ride|drive|row)$/.test(subject.pose);

/** What someone does who is told of so. Whoever shows something may do so in any pose. */
function actTold({ telling }: Timed, brief: Brief): Act | undefined {
  const { subject } = brief;
  if (subject.kind === "person" && isFalling(telling)) return { play: "fall" };
  if (subject.kind === "person" && subject.pose === "leap") return { play: "jump" };
  const words = seenIn(telling);
  // A cake before them has candles.
  const isBlown = words.some(({ kind, text }) => kind === "act" && text.startsWith("吹"));
  if (isBlown && subject.kind === "person" && subject.pose === "carry") return { play: "blow" };
  const dance = drawn(words, "dance"),
    // Whoever teaches by doing it has no hands to talk with.
    isBusy = subject.kind === "person" && /^(?:skip|swing|kick|lift)$/.test(subject.pose),
    play = words
      .map(({ draws }) => draws.play)
      .find((own) => own && own !== "offer" && !(isBusy && own === "talk"));
  // Beside a piano no cat runs.
  if (subject.kind === "animal" && play === "stride" && !subject.runs) return undefined;
  if (subject.kind === "person" && play === "stride") {
    const isRun = words.some(({ draws }) => draws.pose === "run");
    return { play: isRun ? "run" : "stride" };
  }
  if (isOnTheWay(brief) || (subject.kind === "animal" && subject.runs)) return { play: "stride" };
  return dance ? { dance } : play && { play };
}

/** Whoever isn't told to do anything is there, looks about and shows what they have. */
const usualAct = ({ subject }: Brief): Act => ({
  play: subject.kind === "person" && subject.holds ? "offer" : "muse",
});

/** How far people smile who are told to feel so; above 1 they laugh aloud. */
const moods = [
  [/大笑|哈哈|笑出声|笑得|欢呼/, 1.3],
  [/哭|泪|伤心|难过/, -0.8],
  [/笑/, 1],
] as const;

const lastOf = (text: string, words: RegExp) => text.length - text.split(words).at(-1)!.length;

function felt(brief: Brief, text: string): Brief {
  const { subject } = brief;
  // "擦干眼泪笑了" ends with a smile.
  const told = moods.filter(([words]) => words.test(text));
  const [, smile] =
    told.toSorted(([one], [other]) => lastOf(text, other) - lastOf(text, one))[0] ?? [];
  if (subject.kind !== "person" || smile === undefined) return brief;
  return { ...brief, subject: { ...subject, expression: { ...subject.expression, smile } } };
}

interface Manner {
  weather: Take["weather"];
  isUpright: boolean;
  /** Something is to be read above them. */
  isTitled: boolean;
  /** Whom the next beat is about. */
  next?: Role;
}

export function takesOf(beat: Timed, brief: Brief, manner: Manner): Take[] {
  const { weather, next } = manner;
  const { text, telling, said, seconds } = beat;
  const isSaid = isSpoken(beat);
  const told = actTold(beat, brief);
  const play = told && "play" in told ? told.play : "";
  const seen = shownTo(beat, brief, isWide(told), manner);
  const isView = /view|room/.test(brief.subject.kind);
  const isStill = !told && !isSaid && isHeld(beat, brief);
  // It rains before a window, and not in a classroom.
  const isDry = isInside(brief) && brief.room !== "window" && /rain|snow/.test(brief.weather ?? "");
  const isGiven = brief.subject.kind === "person" && brief.subject.pose === "give";
  // Before somebody's chest steam would seem to come from there: it rises where the dish is seen by itself.
  const isHot = brief.weather === "steam" && "holds" in brief.subject && !isSaid && !isGiven;
  const take: Take = {
    brief: seen,
    seconds,
    act: usualAct(brief),
    ...(told && { act: told, ...crossing(brief, /stride|run/.test(play)) }),
    ...(isStill && { act: { play: "muse" }, posing: "always" }),
    ...(isSaid && { act: { play: "talk" }, passes: isOnTheWay(brief), crosses: false }),
    // Of several nobody is to stand at the edge.
    near: isView ? [1, 1.24] : isCompany(seen) || isWhole(seen) ? [0.95, 0.98] : [1, 1.1],
    ...cameraIn(text),
    isMute: !isSaid,
    weather: (isDry || isHot ? undefined : brief.weather) ?? (isInside(brief) ? "dust" : weather),
    enters: "cut",
  };
  const fate = isSaid ? undefined : fateIn(telling);
  if (fate) return fated(take, fate);
  // Nobody falls twice.
  if (play === "fall") return [take];
  // Nobody goes on talking without a word.
  const rest = isSaid && said ? seconds - said.seconds - 1 : 0;
  if (rest > 2)
    return [
      { ...take, seconds: seconds - rest },
      { ...take, seconds: rest, act: { play: "muse" }, near: [1.1, 1.16] },
    ];
  const receiver = isSaid || (next && beat.roles.indexOf(next) > 0) ? undefined : receiverIn(seen);
  if (receiver && seconds > 2 * shortest)
    return [
      { ...take, seconds: seconds / 2 },
      { ...take, seconds: seconds / 2, brief: felt(withShot(receiver, "half"), "笑") },
    ];
  return seconds < longest || isSaid || isView ? [take] : inTwo(take, told, isStill, isHot);
}

/** A picture as near as one has to be to see what happens. */
function shownTo(beat: Timed, brief: Brief, isWide: boolean, { isTitled, isUpright }: Manner) {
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

/** What takes long is seen from two distances. */
function inTwo(take: Take, told: Act | undefined, isStill: boolean, isHot: boolean): Take[] {
  const { brief, seconds, crosses, passes } = take;
  const { subject } = brief;
  const person = subject.kind === "person" ? subject : undefined;
  // Whoever runs or works is not to stand there a moment later.
  const isAtIt = told && ("dance" in told || /^(?:fight|sing|run|jump|fall)$/.test(told.play));
  const isJumping = told && "play" in told && told.play === "jump";
  const isPet = person?.pet && !person.hugs && !told;
  // By itself a pair of scissors tells nothing, and what lies on the ground would be below the picture.
  const isLow = person?.holds && person.pose === "feed";
  const isGoingOn = crosses || isStill || isAtIt || person?.holds;
  const close: Take["near"] = crosses || isJumping || isLow ? [1.06, 1.14] : [1.35, 1.5];
  const still = { posing: undefined, drift: undefined, passes: false, crosses: false };
  const later: Partial<Take> =
    isGoingOn && !isPet && !isHot
      ? { near: isCompany(brief) ? [1.2, 1.3] : close }
      : { ...still, ...closer(brief), ...(isHot && { weather: "steam" }) };
  const views = [take, { ...take, ...later }];
  // Another version begins from near, where nothing goes by meanwhile.
  if (brief.seed % 2 === 0 && !passes && !crosses) views.reverse();
  return views.map((view, index) => ({
    ...view,
    seconds: seconds * (index ? 0.45 : 0.55),
    way: index ? [0.55, 1] : [0, 0.55],
  }));
}

/** What is thrown is seen with whoever throws it; all else that happens to a thing after whoever did it. */
function fated(take: Take, fate: Fate): Take[] {
  const { brief, seconds } = take;
  const { subject } = brief;
  const isGraduate = subject.kind === "person" && subject.person.headwear === "mortarboard";
  const thing = fate.thing === "toy 🧢" && isGraduate ? "toy 🎓" : fate.thing;
  if (fate.way === "flung" && subject.kind === "person") {
    const empty = { ...subject, pose: "rest", holds: undefined } as const;
    const aside = { ...brief, aside: -ASIDE, subject: empty };
    return [
      { ...take, brief: aside, act: { play: "fling" }, near: [1, 1], posing: undefined, fate },
    ];
  }
  if (fate.way === "thrown")
    return [{ ...take, act: { play: "cheer" }, posing: undefined, fate: { ...fate, thing } }];
  const alone: Take = {
    ...take,
    near: [1, 1.06],
    brief: { ...brief, subject: { kind: "view" } },
    fate,
  };
  const isAlone = /view|thing/.test(subject.kind);
  const before = isAlone ? 0 : seconds * 0.4;
  return [
    ...(isAlone ? [] : [{ ...take, seconds: before }]),
    { ...alone, seconds: seconds - before },
  ];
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

/** Whoever was given something has it then. */
function receiverIn(brief: Brief): Brief | undefined {
  const { subject } = brief;
  if (subject.kind !== "person" || subject.pose !== "give" || !subject.holds) return undefined;
  const [person] = subject.beside ?? [];
  const pose = holdOf(subject.holds).grip === "fist" ? "show" : "carry";
  const alone = { pose, beside: undefined, acts: undefined } as const;
  return person && { ...brief, subject: { ...subject, ...alone, person } };
}

/** Feet have to stay in the picture, too. */
const isWhole = ({ subject }: Brief) => subject.kind === "person" && subject.shot === "full";

const isCompany = ({ subject }: Brief) => subject.kind === "person" && Boolean(subject.beside);

const isInside = ({ setting, subject }: Brief) =>
  subject.kind === "room" || /^(?:room|office|studio|canvas)$/.test(setting);

const speakersShot = ({ subject }: Brief): Shot | false =>
  subject.kind === "person" && (subject.shot === "close" || subject.holds ? "half" : "close");
