import { type Brief, readBrief } from "../picture/brief";
import { indoors } from "../places/indoors";
import { createRandom, type Random } from "../renderer/random";
import type { Action } from "./order";
import type { PlayName } from "./plays";
import type { Take } from "./take";

const slow = [1, 1.1] as const,
  back = [1.14, 1.02] as const,
  far = [1, 1.3] as const;

export function takesOf(brief: Brief, seconds: number, action: Action): Take[] {
  const { dance, speech, sings, scenes, change } = action;
  const whole = { brief, seconds, near: slow, enters: "cut" } as const;
  if (speech !== undefined) return voiced(whole, "talk");
  if (dance) return [{ ...whole, act: { dance } }];
  if (sings) return voiced(whole, "sing");
  if (scenes) return told(whole, scenes, change);
  return shown(whole);
}

type Whole = Omit<Take, "act">;

/** The camera comes nearer in the middle of a speech or a song. */
function voiced(whole: Whole, play: PlayName): Take[] {
  const half = { ...whole, seconds: whole.seconds / 2, act: { play } };
  return [half, { ...half, near: [1.42, 1.5] }];
}

/** The scenes that the words name, one after the other. */
function told(whole: Whole, scenes: readonly string[], change: Action["change"]): Take[] {
  const { brief } = whole;
  const seconds = whole.seconds / (scenes.length + 1);
  const enters = change === "magic" ? "flash" : change === "fade" ? "fade" : "cut";
  const briefs = [brief, ...scenes.map((text) => recast(text, brief))];
  const random = createRandom(brief.seed);
  return briefs.map((scene, index) => ({
    brief: scene,
    seconds,
    near: scene.subject.kind === "view" ? far : index % 2 ? back : slow,
    enters: index === 0 ? "cut" : enters,
    ...(change === "magic"
      ? { act: { play: index === 0 ? "twirl" : "greet" } }
      : actIn(scene, random)),
  }));
}

/** One picture as it is, then from nearer. */
function shown(whole: Whole): Take[] {
  const { brief, seconds } = whole;
  const { kind } = brief.subject;
  if (kind === "view" || kind === "room") return [{ ...whole, act: { play: "muse" }, near: far }];
  const random = createRandom(brief.seed + 1);
  const first = { ...whole, seconds: seconds * 0.55, ...actIn(brief, random) };
  const next = { act: { play: "muse" }, posing: "always", near: [1.25, 1.4] } as const;
  return [first, { ...whole, ...next, seconds: seconds * 0.45 }];
}

/** The scene of these words with the people of another one, who change their hair with their clothes. */
export function recast(text: string, lead: Brief): Brief {
  const scene = readBrief(text, lead.seed);
  const { subject } = scene;
  if (subject.kind !== "person" || lead.subject.kind !== "person") return scene;
  const { person } = subject,
    { seed, age, costume, hair, colours } = lead.subject.person;
  if (person.age !== age) return scene;
  const alike = person.costume === costume && { colours, ...(!person.headwear && { hair }) };
  return { ...scene, subject: { ...subject, person: { ...person, seed, ...alike } } };
}

/**
 * Whoever moves on does so before a scene that passes; animals and cars come nearer to its end. In a room the camera
 * stays, and animals run through it.
 */
export const crossing = (
  { subject, setting }: Brief,
  isMoving: boolean,
): Pick<Take, "passes" | "crosses"> => ({
  passes: isMoving && !(subject.kind === "animal" && setting in indoors),
  crosses: isMoving && (subject.kind !== "person" || subject.pose === "ride"),
});

const gestures: readonly PlayName[] = ["greet", "turn", "jump"];

/** What someone would do there, by what they wear and how much of them can be seen. */
export function actIn({ subject }: Brief, random: Random): Pick<Take, "act" | "passes"> {
  if (subject.kind !== "person") return { act: { play: random.pick(["greet", "stride"]) } };
  const { shot, holds, person } = subject;
  if (holds) return { act: { play: "offer" } };
  if (shot === "face" || shot === "close") return { act: { play: "muse" } };
  if (shot === "full" && random.chance(0.5)) return { act: { play: "stride" }, passes: true };
  if (person.costume === "hanfu" || person.costume === "fairy")
    return { act: { play: random.pick(["bow", "turn", "twirl"]) } };
  return { act: { play: random.pick(gestures) } };
}
