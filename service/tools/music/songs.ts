import { createHash } from "node:crypto";
import type { MusicPlan } from "@/sounds/music/musicPlan";
import type { JobOf } from "../../../studio/studio";
import { refuse } from "../../refusal";
import { writeKind } from "../writing/kinds";

type Song = Omit<JobOf<"song">, "kind">;

/** How long the user wants it, in seconds, if they say so. */
export function askedSeconds(text: string): number | undefined {
  const [, count = "", unit] = /(\d+(?:\.\d+)?|[一两二三四五])\s*(秒|分钟)/.exec(text) ?? [];
  if (!unit) return undefined;
  const number = "一两三四五".indexOf(count.replace("二", "两")) + 1 || Number(count);
  return unit === "秒" ? number : number * 60;
}

/** The styles come first, because the first line that names one decides. */
export const describe = ({ selectedStyles, original }: MusicPlan) =>
  [...selectedStyles.map(({ name }) => name), original.userPrompt].join("\n");

/** Slow songs take so long for a bar, in seconds. */
const slowBar = 4;
/** Those that nobody sings in. */
const openingAndEnd = 5;

/** How long a song can get: each phrase has two bars for every ten syllables. */
export function longestSong({ lyrics, seconds = 0 }: Song): number {
  const phrases = lyrics
    .split(/[，。！？、；：,.!?;:\n]+/)
    .map((phrase) => phrase.match(/\p{Script=Han}|[a-z]{1,3}/giu)?.length ?? 0);
  const bars = phrases.reduce((sum, syllables) => sum + 2 * Math.ceil(syllables / 10), 0);
  if (bars === 0) refuse(400, "歌词里没有可以演唱的文字");
  return Math.max(seconds, (bars + openingAndEnd) * slowBar);
}

const lyricsWriting = 317;

/** The song that an order leads to. What it leaves open follows from the seed. */
export function songOf(plan: MusicPlan, seed: number): Song {
  const { userPrompt } = plan.original;
  const { lyrics = writeLyrics(userPrompt, seed) } = plan.providerBody.input;
  const isMan = (plan.providerBody.input.gender ?? genderIn(userPrompt, seed)) === "male";
  const timbre = plan.selectedStyles.find(({ category }) => category === "音色风格")?.name ?? "";
  const seconds = askedSeconds(userPrompt);
  return {
    lyrics,
    text: describe(plan),
    seed,
    // Each singer has a name, and so a voice of their own.
    voice: `${isMan ? "男" : "女"}歌手${seed % 9}${timbre}`,
    ...(seconds && { seconds }),
  };
}

function writeLyrics(userPrompt: string, seed: number): string {
  // What it is about, and not that it is a song.
  const topic = userPrompt.replace(/的?[一1]首歌曲?/g, "") || userPrompt;
  const written = writeKind({ profileId: lyricsWriting, topic, seed, room: 0.5 });
  return written.replace(/^《.*》\s*/, "").trim();
}

/** Descriptions often say who is to sing. */
const genderIn = (text: string, seed: number) =>
  ({ 男声: "male", 女声: "female" })[/男声|女声/.exec(text)?.[0] ?? ""] ??
  (seed % 2 === 0 ? "male" : "female");

/** Who sings when the user leaves it open. An order that is read again has the same singer. */
export const singerFor = (words: string) =>
  createHash("sha256").update(words).digest().readUInt8() % 2 === 0 ? "female" : "male";
