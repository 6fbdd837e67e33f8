import { requireOptionalNativeModule, type SharedObject } from "expo";

export interface SoundEvent {
  sessionId: string;
  /** "pcm" brings a moment from the microphone. While it is "held", another call has the phone's sound. */
  type: "pcm" | "held" | "free" | "error";
  sequence?: number;
  /** 16-bit sound in base64. */
  pcm?: string;
  message?: string;
}

/**
 * The sound of a call, both ways and without its echo. What is said comes in numbered moments of at most
 * a tenth of a second; what is answered plays in the order in which it arrives.
 */
export interface RealtimeAudio {
  readonly protocol: number;
  /** Values in a second, of the microphone and of what is played. */
  readonly inputRate: number;
  readonly outputRate: number;
  prepare(sessionId: string): Promise<void>;
  /** Fails once the session can't be used any more. */
  validateSession(sessionId: string): Promise<void>;
  start(sessionId: string): Promise<void>;
  /** A muted microphone brings silence. */
  setMuted(sessionId: string, isMuted: boolean): void;
  play(sessionId: string, pcm: string): Promise<void>;
  clearPlayback(sessionId: string): void;
  /** This moment has been taken. */
  acknowledge(sessionId: string, sequence: number): void;
  stop(sessionId: string): Promise<void>;
  addListener(
    name: "TarvoRealtimeAudio",
    listener: (event: SoundEvent) => void,
  ): { remove(): void };
}

declare class NativeSocket extends SharedObject<{
  message(event: { data: string }): void;
  error(): void;
  close(): void;
}> {
  constructor(address: string, protocols: string[]);
  readonly readyState: number;
  readonly bufferedAmount: number;
  send(text: string): void;
  close(): void;
}

/** The module in `modules/`; an older package may lack it. */
export const device = requireOptionalNativeModule<RealtimeAudio & { Socket: typeof NativeSocket }>(
  "TarvoRealtimeAudio",
);

export const realtimeAudio: RealtimeAudio | null = device;
