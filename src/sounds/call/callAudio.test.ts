/*
 * Checks the base64 reader by itself, then a whole audio session over the test device. Events from
 * the microphone are told by hand with `sound.tell`, and `sound.asked` records what the session
 * asked of the device.
 */
import { createDevice } from "@/platform/testing/device";
import { connect } from "@/platform/testing/link";
import { realtimeAudio, sound } from "@/platform/testing/realtimeAudio";
import { decodePcmBytes, encodePcmBytes, prepareRealtimeAudio } from "./callAudio";

const base64 = (bytes: number) => encodePcmBytes(new Uint8Array(bytes));
const malformed = "实时音频分段无效";
const incomplete = "实时音频须为完整16-bit PCM";

// Rows without a message have to come back unchanged. For 3200 bytes the text may be 4268 letters
// long: 3201 bytes just fit and fail as an odd number, 3202 need 4272. "AAB=" decodes to two zero
// bytes, which are written "AAA=".
test.each([
  ["a moment of 3200 bytes", base64(3200), undefined],
  ["one of 3201", base64(3201), incomplete],
  ["one of 3202", base64(3202), malformed],
  ["one value", "AAA=", undefined],
  ["half a value", "AA==", incomplete],
  ["stray bits at the end", "AAB=", incomplete],
  ["a line break", "AAAA\nAAA", malformed],
  ["letters for addresses", "AA-_", malformed],
  ["nothing", "", malformed],
])("%s: %#", (_, text, message) => {
  const read = () => decodePcmBytes(text, 3200);
  if (message) expect(read).toThrow(message);
  else expect(encodePcmBytes(read())).toBe(text);
});

test("a microphone that can't be opened is called by its name", async () => {
  connect(createDevice(() => new Response()));
  const inUse = new Error("Could not start audio source");
  jest.spyOn(realtimeAudio, "prepare").mockRejectedValueOnce(inUse);
  const opening = prepareRealtimeAudio("one", jest.fn(), jest.fn());
  await expect(opening).rejects.toThrow("麦克风无法打开，请关闭正在使用它的其他应用后重试");
});

test("sound is taken only while the session is on, and refused sound stays with the device", async () => {
  connect(createDevice(() => new Response()));
  const heard: string[] = [];
  const errors: string[] = [];
  // Takes one piece of sound and refuses the next, as a congested connection would.
  const take = (pcm: string) => {
    if (heard.length === 1) throw new Error("原实时音频连接已中断或拥塞");
    heard.push(pcm);
  };
  const session = await prepareRealtimeAudio("one", take, ({ message }) => errors.push(message));
  const say = (sequence?: number) => sound.tell({ type: "pcm", sequence, pcm: base64(2) });
  // Too early, so it is refused despite its valid sequence. After the start, 0 is refused, 1 is
  // heard, and 2 is refused by `take`.
  say(1);
  await session.start();
  say(0);
  say(1);
  say(2);
  sound.tell({ type: "error" });
  expect(heard).toEqual([base64(2)]);
  const unconfirmed = "原麦克风会话未确认";
  expect(errors).toEqual([
    unconfirmed,
    unconfirmed,
    "原实时音频连接已中断或拥塞",
    "实时音频已中断",
  ]);
  expect(sound.asked.filter((name) => name.startsWith("took"))).toEqual(["took 1"]);

  // Closing twice stops the device once. Afterwards sound and playing are dropped silently, while
  // `start` fails.
  await session.close();
  await session.close();
  say(3);
  await session.play(base64(2));
  expect(sound.asked.slice(-1)).toEqual(["stop"]);
  await expect(session.start()).rejects.toThrow("原音频会话已结束");
  expect(errors).toHaveLength(4);
});
