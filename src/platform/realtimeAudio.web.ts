/*
 * Carries the sound of a call in a browser with Web Audio. `prepare` opens the microphone and
 * stores a session under its id; it has to come first, since `current` throws for an id without a
 * session. After `start`, a worklet node posts blocks of 16-bit values, which `tell` hands to the
 * listeners as numbered base64 moments. `play` queues the answers one behind another, and `stop`
 * gives up the microphone and the context.
 */
import type { RealtimeAudio, SoundEvent } from "./realtimeAudio";

interface Session {
  stream: MediaStream;
  context: AudioContext;
  /** What plays or waits for it, and when it will all have been heard. */
  playing: Set<AudioBufferSourceNode>;
  playsUntil: number;
}

const inputRate = 16_000;
const outputRate = 24_000;
const listeners = new Set<(event: SoundEvent) => void>();
const sessions = new Map<string, Session>();

function current(id: string): Session {
  const session = sessions.get(id);
  if (!session) throw new Error("原音频会话已结束");
  return session;
}

function tell(event: SoundEvent) {
  for (const listener of listeners) listener(event);
}

export const realtimeAudio: RealtimeAudio = {
  protocol: 1,
  inputRate,
  outputRate,

  async prepare(id) {
    const stream = await navigator.mediaDevices.getUserMedia({
      audio: { echoCancellation: true, noiseSuppression: true, autoGainControl: true },
    });
    const context = new AudioContext();
    // Stored before the worklet loads, so that `stop` can find the session and turn the microphone
    // off when loading fails.
    sessions.set(id, { stream, context, playing: new Set(), playsUntil: 0 });
    try {
      await context.audioWorklet.addModule("/microphone.js");
    } catch {
      await realtimeAudio.stop(id);
      throw new Error("当前浏览器不能进行语音通话");
    }
  },

  validateSession: async (id) => {
    const isOn = current(id)
      .stream.getTracks()
      .every(({ readyState }) => readyState === "live");
    if (!isOn) throw new Error("麦克风已断开，请重新进入通话");
  },

  async start(id) {
    const { stream, context } = current(id);
    // A browser may hold a new context suspended until the user has acted on the page.
    await context.resume();
    const microphone = new AudioWorkletNode(context, "microphone");
    let sequence = 0;
    microphone.port.onmessage = ({ data }: MessageEvent<Int16Array>) => {
      sequence += 1;
      const bytes = new Uint8Array(data.buffer);
      tell({ sessionId: id, type: "pcm", sequence, pcm: btoa(String.fromCharCode(...bytes)) });
    };
    // This fires when the microphone goes away by itself, not on `track.stop()`, so an ordinary
    // `stop` reports no error.
    for (const track of stream.getTracks())
      track.onended = () => tell({ sessionId: id, type: "error", message: "麦克风已断开" });
    // It puts nothing out; a node runs only on the way to the speaker.
    context.createMediaStreamSource(stream).connect(microphone).connect(context.destination);
  },

  setMuted(id, isMuted) {
    for (const track of current(id).stream.getTracks()) track.enabled = !isMuted;
  },

  async play(id, pcm) {
    const own = current(id);
    const bytes = Uint8Array.from(atob(pcm), (letter) => letter.charCodeAt(0));
    // Two bytes make one value: 4,800 bytes are 2,400 values, a tenth of a second at `outputRate`.
    const sound = own.context.createBuffer(1, bytes.length / 2, outputRate);
    sound.copyToChannel(
      Float32Array.from(new Int16Array(bytes.buffer), (value) => value / 32_768),
      0,
    );
    const source = new AudioBufferSourceNode(own.context, { buffer: sound });
    source.connect(own.context.destination);
    source.onended = () => own.playing.delete(source);
    own.playing.add(source);
    // Begins where the queue ends, or at once when it has run dry. At 5.0 with `playsUntil` 5.3, a
    // piece of 0.1 seconds starts at 5.3 and moves `playsUntil` to 5.4.
    const beginsAt = Math.max(own.context.currentTime, own.playsUntil);
    source.start(beginsAt);
    own.playsUntil = beginsAt + sound.duration;
  },

  clearPlayback(id) {
    const own = current(id);
    // Stopping also reaches pieces that are scheduled but not yet heard; `onended` then takes each
    // out of the set.
    for (const source of own.playing) source.stop();
    own.playsUntil = 0;
  },

  /** The page takes each moment as it comes, so none can pile up. */
  acknowledge() {},

  async stop(id) {
    const { stream, context } = current(id);
    // Removed first, so that a call made while the context closes already fails in `current`.
    sessions.delete(id);
    for (const track of stream.getTracks()) track.stop();
    await context.close();
  },

  addListener(_, listener) {
    listeners.add(listener);
    return { remove: () => void listeners.delete(listener) };
  },
};
