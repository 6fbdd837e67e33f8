import * as v from "valibot";
import { longestForPhotos } from "@/avatars/photo/speech/anchorSpeechTool";
import { reader, uuid } from "@/core/records";
import { voices } from "@/paid/voices/voices";
import { tracks } from "@/sounds/speech/tracks";
import {
  readSynthesisForm,
  type SynthesisForm,
  type SynthesisTool,
  shortestForPhotos,
} from "@/sounds/synthesis/synthesisForm";
import { trackTune } from "../../assets/trackTune";
import type { Faults } from "../../faults";
import { lengthen, lengthOf, sampleRate } from "../../films/recording";
import type { Family, Tool, Workshop } from "../../orders/family";
import { closing } from "../../orders/offers";
import { savedStatus, type TaskReading } from "../../orders/taskReadings";
import { refuse } from "../../refusal";
import { sha256Of } from "../../sha256";
import { divide } from "./divide";
import { demandSpeakable } from "./speakable";
import type { SpokenParts } from "./spokenParts";

interface Parts {
  faults: Faults;
  spoken: SpokenParts;
}

const readRequest = reader(v.looseObject({ requestId: uuid }), "请求编号无效");

/** How loud music is under a voice. */
const bgmVolume = 0.3;
/** In seconds. Phones take no longer one. */
const longestSpeech = 600;
/** In seconds: so much is spoken for a point, and so long takes a sign of the slowest voice. */
const secondsAPoint = 40;
const longestSign = 0.3;

/** Who says what, part by part, and over which music. */
function scriptOf({ text, speakerId, bgmId, rate = 1, pitch = 0 }: SynthesisForm) {
  const voice = voices.find(({ id }) => id === speakerId)?.name ?? "";
  const track = tracks.find(({ id }) => id === bgmId);
  const parts = divide(text);
  if (parts.length === 0) refuse(400, "文字里没有可以朗读的内容");
  const say = (part: string) => ({ text: part, voice, speed: rate, pitch });
  return { voice, track, parts, rate, pitch, say };
}

type Script = ReturnType<typeof scriptOf>;

/** What a quote names and every record repeats. */
function bindingOf(
  { profileId, movesPhoto }: SynthesisTool,
  form: SynthesisForm,
  { voice, track, parts, rate, pitch }: Script,
) {
  return {
    source: { profileId, ...form },
    model: "qwen-audio-3.1-tts-next",
    output: {
      format: "wav",
      sampleRate,
      channels: 1,
      rate,
      ...(pitch !== 0 && { pitch }),
      bgmVolume: track ? bgmVolume : 0,
      ...(movesPhoto && { minimumDuration: shortestForPhotos }),
    },
    componentHash: sha256Of(JSON.stringify([voice, rate, pitch, track, parts])),
    segmentsTotal: parts.length,
  };
}

/** In seconds: so long music goes on after the last word, and fades out. */
const fading = 2;

/** Puts the parts together, with the music under them. */
function mix({ track }: Script, sounds: Buffer[], draw: Workshop["draw"]): Promise<Buffer> {
  const last = sounds.at(-1);
  if (!track || !last) return draw({ kind: "mix", sounds, isSpeech: true });
  return draw({
    kind: "mix",
    sounds: [...sounds.slice(0, -1), lengthen(last, lengthOf(last) + fading)],
    isSpeech: true,
    music: trackTune(track),
    musicVolume: bgmVolume,
  });
}

function demandShort(seconds: number, { movesPhoto }: SynthesisTool) {
  if (seconds > longestSpeech) refuse(400, "配音超过10分钟，请分成几段重新生成。");
  if (movesPhoto && seconds > longestForPhotos)
    refuse(400, "配音超过3分钟，请加快语速或精简文案。");
}

const speaking = (tool: SynthesisTool, { faults, spoken }: Parts): Tool => ({
  name: { profileId: tool.profileId },
  title: tool.title,
  async readOrder(request, { teamId, draw }) {
    const { requestId, profileId, ...fields } = readRequest(request);
    const form = readSynthesisForm(tool)(fields);
    const script = scriptOf(form);
    const { parts, rate, say } = script;
    if (tool.movesPhoto) await demandSpeakable(say(form.text), draw);
    const speech = { teamId, requestId };
    const longest = (form.text.length * longestSign) / rate;
    const price = { points: Math.ceil(longest / secondsAPoint), bucket: "basic" } as const;
    const binding = bindingOf(tool, form, script);

    async function make() {
      if (spoken.restOf(speech)) return { isResting: true } as const;
      const fault = faults.take("POST", "studio/speech");
      const ready = fault ? Math.ceil(parts.length / 2) : parts.length;
      const speakPart = (text: string, place: number) =>
        spoken.part(speech, place, () =>
          draw({ kind: "speech", ...say(text), goesOn: place < parts.length - 1 }),
        );
      const sounds = await Promise.all(parts.slice(0, ready).map(speakPart));
      if (fault) {
        spoken.rest(speech, fault.kind === "lost" ? "awaiting_resume" : "blocked");
        return { isResting: true } as const;
      }
      const said = await mix(script, sounds, draw);
      spoken.drop(speech);
      const seconds = lengthOf(said);
      demandShort(seconds, tool);
      const content = tool.movesPhoto ? lengthen(said, shortestForPhotos) : said;
      return {
        file: { content, type: "wav" as const },
        // Phones are told how long it is.
        text: String(lengthOf(content)),
        points: Math.min(price.points, Math.ceil((seconds / secondsAPoint) * 10) / 10),
      };
    }

    return {
      prices: [price],
      prompt: form.text,
      quote: {
        requestId,
        reconstruction: true,
        originalVoiceExact: false,
        originalOutputSpecVerified: false,
        ...binding,
      },
      record: { ...binding, ...price },
      make,
    };
  },
});

function statusOf(reading: TaskReading, spoken: SpokenParts) {
  const { status, task } = reading;
  if (status === "preparing" || status === "processing") return spoken.restOf(task) ?? "processing";
  return status === "completed" ? savedStatus(reading) : status;
}

const messages: Record<string, string | undefined> = {
  awaiting_resume: "部分内容已生成，请确认后继续剩余分段。",
  blocked: "配音服务暂时停止，请稍后核对。",
};

function recordOf(reading: TaskReading, spoken: SpokenParts) {
  const { task, quote, points, archive } = reading;
  const { teamId, requestId, createdAt, end, text } = task;
  const status = statusOf(reading, spoken);
  const { segmentsTotal = 0 }: { segmentsTotal?: number } = quote?.record ?? {};
  return {
    ...JSON.parse(task.tool),
    teamId,
    requestId,
    status,
    inFlight: status === "processing",
    createdAt,
    message: status === "failed" ? task.message : (messages[status] ?? archive?.message ?? ""),
    ...(quote && {
      ...quote.record,
      segmentsReady: end === "completed" ? segmentsTotal : spoken.countOf(task),
      settledPoints: points.charged,
      reservedPoints: points.reserved - points.charged - points.returned,
      billingReview: false,
    }),
    ...(archive?.file && { file: archive.file.record }),
    ...(status === "ready" && { duration: Number(text) }),
  };
}

/** Speaks texts in the voices of the catalog, with music under them. */
export const synthesisFamily = (tool: SynthesisTool, parts: Parts): Family => ({
  path: `mobile/${tool.name}`,
  noun: "配音",
  takesLong: true,
  tools: [speaking(tool, parts)],
  offers: [closing("cancel")],
  recordOf: (reading) => recordOf(reading, parts.spoken),
  resume: parts.spoken.goOn,
});
