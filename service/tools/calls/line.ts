import type { WSContext, WSEvents } from "hono/ws";
import * as v from "valibot";
import { parseJson, reader, text } from "@/core/records";
import { outputRate } from "@/sounds/call/callTool";
import type { Painter } from "../../../studio/studio";
import type { Calls } from "./calls";
import { createConversation } from "./conversation";

const readFrame = reader(
  v.variant("type", [
    v.object({ type: v.literal("audio"), pcm: v.pipe(text(4268), v.base64()) }),
    v.object({ type: v.literal("end") }),
  ]),
  "通话内容无法读取",
);

/** The service's end of a call, for the socket that brings its ticket. */
export function openLine(ticket: string, calls: Calls, draw: Painter["draw"]): WSEvents {
  let socket: WSContext | undefined;
  const send = (frame: object) => socket?.send(JSON.stringify(frame));
  const call = calls.connect(ticket, (task) => {
    send({ type: "closed", task });
    socket?.close();
  });
  const finish = () => calls.finish(call);

  function fail(error: unknown) {
    console.error(error);
    send({ type: "error", message: "语音服务暂时不可用，通话已结束" });
    finish();
  }

  const hear = createConversation({
    draw,
    seed: call.seed,
    say: (sound) => send({ type: "audio", sampleRate: outputRate, pcm: sound.toString("base64") }),
    giveWay: () => send({ type: "speech-started" }),
    countTalk: (seconds) => calls.countTalk(call, seconds),
    fail,
  });

  return {
    onOpen(_, opened) {
      socket = opened;
      send({ type: "ready", sessionId: call.id });
    },
    onMessage({ data }) {
      try {
        const frame = readFrame(parseJson(String(data)));
        if (frame.type === "audio") hear(Buffer.from(frame.pcm, "base64"));
        else finish();
      } catch (error) {
        fail(error);
      }
    },
    onClose: finish,
  };
}
