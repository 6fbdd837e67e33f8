import { randomUUID } from "node:crypto";
import { newSession } from "@/library/testing/member";
import { createEasel, type Job } from "../../../studio/studio";
import { lengthen, lengthOf } from "../../films/recording";
import { createService } from "../../service";
import { caller } from "../../testing/signIn";

const easel = createEasel(2);
afterAll(easel.close);

/** Orders what a voice of the catalog is to say for a photo, and keeps what the studio makes for it. */
async function order(script: object) {
  const heard: Buffer[] = [];
  async function draw(job: Job) {
    const sound = await easel.draw(job);
    if (job.kind === "mix") heard.push(sound);
    return sound;
  }
  const service = createService({ now: Date.now, painter: { draw } });
  const call = caller(service, await newSession(service));
  const { teamId } = (await call("commerce/workspace")).value;
  const path = "mobile/photo-avatar-speech";
  const requestId = randomUUID();
  const form = { speakerId: 138, bgmId: 0, ...script };
  const price = await call(`${path}/quote`, { teamId, profileId: 346, requestId, ...form });

  async function speak() {
    const { quoteToken } = price.value;
    let { value: task } = await call(`${path}/submit`, { teamId, requestId, quoteToken });
    while (["processing", "save_pending"].includes(task.status)) {
      await jest.advanceTimersByTimeAsync(2000);
      task = (await call(`${path}/requests/${requestId}?teamId=${teamId}`)).value;
    }
    const [sound = Buffer.alloc(0)] = heard;
    const { pitch } = JSON.parse(String(await easel.draw({ kind: "voice", sound })));
    return { task, seconds: lengthOf(sound), pitch };
  }

  return { price, speak };
}

const text = "大家好，今天的茶很香。";

test("a photo's voice is as fast and as high as it was ordered, and long enough for lips", async () => {
  const usual = await (await order({ text })).speak();
  const tuned = await (await order({ text, rate: 2, pitch: 400 })).speak();
  expect(usual.seconds / tuned.seconds).toBeGreaterThan(1.4);
  expect(tuned.pitch / usual.pitch).toBeCloseTo(2 ** (400 / 1200), 0.7);
  expect(tuned.seconds).toBeLessThan(3);
  // Silence costs nothing.
  expect(tuned.task).toMatchObject({ status: "ready", duration: 3, settledPoints: 0.1 });
});

test("what a photo could not say in three minutes gets no price", async () => {
  const { price } = await order({ text: "好。".repeat(250), rate: 0.5 });
  expect(price).toMatchObject({
    status: 400,
    value: { error: expect.stringContaining("加快语速") },
  });
});

test("silence follows the sound, in a file that knows its length", () => {
  const said = Buffer.alloc(44 + 48_000, 1);
  const whole = lengthen(said, 3);
  expect(lengthOf(whole)).toBe(3);
  expect([whole.readUInt32LE(4), whole.readUInt32LE(40)]).toEqual([144_036, 144_000]);
  expect(whole.subarray(44, said.length).equals(said.subarray(44))).toBe(true);
  expect(whole.subarray(said.length).every((value) => value === 0)).toBe(true);
  expect(lengthen(whole, 3)).toBe(whole);
});
