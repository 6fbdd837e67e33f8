import * as v from "valibot";
import { reader, uuid, wholeNumber } from "@/core/records";
import type { Family, TeamFile, Tool } from "../../work/family";
import { closing, hiding, history } from "../../work/offers";
import type { TaskReading } from "../../work/taskReadings";
import { measurePerson } from "./personFilm";
import { readVoice, sha256Of } from "./spokenVoice";

const profileId = 327;
const model = "videoretalk";
const pointsPerSecond = 2;

const readRequest = reader(
  v.object({
    requestId: uuid,
    mode: v.literal(0),
    videoId: wholeNumber(1),
    audioId: wholeNumber(1),
  }),
  "请选择人物视频、完整配音和标准模式后重新报价",
);

const fingerprint = (kind: "video" | "audio", { record, sha256 }: TeamFile, seconds: number) => {
  const { id: fileId, mime, size: bytes } = record;
  return { kind, fileId, mime, bytes, sha256, durationMs: Math.round(1000 * seconds) };
};

/** The person of a film says what is on a sound. */
const tool: Tool = {
  name: { profileId },
  title: "口播数字人",
  async readOrder(request, { file, draw }) {
    const { requestId, mode, videoId, audioId } = readRequest(request);
    const [film, sound] = [file(videoId), file(audioId)];
    const videoDetails = await measurePerson(film, draw);
    const { content, voice } = await readVoice(sound, draw);
    const { width, height, durationUs } = videoDetails;
    const filmSeconds = durationUs / 1_000_000;
    const source = {
      profileId,
      mode,
      componentHash: sha256Of(`${model} ${film.sha256} ${voice.sha256}`),
      video: { ...fingerprint("video", film, filmSeconds), width, height },
      audio: fingerprint("audio", sound, voice.duration),
      videoDetails,
      voice,
      maxOutputSeconds: Math.max(filmSeconds, voice.duration),
    };
    const points = Math.ceil(voice.duration * pointsPerSecond);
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

function statusOf({ status, archive }: TaskReading) {
  if (status === "preparing") return "processing";
  if (status !== "completed") return status;
  const isSettled = archive?.status === "ready" || archive?.status === "removed";
  return isSettled ? archive.status : "save_pending";
}

const readSource = v.object({
  source: v.object({ voice: v.object({ duration: v.number() }), maxOutputSeconds: v.number() }),
});

function recordOf(reading: TaskReading) {
  const { task, quote, archive, done } = reading;
  const { teamId, requestId, createdAt } = task;
  const status = statusOf(reading);
  const progress = status === "processing" && done ? `已完成 ${Math.round(done * 100)}%` : "";
  const { source } = quote ? v.parse(readSource, quote.record) : {};
  return {
    profileId,
    teamId,
    requestId,
    status,
    inFlight: status === "processing",
    createdAt,
    message: status === "failed" ? task.message : archive?.message || progress,
    billingReview: false,
    ...quote?.record,
    ...(source && {
      fullAudioSeconds: source.voice.duration,
      maxOutputSeconds: source.maxOutputSeconds,
    }),
    ...(archive?.file && {
      file: archive.file.record,
      duration: archive.file.durationMs / 1000,
    }),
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
