import { realtimeSocketUrl } from "@/core/net/mediaTransfer";
import { demand, parseJson } from "@/core/records";
import { openSocket } from "@/platform/sockets";
import type { RealtimeTicket } from "./callTask";
import { outputRate } from "./callTool";

export type CallLine = ReturnType<typeof openCallLine>;

interface LineOptions {
  /** The service hears from now on. */
  onReady(): unknown;
  /** A piece of the answer. The next frame waits until it has been taken. */
  onSound(pcm: string): unknown;
  /** The user has begun to speak. */
  onSpeech(): unknown;
  /** The service has ended the call, and says how. */
  onEnd(task: unknown): unknown;
  /** The socket closed without a word. */
  onClose(): unknown;
  onFailure(error: unknown): unknown;
}

interface Frame {
  type?: unknown;
  sessionId?: unknown;
  sampleRate?: unknown;
  pcm?: unknown;
  task?: unknown;
  message?: unknown;
}

const open = 1;
const longestFrame = 400_000;
/** With more than these bytes on their way, what is said now would be heard too late. */
const longestQueue = 131_072;

/** The socket of one call. Frames are handled one after another, and none after hanging up. */
export function openCallLine({ path, protocols }: RealtimeTicket, options: LineOptions) {
  const socket = openSocket(realtimeSocketUrl(path), protocols);
  let isOver = false;
  let isReady = false;
  let last = Promise.resolve();

  async function handle(data: unknown) {
    if (isOver) return;
    demand(typeof data === "string" && data.length <= longestFrame, "实时音频消息无效");
    const content = parseJson(data);
    demand(content !== undefined, "实时音频消息无效");
    const { type, sessionId, sampleRate, pcm, task, message }: Frame = Object(content);
    switch (type) {
      case "ready":
        demand(!isReady && typeof sessionId === "string", "原通话初始化回执重复或无效");
        isReady = true;
        return options.onReady();
      case "audio":
        demand(isReady && sampleRate === outputRate, "原通话音频规格无效");
        return options.onSound(String(pcm));
      case "speech-started":
        return options.onSpeech();
      case "closed":
        return options.onEnd(task);
      case "error":
        throw new Error(typeof message === "string" ? message : "原通话连接已中断");
    }
  }

  const fail = (error: unknown) => {
    if (!isOver) options.onFailure(error);
  };
  socket.addEventListener("message", ({ data }) => {
    last = last.then(() => handle(data)).then(() => {}, fail);
  });
  socket.addEventListener("error", () => fail(new Error("原通话网络连接中断，请核对原编号")));
  // What the service said before it closed the socket is heard first.
  socket.addEventListener("close", () => {
    last = last.then(() => {
      if (!isOver) options.onClose();
    });
  });

  return {
    say(pcm: string) {
      const isFree = socket.readyState === open && socket.bufferedAmount <= longestQueue;
      demand(isFree, "原实时音频连接已中断或拥塞");
      socket.send(JSON.stringify({ type: "audio", pcm }));
    },
    /** Never fails: whoever hangs up has more to close. */
    hangUp() {
      isOver = true;
      try {
        if (socket.readyState === open) socket.send(JSON.stringify({ type: "end" }));
        socket.close();
      } catch {
        // A broken socket is closed already.
      }
    },
  };
}
