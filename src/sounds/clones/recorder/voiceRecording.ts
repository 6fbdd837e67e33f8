import { createStore } from "zustand/vanilla";
import { errorText } from "@/core/errorText";
import { nativeCache } from "@/core/media/nativeCache";
import { demand } from "@/core/records";
import type { UploadItem } from "@/library/upload/uploadMatching";
import { files } from "@/platform/files";
import { isForeground, onForegroundChange } from "@/platform/foreground";
import { randomUuid } from "@/platform/random";
import { type Recording, recorder } from "@/platform/recorder";

/** A recording on the phone, which the media cache holds for whoever has it. */
export interface RecordedSample {
  asset: UploadItem;
  cacheLeaseId: string;
  /** An upload that has begun with it keeps the file. */
  dispose(): Promise<void>;
}

interface RecordingState {
  open: boolean;
  phase: "starting" | "recording" | "review";
  /** How long it has been recording. */
  seconds: number;
  sample?: RecordedSample;
  error: string;
}

interface Attempt {
  isAborted: boolean;
  /** The user has answered the question for the microphone, which takes the app out of the foreground. */
  isAllowed: boolean;
  recording?: Recording;
}

interface RecordingOptions {
  accountId: string;
  teamId: number;
  maxSeconds?: number;
}

export type NativeVoiceRecordingFlow = ReturnType<typeof createVoiceRecording>;

const idle: RecordingState = {
  open: false,
  phase: "starting",
  seconds: 0,
  sample: undefined,
  error: "",
};
const leastSeconds = 10;

/** Records a voice, and keeps the recording until it is used or given up. */
export function createVoiceRecording({ accountId, teamId, ...options }: RecordingOptions) {
  const { maxSeconds = 30 } = options;
  const store = createStore<RecordingState>(() => idle);
  let attempt: Attempt | undefined;
  let lastAttempt = Promise.resolve();

  const giveBack = (leaseId: string) => nativeCache().releaseIfUnbound(accountId, leaseId);

  async function discard() {
    const { sample } = store.getState();
    store.setState({ sample: undefined });
    await sample?.dispose();
  }

  function start() {
    if (attempt && !attempt.isAborted) return;
    const own: Attempt = { isAborted: false, isAllowed: false };
    attempt = own;
    const { sample } = store.getState();
    store.setState({ ...idle, open: true });
    lastAttempt = lastAttempt.then(() => record(own, sample));
  }

  async function record(own: Attempt, before?: RecordedSample) {
    try {
      await before?.dispose();
      demand(await recorder.allowMicrophone(), "未获得麦克风权限，请在允许录音后重试");
      own.isAllowed = true;
      // Whoever left meanwhile doesn't know that it would record now.
      if (!isForeground()) abort();
      const sample = own.isAborted ? undefined : await capture(own);
      if (own.isAborted) await sample?.dispose();
      else store.setState({ sample, phase: "review", error: "" });
    } catch (error) {
      const failure = { phase: "starting", error: errorText(error, "录音暂不可用") } as const;
      if (!own.isAborted) store.setState(failure);
    } finally {
      if (attempt === own) attempt = undefined;
    }
  }

  async function capture(own: Attempt): Promise<RecordedSample | undefined> {
    const owner = { accountId, teamId, purpose: "upload", kind: "recorder" } as const;
    const chosen = (uri: string) => (own.isAborted ? [] : [uri]);
    const { value: uri, lease } = await nativeCache().acquire(owner, () => listen(own), chosen);
    if (own.isAborted && !lease) return undefined;
    demand(lease, "原录音缓存未确认");
    const dispose = () => giveBack(lease.id);
    const info = await files.info(uri);
    if (!info || info.isFolder || info.size === 0) {
      await dispose();
      throw new Error("录音文件不可读取");
    }
    const asset = { uri, name: `我的录音-${randomUuid()}.m4a`, size: info.size };
    return { asset, cacheLeaseId: lease.id, dispose };
  }

  async function listen(own: Attempt): Promise<string> {
    const recording = await recorder.start(maxSeconds);
    own.recording = recording;
    if (own.isAborted) recording.stop();
    else store.setState({ phase: "recording" });
    const count = () => {
      if (own.isAborted) return;
      const seconds = Math.min(maxSeconds, Math.floor(recording.elapsed() / 1000));
      // By then it is no longer too short.
      store.setState({ seconds, ...(seconds >= leastSeconds && { error: "" }) });
    };
    const timer = setInterval(count, 200);
    return recording.file.finally(() => clearInterval(timer));
  }

  function abort() {
    if (!attempt) return;
    attempt.isAborted = true;
    attempt.recording?.stop();
    store.setState({ open: false });
  }

  let stopListening = () => {};

  return {
    store,
    maxSeconds,
    start,
    /** Ends the recording, unless it is too short to be of use. */
    finish() {
      const recording = attempt?.recording;
      if (!recording) return;
      const left = leastSeconds * 1000 - recording.elapsed();
      if (left > 0) return store.setState({ error: `最低录制${leastSeconds}秒，请继续朗读` });
      // What is recorded is a little shorter than the time that has passed.
      setTimeout(recording.stop, Math.max(0, left + 300));
    },
    async cancel() {
      if (attempt && !attempt.isAborted) return abort();
      store.setState({ open: false });
      await discard();
    },
    /** Hands the recording over, once: whoever takes it also has to give it back. */
    use(): RecordedSample | undefined {
      const { sample } = store.getState();
      if (sample) store.setState(idle);
      return sample;
    },
    open() {
      stopListening = onForegroundChange((isBack) => {
        if (!isBack && attempt?.isAllowed) abort();
      });
    },
    close() {
      stopListening();
      abort();
      discard().catch(() => {});
    },
  };
}
