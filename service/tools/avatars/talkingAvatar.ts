import * as v from "valibot";
import { sampleRate } from "@/avatars/drivingVoice";
import { reader, uuid, wholeNumber } from "@/core/records";
import { homeTools } from "@/home/tools";
import { speakingPoints } from "../../films/shownLength";
import type { Family, Tool } from "../../orders/family";
import { closing, hiding, history } from "../../orders/offers";
import { savedRecord } from "../../orders/savedRecord";
import type { TaskReading } from "../../orders/taskReadings";
import { fingerprint, usedFile } from "../../orders/usedFile";
import { sha256Of } from "../../sha256";
import { measurePerson } from "./personFilm";
import { readVoice } from "./spokenVoice";

const profileId = 327;
const model = "videoretalk";

const readRequest = reader(
  v.object({
    requestId: uuid,
    mode: v.literal(0),
    videoId: wholeNumber(1),
    audioId: wholeNumber(1),
  }),
  "请选择人物视频、完整配音和标准模式后重新报价",
);

/** Phones want the length below two minutes, also in whole milliseconds. */
const longest = { samples: (119_999 * sampleRate) / 1000, length: "短于2分钟" };

/** The person of a film says what is on a sound. */
const tool: Tool = {
  name: { profileId },
  title: homeTools[327].title,
  async readOrder(request, workshop) {
    const { requestId, mode, videoId, audioId } = readRequest(request);
    const { draw } = workshop;
    const film = usedFile(workshop, videoId, "人物视频");
    const sound = usedFile(workshop, audioId, "配音");
    const videoDetails = await measurePerson(film, draw);
    const { content, audio, voice } = await readVoice(sound, draw, longest);
    const { width, height, durationUs } = videoDetails;
    const filmSeconds = durationUs / 1_000_000;
    const source = {
      profileId,
      mode,
      componentHash: sha256Of(`${model} ${film.sha256} ${voice.sha256}`),
      video: { ...fingerprint("video", film), durationMs: film.durationMs, width, height },
      audio,
      videoDetails,
      voice,
      maxOutputSeconds: Math.max(filmSeconds, voice.duration),
    };
    const points = speakingPoints(voice);
    const binding = { source, model, mode, points, bucket: "aigc" };
    return {
      prices: [{ points, bucket: "aigc" }],
      files: [film, sound],
      quote: { requestId, ...binding },
      record: binding,
      async make(_, tell) {
        const talk = { kind: "talk", film: film.path, voice: content } as const;
        return { file: { content: await draw(talk, false, tell), type: "mp4" } };
      },
    };
  },
};

const readSource = v.object({
  source: v.object({ voice: v.object({ duration: v.number() }), maxOutputSeconds: v.number() }),
});

function recordOf(reading: TaskReading) {
  const { quote, archive } = reading;
  const { source } = quote ? v.parse(readSource, quote.record) : {};
  return {
    ...savedRecord(profileId, reading),
    ...(source && {
      fullAudioSeconds: source.voice.duration,
      maxOutputSeconds: source.maxOutputSeconds,
    }),
    ...(archive?.file && { duration: archive.file.durationMs / 1000 }),
  };
}

export const talkingAvatar: Family = {
  path: "mobile/video-avatar",
  noun: "口播视频",
  takesLong: true,
  tools: [tool],
  offers: [closing("finish"), history("requests"), hiding("history/hide")],
  recordOf,
  words: { fileGone: "人物视频或配音已被删除，请重新选择后制作。" },
};
