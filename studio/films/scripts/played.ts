import { type Brief, readBrief, type Wish, withShot } from "../../picture/brief";
import type { Shot } from "../../picture/subject";
import { createRandom, type Random } from "../../renderer/random";
import { drawn, seenIn } from "../../words/seen";
import type { Act } from "../acting";
import type { Take } from "../take";
import { actIn, closer, crossing } from "../takes";
import { longest } from "./beats";
import { cameraIn } from "./camera";
import { createCast } from "./cast";
import type { Staged, Timed } from "./dialogue";

/** People, animals and things act; the first picture is the one that is given. */
export function played(
  { film, beats, scene }: Staged,
  given?: Pick<Wish, "text" | "seed">,
): Take[] {
  const lead = given && readBrief(given.text, given.seed);
  const picture = createCast(film, scene, lead);
  const random = createRandom(film.seed);
  const { weather } = readBrief(scene, film.seed);
  const end = beats.findLast(({ said }) => !said);
  return beats.flatMap((beat, index) => {
    // A story about goods may begin without them, but not end so.
    const isOfLead =
      lead?.subject.kind === "thing"
        ? beat === end || (index === 0 && beat.roles.length === 0)
        : index === 0;
    // Whoever the first picture shows is known from then on.
    const found = picture(beat);
    // In a wide view birds and lanterns are far away.
    const isFar = lead?.subject.kind === "view" && found.subject.kind !== "person";
    const brief = lead && (isOfLead || isFar) ? lead : found;
    const [first, ...others] = takesOf(beat, brief, { random, weather });
    if (!first) return others;
    // The camera goes back where it came from.
    const near = isFar && index % 2 === 1 && { near: [1.24, 1] as const };
    // Who brought the picture wants to see it first.
    const own = brief === lead && { brief, posing: "first" as const };
    return [{ ...first, ...near, ...own }, ...others];
  });
}

/** Whoever was told to stand, sit or stretch so does nothing else. */
const isHeld = ({ subject }: Brief) =>
  subject.kind === "person" &&
  /sit|think|away|upward|lowered|stretch|lunge|kick|raise|embrace|join|hug|play/.test(subject.pose);

/** What needs room to be done. */
const isWide = (act: Act | undefined) =>
  !!act && ("dance" in act || /stride|twirl|fight|cheer|bow/.test(act.play));

/** What someone does who is told of so. */
function actTold({ telling }: Timed): Act | undefined {
  const words = seenIn(telling);
  const dance = drawn(words, "dance"),
    play = drawn(words, "play", "act");
  // Swinging arms would carry an umbrella before the face.
  const isSheltered = play === "stride" && drawn(words, "thing") === "umbrella";
  if (isSheltered) return { play: "offer" };
  return dance ? { dance } : play && { play };
}

interface Manner {
  random: Random;
  weather: Take["weather"];
}

export function takesOf(beat: Timed, brief: Brief, { random, weather }: Manner): Take[] {
  const { text, telling, said, seconds } = beat;
  const told = actTold(beat);
  const named = drawn(telling.words, "shot", "view");
  const distance = said ? speakersShot(brief) : (named ?? (isWide(told) && "full"));
  const seen = distance ? withShot(brief, distance) : brief;
  const usual = actIn(seen, random);
  const isView = brief.subject.kind === "view" || brief.subject.kind === "room";
  const take: Take = {
    brief: seen,
    seconds,
    ...usual,
    ...(told && { act: told, ...crossing(brief, "play" in told && told.play === "stride") }),
    ...(!told && !said && isHeld(brief) && { act: { play: "muse" }, posing: "always" }),
    ...(said && { act: { play: "talk" }, passes: false }),
    near: isView ? [1, 1.24] : [1, 1.1],
    ...cameraIn(text),
    weather: isInside(brief) ? "dust" : (brief.weather ?? weather),
    enters: "cut",
  };
  if (seconds < longest || said || isView) return [take];
  const part = seconds * 0.55;
  // What runs is not to sit there a moment later.
  if (take.crosses)
    return [
      { ...take, seconds: part },
      { ...take, seconds: seconds - part, near: [1.35, 1.5] },
    ];
  return [
    { ...take, seconds: part },
    {
      ...take,
      seconds: seconds - part,
      drift: undefined,
      passes: false,
      crosses: false,
      ...closer(seen),
    },
  ];
}

const isInside = ({ setting, subject }: Brief) =>
  subject.kind === "room" || /^(?:room|office|studio|canvas)$/.test(setting);

const speakersShot = ({ subject }: Brief): Shot | false =>
  subject.kind === "person" && (subject.shot === "close" || subject.holds ? "half" : "close");
