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
