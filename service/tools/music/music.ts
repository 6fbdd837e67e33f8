import * as v from "valibot";
import { reader } from "@/core/records";
import { type MusicPlan, orlimMusicMaximumSeconds, planOrlimMusic } from "@/sounds/music/musicPlan";
import { orlimMusicTools } from "@/sounds/music/musicTool";
import { unheardIn, unplayedIn } from "../../../studio/studio";
import type { Family, Tool, Workshop } from "../../orders/family";
import { closing, hiding, history } from "../../orders/offers";
import type { TaskReading } from "../../orders/taskReadings";
import { refuse } from "../../refusal";
import { sha256Of } from "../../sha256";
import { describe, genderIn, secondsOf, songOf } from "./songs";

const readOrder = reader(
  v.object({ body: v.looseObject({ insId: v.number(), userPrompt: v.string() }) }),
  "请输入歌曲主题",
);

const named = v.object({ body: v.object({ insId: v.number() }) });

/** Seconds. */
const perPoint = 10;

const readCues = reader(v.object({ seconds: v.number() }), "歌曲暂时无法生成，请稍后重试");

const composing = ({ insId, title, sings }: (typeof orlimMusicTools)[number]): Tool => ({
  name: { profileId: insId },
  title,
  async readOrder(request, { draw }) {
    const { body } = readOrder(request);
    // An order that is read again has the same singer.
    const plan = planOrlimMusic(body, genderIn(body.userPrompt, body.userPrompt.length));
    // Lyrics don't tell how they are to sound.
    if (sings !== "own words") demandPlayable(body.userPrompt);
    // What nobody here has words for is refused before it has a price.
    if (!plan.providerBody.input.is_instrumental) songOf(plan, 0, 0);
    const seconds = await longestOf(plan, draw);
    const shorten = sings === "own words" ? "精简歌词" : "缩短时长";
    if (seconds > orlimMusicMaximumSeconds) refuse(400, `音乐最长10分钟，请${shorten}后重试`);
    const points = Math.ceil(seconds / perPoint);
    const price = { points, bucket: "basic" } as const;
    return {
      prices: [price],
      prompt: plan.original.userPrompt,
      quote: { plan, pricingVersion: "music-1" },
      record: { plan, ...price },
      // Of songs that are written here, users read the words first.
      proof: sings === "our words" ? "varied" : undefined,
      async make(seed) {
        const { words, content, length } = await play(plan, seed, seconds, draw);
        const sha256 = sha256Of(content);
        return {
          file: { content, type: "mp3" },
          text: JSON.stringify({ words, durationMs: Math.round(length * 1000), sha256 }),
          points: Math.min(points, Math.ceil(length / perPoint)),
        };
      },
    };
  },
});

/** Refuses by name what nobody here can play. */
function demandPlayable(wish: string) {
  const sound = unheardIn(wish);
  if (sound) refuse(400, `还没有「${sound}」，换成鸟鸣、雨声、流水、海浪、风声、虫鸣或篝火试试`);
  const instrument = unplayedIn(wish);
  if (instrument)
    refuse(400, `还没有「${instrument}」，换成钢琴、吉他、古筝、二胡、笛子或唢呐试试`);
}

/** The user's own lyrics take their time; all else is as long as they ask. */
const longestOf = async (plan: MusicPlan, draw: Workshop["draw"]) =>
  plan.providerBody.input.lyrics
    ? Math.ceil(await lengthOf(songOf(plan, 0, 0), draw))
    : secondsOf(plan);

async function lengthOf(song: ReturnType<typeof songOf>, draw: Workshop["draw"]) {
  const cues = await draw({ kind: "cues", of: song });
  return readCues(JSON.parse(cues.toString())).seconds;
}

async function play(plan: MusicPlan, seed: number, seconds: number, draw: Workshop["draw"]) {
  const format = "mp3";
  if (plan.providerBody.input.is_instrumental) {
    const piece = { text: describe(plan), seed, seconds, format } as const;
    return { length: seconds, words: "", content: await draw({ kind: "music", ...piece }) };
  }
  const song = songOf(plan, seed, seconds);
  const [length, content] = await Promise.all([
    lengthOf(song, draw),
    draw({ kind: "song", ...song, format }),
  ]);
  // Who wrote the lyrics knows them.
  return { length, words: plan.providerBody.input.lyrics ? "" : song.lyrics, content };
}

const readMade = reader(
  v.object({ words: v.string(), durationMs: v.number(), sha256: v.string() }),
  "原音乐记录无法读取",
);

/** A piece that can't be saved yet is tried again later; until then phones are told why. */
function outcomeOf({ task, archive }: TaskReading) {
  if (!archive) return {};
  const { words, ...measures } = readMade(JSON.parse(task.text));
  const isSettled = archive.status === "ready" || archive.status === "removed";
  return {
    message: archive.status === "retry" ? archive.message : words,
    archive: {
      status: isSettled ? archive.status : "pending",
      ...(archive.status !== "removed" && measures),
      ...(archive.file && { file: archive.file.record }),
    },
  };
}

function recordOf(reading: TaskReading) {
  const { task, status, quote, points } = reading;
  const { teamId, requestId, id, createdAt } = task;
  const { reserved, charged, returned } = points;
  return {
    ...JSON.parse(task.tool),
    teamId,
    requestId,
    id,
    status,
    canCancel: status === "preparing",
    notSubmitted: id === null,
    createdAt,
    message: status === "failed" ? task.message : "",
    ...quote?.record,
    ...outcomeOf(reading),
    creditLedger: {
      bucket: "basic",
      reserved: reserved - charged - returned,
      settled: charged,
      refunded: returned,
      review: false,
    },
  };
}

/** Songs and music without a singer. */
export const music: Family = {
  path: "mobile/music",
  noun: "音乐",
  tools: orlimMusicTools.map(composing),
  nameOf: (order) => (v.is(named, order) ? { profileId: order.body.insId } : {}),
  waitsToBegin: true,
  offers: [
    closing("cancel"),
    history("requests"),
    hiding("history/hide", (requestIds) => ({ hidden: requestIds })),
  ],
  recordOf,
};
