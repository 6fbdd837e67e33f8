import type { MusicPlan } from "@/sounds/music/musicPlan";
import { singsIn } from "@/sounds/music/musicTool";
import type { JobOf } from "../../../studio/studio";
import { askedSeconds } from "../../texts/askedSeconds";
import { writeLyrics } from "./lyrics";
import { mannerIn } from "./told";

type Song = Omit<JobOf<"song">, "kind">;

/** In seconds. Avatars can sing it: they take what is shorter than two minutes. */
const usualSong = 119;
const usualPiece = 75;
const shortest = 10;

/** "一小时" alone is how long a piece is to be; "睡前一小时" is when it is heard. */
const hour = /(?:^|[，,。\s]|时长|长度)(?:[\d.]+|[半一两二三])个?小时(?=$|[，,。的长])/;

/** How long a piece or a song about something gets. */
export function secondsOf({ profileId, original }: MusicPlan): number {
  if (singsIn(profileId) === "nothing" && hour.test(original.userPrompt)) return 3600;
  const usual = singsIn(profileId) === "our words" ? usualSong : usualPiece;
  return Math.max(shortest, askedSeconds(original.userPrompt) ?? usual);
}

const timbre = "音色风格";

/** The styles come first, because the first line that names one decides. */
export const describe = ({ selectedStyles, original, profileId }: MusicPlan) =>
  [
    // How a voice sounds says nothing about the music.
    ...selectedStyles.flatMap(({ category, name }) => (category === timbre ? [] : name)),
    ...(singsIn(profileId) === "our words" ? [mannerIn(original.userPrompt)] : []),
    // Lyrics don't tell how they are to sound.
    singsIn(profileId) === "own words" ? original.title : original.userPrompt,
  ].join("\n");

/** The song that an order leads to. What it leaves open follows from the seed. */
export function songOf(plan: MusicPlan, seed: number, seconds: number): Song {
  const { userPrompt } = plan.original;
  const { lyrics = writeLyrics({ topic: userPrompt, seed, seconds }) } = plan.providerBody.input;
  const isMan = (plan.providerBody.input.gender ?? genderIn(userPrompt, seed)) === "male";
  const singing = plan.selectedStyles.find(({ category }) => category === timbre)?.name ?? "";
  return {
    lyrics,
    text: describe(plan),
    seed,
    // Each singer has a name, and so a voice of their own.
    voice: `${isMan ? "男" : "女"}歌手${seed % 9}${singing}`,
    seconds,
  };
}

/** Descriptions often say who is to sing; otherwise a number decides. */
export const genderIn = (text: string, number: number) =>
  ({ 男声: "male", 女声: "female" })[/男声|女声/.exec(text)?.[0] ?? ""] ??
  (number % 2 === 0 ? "male" : "female");
