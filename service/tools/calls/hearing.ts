import { inputRate } from "@/sounds/call/callTool";

/** Seconds of voice until it counts as speaking, and of silence until it has ended. */
const beginning = 0.15;
const pause = 0.8;
/** No room is quieter than that, and a voice is so many times louder than the room. */
const quietest = 0.004;
const voice = 3;

/** How long a 16-bit sound lasts. */
export const secondsOf = (sound: Buffer, rate: number) => sound.length / 2 / rate;

/** Tells by the loudness of a microphone when someone speaks: a moment of 16-bit sound at a time. */
export function createHearing() {
  let room = quietest;
  let isSpeaking = false;
  /** For how long it has sounded as if that were about to change. */
  let turning = 0;
  let spoken = 0;

  return (sound: Buffer) => {
    const seconds = secondsOf(sound, inputRate);
    const loudness = loudnessOf(sound);
    const isVoice = loudness > room * voice;
    // The room gets louder slowly, so that a long sentence doesn't pass for noise.
    room = Math.max(quietest, Math.min(loudness, room * 1.1 ** seconds));
    turning = isVoice === isSpeaking ? 0 : turning + seconds;
    spoken = isSpeaking || isVoice ? spoken + seconds : 0;
    const hasTurned = turning >= (isSpeaking ? pause : beginning);
    const length = spoken;
    if (hasTurned) {
      isSpeaking = !isSpeaking;
      turning = 0;
    }
    return {
      isSpeaking,
      begins: hasTurned && isSpeaking,
      /** How many seconds were spoken, once that has ended. */
      ended: hasTurned && !isSpeaking ? length - pause : undefined,
    };
  };
}

function loudnessOf(sound: Buffer): number {
  let power = 0;
  for (let at = 0; at + 1 < sound.length; at += 2) power += (sound.readInt16LE(at) / 32768) ** 2;
  return Math.sqrt(power / (sound.length / 2));
}
