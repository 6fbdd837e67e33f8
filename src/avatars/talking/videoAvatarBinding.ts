/*
 * Checks a price that came from the service before anything relies on it. The outer record is read
 * first, then its source passes through a chain of checks, each with its own message, from shape
 * to the sums between fields. Given a form, the source must also be priced from exactly its two
 * files.
 */
import * as v from "valibot";
import { drivingVoice, isGapless, isMeasured, sampleRate, voicePart } from "@/avatars/drivingVoice";
import { demand, reader, sha256, wholeNumber } from "@/core/records";
import { isPriced } from "@/paid/saved/savedOrders";
import type { VideoAvatarForm } from "./videoAvatarForm";
import { mostBytes, profileId } from "./videoAvatarTool";

const origin = v.object({
  profileId: v.literal(profileId),
  mode: v.literal(0),
  componentHash: sha256,
});

/**
 * The bounds shut out 2 and 120 seconds themselves. A fingerprint that carries a source of its own
 * is refused.
 */
const fingerprint = (kind: "video" | "audio") => ({
  kind: v.literal(kind),
  fileId: wholeNumber(1),
  mime: v.pipe(v.string(), v.startsWith(`${kind}/`)),
  bytes: wholeNumber(1, mostBytes[kind]),
  sha256,
  durationMs: wholeNumber(2001, 119_999),
  source: v.optional(v.never()),
});

const size = { width: v.number(), height: v.number() };
/**
 * The size of the film is given twice and has to agree. Here it only has to be a number; its range
 * is checked with the details, which has another message.
 */
const files = v.pipe(
  v.object({
    video: v.object({ ...fingerprint("video"), ...size }),
    audio: v.object(fingerprint("audio")),
    videoDetails: v.object(size),
  }),
  v.check(
    ({ video, videoDetails: { width, height } }) =>
      video.width === width && video.height === height,
  ),
);

const side = wholeNumber(640, 2048);
/**
 * The same open range of 2 to 120 seconds in finer units: microseconds for the film and samples
 * for the voice, at 24,000 a second 48,001 to 2,879,999.
 */
const details = v.object({
  videoDetails: v.object({
    width: side,
    height: side,
    durationUs: wholeNumber(2_000_001, 119_999_999),
    fps: v.pipe(v.number(), v.minValue(15), v.maxValue(60)),
    codec: v.picklist(["h264", "hevc"]),
    rotation: v.literal(0),
  }),
  voice: drivingVoice(2 * sampleRate + 1, 120 * sampleRate - 1),
});

const whole = v.object({
  voice: v.object({ parts: v.strictTuple([voicePart]) }),
  maxOutputSeconds: v.number(),
});

type Origin = v.InferOutput<typeof origin>;
type Files = v.InferOutput<typeof files>;
type Details = v.InferOutput<typeof details>;
type Whole = v.InferOutput<typeof whole>;

/** What was priced: both files as the service measured them. */
export type VideoAvatarSource = Origin & Files & Details & Whole;

/** Gives the very record that came: later ones are compared with it as text. */
function source(value: unknown, form?: VideoAvatarForm): VideoAvatarSource {
  // The order matters: each v.is narrows the type and proves the fields that the next function
  // reads, so isFitting and isWhole never meet a missing one.
  demand(v.is(origin, value), "原口播来源入口或模式不同");
  demand(v.is(files, value), "原人物视频或配音指纹无效");
  demand(v.is(details, value) && isFitting(value), "原口播完整视频或声音规格不同");
  demand(v.is(whole, value) && isWhole(value), "原口播声音有缺段或时长变化");
  demand(!form || isOf(value, form), "报价使用了其他人物视频、声音或生成模式");
  // v.is only tests. Parsing would build a new object without the fields that the schemas don't
  // name.
  return value;
}

/**
 * The voice may differ from its file by a quarter of a second and the film by one millisecond: 10
 * seconds against 10,300 ms is refused, as is a film of 8,000,000 µs against 8002 ms. One file
 * can't serve as both film and voice.
 */
function isFitting({ video, audio, videoDetails, voice }: Files & Details): boolean {
  const isFilm = video.mime === "video/mp4" || video.mime === "video/quicktime";
  return (
    isFilm &&
    isMeasured(voice) &&
    video.fileId !== audio.fileId &&
    Math.abs(voice.duration - audio.durationMs / 1000) <= 0.25 &&
    Math.abs(videoDetails.durationUs / 1000 - video.durationMs) <= 1
  );
}

/**
 * The single part has to end at the last sample. The longest output is compared exactly: a film of
 * 8 seconds and a voice of 10 allow 10 and nothing near it.
 */
function isWhole({ videoDetails, voice, maxOutputSeconds }: Details & Whole): boolean {
  return (
    isGapless(voice.parts) &&
    voice.parts[0].endSample === voice.samples &&
    maxOutputSeconds === Math.max(videoDetails.durationUs / 1_000_000, voice.duration)
  );
}

const isOf = ({ video, audio }: Files, form: VideoAvatarForm) =>
  form.mode === 0 && isPriced(video, form.video) && isPriced(audio, form.audio);

/**
 * The source stays unknown here, so that its faults are told by the finer messages of source().
 */
const readPrice = reader(
  v.object({
    source: v.unknown(),
    model: v.literal("videoretalk"),
    mode: v.literal(0),
    points: v.pipe(v.number(), v.gtValue(0), v.ltValue(1_000_000_000)),
    bucket: v.literal("aigc"),
  }),
  "原口播模型或完整算力报价不同",
);

/** What is bought, and for how much. With a form it has to be exactly that form. */
export function binding(value: unknown, form?: VideoAvatarForm) {
  const price = readPrice(value);
  return { ...price, source: source(price.source, form) };
}
