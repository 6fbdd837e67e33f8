import type { RealtimeAudio, SoundEvent } from "../realtimeAudio";
import { isAlive, reachDevice, reading } from "./link";

const listeners = new Set<(event: SoundEvent) => void>();
let sessionId = "";

/** The sound of a call, for a test to speak and to listen. */
export const sound = {
  /** What the app asked of the device, as "play" or "mute". */
  asked: [] as string[],
  /** Lets the device tell something of the session that was prepared last. */
  tell(event: Omit<SoundEvent, "sessionId">) {
    if (isAlive()) for (const listener of listeners) listener({ sessionId, ...event });
  },
};

const note = (name: string) => async () => void sound.asked.push(name);
const ask = (name: string) => () => reachDevice(reading(`${name} sound`), note(name));

export const realtimeAudio: RealtimeAudio = {
  protocol: 1,
  inputRate: 16_000,
  outputRate: 24_000,
  prepare(id) {
    sessionId = id;
    return ask("prepare")();
  },
  validateSession: ask("validate"),
  start: ask("start"),
  play: note("play"),
  stop: note("stop"),
  setMuted: (_, isMuted) => void sound.asked.push(isMuted ? "mute" : "unmute"),
  clearPlayback: () => void sound.asked.push("clear"),
  acknowledge: (_, sequence) => void sound.asked.push(`took ${sequence}`),
  addListener(_, listener) {
    listeners.add(listener);
    return { remove: () => void listeners.delete(listener) };
  },
};
