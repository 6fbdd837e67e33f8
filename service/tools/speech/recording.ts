import { createHash } from "node:crypto";
import * as v from "valibot";
import { longestForPhotos } from "@/avatars/photo/speech/anchorSpeechTool";
import type { JobOf } from "../../../studio/studio";
import type { Workshop } from "../../orders/family";
import { refuse } from "../../refusal";

/** Speech is saved as a head, and then two bytes for each value. */
const head = 44;
export const sampleRate = 24_000;
const lengthInBytes = (seconds: number) => 2 * Math.ceil(seconds * sampleRate);

/** In seconds. */
export const lengthOf = (wav: Buffer) => (wav.length - head) / lengthInBytes(1);

/** Exactly so many seconds, with silence after what is shorter. */
export function fitted(wav: Buffer, seconds: number): Buffer {
  const whole = Buffer.alloc(head + lengthInBytes(seconds));
  wav.copy(whole);
  whole.writeUInt32LE(whole.length - 8, 4);
  whole.writeUInt32LE(whole.length - head, head - 4);
  return whole;
}

/** Nothing is heard in it; it can be joined with the other. */
export const silenceLike = (wav: Buffer, seconds: number) => fitted(wav.subarray(0, head), seconds);

/** Adds silence at the end of what is shorter than so many seconds. */
export const lengthen = (wav: Buffer, seconds: number) =>
  lengthOf(wav) < seconds ? fitted(wav, seconds) : wav;

const readLength = v.object({ seconds: v.number() });

/** Refuses what would take too long to say, before it has a price. */
export async function demandSpeakable(of: JobOf<"cues">["of"], draw: Workshop["draw"]) {
  const cues = await draw({ kind: "cues", of });
  const seconds = Math.ceil(v.parse(readLength, JSON.parse(cues.toString())).seconds);
  if (seconds > longestForPhotos)
    refuse(
      400,
      `这段文案要说${seconds}秒，照片数字人最多${longestForPhotos}秒，请加快语速或精简文案`,
    );
}

/** Tells whether two speeches are of the same parts. */
export const fingerprint = (parts: unknown[]) =>
  createHash("sha256").update(JSON.stringify(parts)).digest("hex");
