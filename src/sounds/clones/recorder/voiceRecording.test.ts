/*
 * Runs the recording flow on a simulated phone with a clock that the tests move by hand. Each test
 * opens a flow, starts it through begin, lets seconds pass and then looks at the store and at the
 * number of files on the device. That count shows whether a recording that was given up or
 * replaced has also left the cache.
 */
import { createDevice } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";
import { hum } from "../testing/hum";

/** A recorder on a phone whose user says something each time. */
async function openRecorder() {
  const device = createDevice(() => new Response("{}"));
  const words = { name: "说.m4a", type: "audio/mp4", content: hum(1) };
  device.offers.push(words, words, words);
  startPhone(device);
  // Loaded after startPhone, so that the simulated device is in place when these modules first
  // run.
  const { createVoiceRecording } = await import("./voiceRecording");
  const { changeForeground } = await import("@/platform/testing/foreground");
  const flow = createVoiceRecording({ accountId: "a1", teamId: 7 });
  flow.open();
  return {
    flow,
    changeForeground,
    files: () => [...device.files.keys()].length,
    state: () => flow.store.getState(),
    async begin() {
      flow.start();
      // Moves no time, but lets the pending promises run until the recorder has started.
      await pass(0);
    },
  };
}

const pass = (seconds: number) => jest.advanceTimersByTimeAsync(seconds * 1000);

test("a recording takes ten seconds at least, is heard, and is handed over once", async () => {
  const { flow, state, begin, files } = await openRecorder();
  await begin();
  expect(state()).toMatchObject({ open: true, phase: "recording" });
  // 100 milliseconds are missing from the ten seconds, so finish only sets the error.
  await pass(9.9);
  flow.finish();
  expect(state()).toMatchObject({
    error: "最低录制10秒，请继续朗读",
    phase: "recording",
    seconds: 9,
  });
  await pass(0.2);
  expect(state().error).toBe("");
  // At 10.1 seconds nothing is missing any more; the flow still waits 300 - 100 = 200 milliseconds
  // before it stops the recorder.
  flow.finish();
  await pass(1);
  expect(state()).toMatchObject({ phase: "review", sample: { asset: { size: 144 } } });
  const sample = flow.use();
  expect(sample?.asset.name).toMatch(/^我的录音-.*\.m4a$/);
  // The second call finds the store idle again, yet the file stays: its new holder has to dispose
  // of it.
  expect([flow.use(), state().open, files()]).toEqual([undefined, false, 1]);
  await sample?.dispose();
  expect(files()).toBe(0);
});

test("it ends by itself, and another one takes its place", async () => {
  const { state, begin, files } = await openRecorder();
  await begin();
  await pass(31);
  const { sample } = state();
  expect(state().phase).toBe("review");
  await begin();
  // The earlier sample is disposed of before the microphone is asked for, hence no file at this
  // point.
  expect([state().phase, files()]).toEqual(["recording", 0]);
  await pass(31);
  expect(state().sample?.asset.uri).not.toBe(sample?.asset.uri);
});

test("the question for the microphone is no reason to stop; leaving the app is", async () => {
  const { changeForeground, state, begin, files } = await openRecorder();
  await begin();
  expect(state().phase).toBe("recording");
  await pass(12);
  changeForeground(false);
  await pass(1);
  expect(state()).toMatchObject({ open: false, error: "", sample: undefined });
  await begin();
  await pass(31);
  // A finished recording has no running attempt left to abort, so it survives.
  changeForeground(false);
  expect([state().phase, files()]).toEqual(["review", 1]);
});

test("who has left when the microphone is allowed is not recorded", async () => {
  const { changeForeground, state, begin, files } = await openRecorder();
  const { recorder } = await import("@/platform/recorder");
  // The app leaves before the flow notes the permission, so its listener ignores that; the check
  // after the answer has to catch it.
  recorder.allowMicrophone = async () => {
    changeForeground(false);
    return true;
  };
  await begin();
  await pass(31);
  expect([state().open, state().sample, files()]).toEqual([false, undefined, 0]);
});

test.each(["cancel", "close"] as const)("%s leaves no file behind", async (end) => {
  const { flow, state, begin, files } = await openRecorder();
  await begin();
  await pass(12);
  flow[end]();
  await pass(1);
  expect([state().open, state().sample, files()]).toEqual([false, undefined, 0]);
  // The first round ended in the middle of a recording, this one ends in review, where a file
  // already exists.
  await begin();
  await pass(31);
  flow[end]();
  await pass(1);
  expect([state().sample, files()]).toEqual([undefined, 0]);
});
