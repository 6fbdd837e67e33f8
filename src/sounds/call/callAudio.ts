import { errorText } from "@/core/errorText";
import { demand } from "@/core/records";
import { realtimeAudio, type SoundEvent } from "@/platform/realtimeAudio";
import { recorder } from "@/platform/recorder";
import { inputRate, outputRate } from "./callTool";

export type RealtimeAudioSession = Awaited<ReturnType<typeof prepareRealtimeAudio>>;

/** Bytes of the longest sound that is played in one piece, and of a moment from the microphone. */
const longestAnswer = 262_144;
const longestMoment = 3200;

export function encodePcmBytes(bytes: Uint8Array): string {
  let text = "";
  for (const byte of bytes) text += String.fromCharCode(byte);
  return btoa(text);
}

/** Reads 16-bit sound from base64, which has to be written in the one usual way. */
export function decodePcmBytes(text: string, limit = longestAnswer): Uint8Array {
  const isBase64 =
    text.length <= Math.ceil(limit / 3) * 4 &&
    text.length % 4 === 0 &&
    /^[A-Za-z0-9+/]+={0,2}$/.test(text);
  demand(isBase64, "实时音频分段无效");
  const bytes = Uint8Array.from(atob(text), (letter) => letter.charCodeAt(0));
  const isSound = bytes.length > 0 && bytes.length % 2 === 0 && bytes.length <= limit;
  demand(isSound && encodePcmBytes(bytes) === text, "实时音频须为完整16-bit PCM");
  return bytes;
}

/** What a device says of a microphone that it can't open is nothing that users understand. */
const opening = (step: Promise<void>) =>
  step.catch((error) => {
    throw new Error(errorText(error, "麦克风无法打开，请关闭正在使用它的其他应用后重试"));
  });

/**
 * Asks for the microphone and opens the sound of one call. `onChunk` may refuse what it is given; `onHold`
 * hears when another call has the sound, and when that is over.
 */
export async function prepareRealtimeAudio(
  sessionId: string,
  onChunk: (pcm: string) => void,
  onError: (error: Error) => void,
  onHold?: (isHeld: boolean) => void,
) {
  const device = realtimeAudio;
  const isFitting =
    device?.protocol === 1 && device.inputRate === inputRate && device.outputRate === outputRate;
  demand(device && isFitting, "当前安装包尚未包含实时音频模块，请使用更新后的标准版");
  demand(await recorder.allowMicrophone(), "未获得麦克风权限，未开始通话");
  await opening(device.prepare(sessionId));
  let isStarted = false;
  let isClosed = false;

  function take({ type, sequence = 0, pcm = "", message }: SoundEvent) {
    if (type === "error") throw new Error(message || "实时音频已中断");
    if (type !== "pcm") return onHold?.(type === "held");
    const isConfirmed = isStarted && Number.isSafeInteger(sequence) && sequence >= 1;
    demand(isConfirmed, "原麦克风会话未确认");
    decodePcmBytes(pcm, longestMoment);
    onChunk(pcm);
    device?.acknowledge(sessionId, sequence);
  }

  const listening = device.addListener("TarvoRealtimeAudio", (event) => {
    if (isClosed || event.sessionId !== sessionId) return;
    try {
      take(event);
    } catch (error) {
      onError(new Error(errorText(error, "实时麦克风中断")));
    }
  });

  const demandOpen = () => demand(!isClosed, "原音频会话已结束");

  return {
    /** Fails unless the session can still be used. */
    async activate() {
      demandOpen();
      await opening(device.validateSession(sessionId));
    },
    async start() {
      demandOpen();
      isStarted = true;
      try {
        await opening(device.start(sessionId));
      } catch (error) {
        isStarted = false;
        throw error;
      }
    },
    setMuted(isMuted: boolean) {
      if (!isClosed) device.setMuted(sessionId, isMuted);
    },
    async play(pcm: string) {
      if (isClosed) return;
      decodePcmBytes(pcm);
      await device.play(sessionId, pcm);
    },
    /** Drops what is still to be heard. */
    clearPlayback() {
      if (!isClosed) device.clearPlayback(sessionId);
    },
    async close() {
      if (isClosed) return;
      isClosed = true;
      listening.remove();
      await device.stop(sessionId);
    },
  };
}
