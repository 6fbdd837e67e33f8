/*
 * Tests a line against a socket made of plain functions. `openLine` collects the listeners the
 * line registers, `receive` feeds frames to them, and `told` keeps what the line reports, in
 * order. The tests cover the order and limits of frames, the limit on unsent bytes, and the
 * silence after hanging up.
 */
import { createDevice } from "@/platform/testing/device";
import { connect } from "@/platform/testing/link";
import type { Socket } from "@/platform/testing/sockets";
import { openCallLine } from "./callLine";

/** A line whose other end is the test. */
function openLine() {
  const listeners: Parameters<Socket["addEventListener"]>[] = [];
  const sent: string[] = [];
  const told: unknown[] = [];
  const socket = {
    readyState: 1,
    bufferedAmount: 0,
    send: (text: string) => void sent.push(text),
    close: () => {},
    addEventListener: (...listening: (typeof listeners)[number]) => void listeners.push(listening),
  };
  const device = createDevice(() => new Response());
  device.openSocket = () => socket;
  connect(device);
  // Notes the argument where there is one and the name otherwise, so a sound shows up as "AAA="
  // and readiness as "ready".
  const tell = (name: string) => (what?: unknown) => void told.push(what ?? name);
  const line = openCallLine(
    { path: "/api/account/mobile/realtime/stream", protocols: ["tarvo-realtime-v1", "ticket-"] },
    {
      onReady: tell("ready"),
      onSound: tell("sound"),
      onSpeech: tell("speech"),
      onEnd: tell("end"),
      onClose: tell("close"),
      onFailure: (error) => void told.push(error instanceof Error && error.message),
    },
  );
  async function receive(...frames: unknown[]) {
    for (const data of frames)
      for (const [type, listener] of listeners) if (type === "message") listener({ data });
    // The line handles frames in a chain of promises, so a turn of the event loop must pass before
    // `told` is complete.
    await new Promise(setImmediate);
    return told;
  }
  return { line, socket, sent, told, receive };
}

const ready = JSON.stringify({ type: "ready", sessionId: "a" });
const sound = (sampleRate: number) => JSON.stringify({ type: "audio", sampleRate, pcm: "AAA=" });
/**
 * The object has 18 characters and the spaces fill it up to exactly 400,000, the longest frame
 * allowed. Its unknown type is passed over without a report; one more space makes it invalid.
 */
const longest = `{"type":"weather"}${" ".repeat(400_000 - 18)}`;

test.each([
  [
    [ready, sound(24_000), '{"type":"speech-started"}'],
    ["ready", "AAA=", "speech"],
  ],
  [
    [ready, longest, '{"type":"closed","task":1}'],
    ["ready", 1],
  ],
  [
    [ready, ready],
    ["ready", "原通话初始化回执重复或无效"],
  ],
  [['{"type":"ready"}'], ["原通话初始化回执重复或无效"]],
  [[sound(24_000)], ["原通话音频规格无效"]],
  [
    [ready, sound(16_000)],
    ["ready", "原通话音频规格无效"],
  ],
  [[`${longest} `], ["实时音频消息无效"]],
  [[new Uint8Array(2)], ["实时音频消息无效"]],
  [["{"], ["实时音频消息无效"]],
  [['{"type":"error","message":"服务繁忙"}'], ["服务繁忙"]],
  [['{"type":"error"}'], ["原通话连接已中断"]],
])("frames are handled in turn: %#", async (frames, expected) => {
  expect(await openLine().receive(...frames)).toEqual(expected);
});

test("sound that would be heard too late is refused", () => {
  const { line, socket, sent } = openLine();
  // Exactly at the limit the sound still goes out; at 131,073 bytes `say` throws.
  socket.bufferedAmount = 131_072;
  line.say("AAA=");
  expect(sent).toEqual(['{"type":"audio","pcm":"AAA="}']);
  socket.bufferedAmount += 1;
  expect(() => line.say("AAA=")).toThrow("原实时音频连接已中断或拥塞");
});

test("after hanging up nothing is heard any more", async () => {
  const { line, socket, sent, receive } = openLine();
  line.hangUp();
  expect(sent).toEqual(['{"type":"end"}']);
  // The second `hangUp` meets a socket that throws and must swallow the error.
  socket.send = () => {
    throw new Error("the socket broke");
  };
  line.hangUp();
  // Neither a good frame nor a broken one is reported now.
  expect(await receive(ready, "{")).toEqual([]);
});
