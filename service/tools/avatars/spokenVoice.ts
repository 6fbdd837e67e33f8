import { createHash } from "node:crypto";
import { readFile } from "node:fs/promises";
import { refuse } from "../../refusal";
import type { TeamFile, Workshop } from "../../work/family";
import { lengthOf } from "./personFilm";

const sampleRate = 24_000;

export const sha256Of = (content: string | Uint8Array) =>
  createHash("sha256").update(content).digest("hex");

/** Makes one channel of a sound, as avatars speak it, and measures that. */
export async function readVoice({ record, path }: TeamFile, draw: Workshop["draw"]) {
  if (!record.mime.startsWith("audio/")) refuse(400, "请选择一段声音作为配音");
  const content = await draw({ kind: "mix", sounds: [await readFile(path)], isSpeech: true });
  // Two bytes for each value, after a head of 44.
  const samples = Math.floor((content.length - 44) / 2);
  const duration = samples / sampleRate;
  if (samples <= 2 * sampleRate || samples >= 120 * sampleRate)
    refuse(400, `配音需长于2秒、短于2分钟，当前为${lengthOf(1000 * duration)}，请换一段配音`);
  const bytes = 2 * samples + 44;
  const sha256 = sha256Of(content);
  const part = { index: 0, startSample: 0, endSample: samples, samples, duration, bytes, sha256 };
  const voice = { sampleRate, channels: 1, format: "wav", samples, duration, bytes, sha256 };
  return { content, voice: { ...voice, parts: [part] } };
}
