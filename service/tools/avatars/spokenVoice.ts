import { readFile } from "node:fs/promises";
import { measuresOf, sampleRate } from "@/avatars/drivingVoice";
import { lengthText } from "../../films/shownLength";
import type { TeamFile, Workshop } from "../../orders/family";
import { fingerprint } from "../../orders/usedFile";
import { refuse } from "../../refusal";
import { sha256Of } from "../../sha256";

interface Limits {
  samples: number;
  /** The same for people: "短于2分钟". */
  length: string;
  /** What is spoken at a time; without it that is the whole voice. */
  part?: number;
}

/** A file has a head, which tells how much follows: after 4 bytes with the rest of the head, after 40 without. */
const headBytes = 44;

/** Makes one channel of a sound, as avatars speak it, and measures that. */
export async function readVoice(sound: TeamFile, draw: Workshop["draw"], most: Limits) {
  if (!sound.record.mime.startsWith("audio/")) refuse(400, "请选择一段声音作为配音");
  const refuseLength = (milliseconds: number) =>
    refuse(400, `配音需长于2秒、${most.length}，当前为${lengthText(milliseconds)}，请换一段配音`);
  // Hours of sound would fill the memory. What a file says of its length may be a little wrong.
  if (sound.durationMs > (2000 * most.samples) / sampleRate) refuseLength(sound.durationMs);
  const sounds = [await readFile(sound.path)];
  const content = await draw({ kind: "mix", sounds, isSpeech: true });
  const samples = Math.floor((content.length - headBytes) / 2);
  const { duration } = measuresOf(samples);
  if (samples <= 2 * sampleRate || samples > most.samples) refuseLength(1000 * duration);
  if (isSilent(content)) refuse(400, "这段配音里听不到声音，请换一段配音，或重新录制");
  return {
    content,
    /** The file that it was made from. */
    audio: { ...fingerprint("audio", sound), durationMs: Math.ceil(1000 * duration) },
    voice: {
      sampleRate,
      channels: 1,
      format: "wav",
      ...measuresOf(samples),
      sha256: sha256Of(content),
      parts: divide(content, samples, most.part),
    },
  };
}

/** Of 32768. */
const faintest = 300;

/** Nobody moves their lips to what a microphone has missed. */
function isSilent(content: Buffer): boolean {
  for (let at = headBytes; at < content.length - 1; at += 2)
    if (Math.abs(content.readInt16LE(at)) > faintest) return false;
  return true;
}

/** As few parts as can be, all of a length. */
function divide(content: Buffer, samples: number, longest = samples) {
  const count = Math.ceil(samples / longest);
  const cut = (index: number) => Math.floor((samples * index) / count);
  return Array.from({ length: count }, (_, index) => {
    const [startSample, endSample] = [cut(index), cut(index + 1)];
    const measures = measuresOf(endSample - startSample);
    const sha256 = sha256Of(partOf(content, startSample, endSample));
    return { index, startSample, endSample, ...measures, sha256 };
  });
}

/** A part as a file of its own. */
function partOf(content: Buffer, startSample: number, endSample: number): Buffer {
  const head = Buffer.from(content.subarray(0, headBytes));
  const values = content.subarray(headBytes + 2 * startSample, headBytes + 2 * endSample);
  head.writeUInt32LE(headBytes - 8 + values.length, 4);
  head.writeUInt32LE(values.length, headBytes - 4);
  return Buffer.concat([head, values]);
}
