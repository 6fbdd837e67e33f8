/*
 * Puts each way to a new sound through the same trials: it must yield exactly one sound however it
 * is disturbed, keep that sound when the taker refuses it, and not offer it again once taken. A
 * further test checks the longest film that is let through. The ways are driven by taps through
 * the shared seeker, so the tests needn't know their steps.
 */
import { execFileSync } from "node:child_process";
import { addFile } from "@service/testing/addFile";
import { ffmpeg } from "@studio/studio";
import { killSweep } from "@/core/testing/killSweep";
import { newSession, openApp, signedInDevice } from "@/library/testing/member";
import { idle } from "@/paid/testing/testPaidOnce";
import { startPhone } from "@/platform/testing/phone";
import { createSeeker, offersFor, service, ways } from "./testing/soundSeeker";

const names = Object.keys(ways) as (keyof typeof ways)[];

test.each(names)(
  "%s is taken once, whatever goes wrong",
  async (way) => {
    // A seeker has no complaint only if one sound was taken and one is in the library.
    expect(await killSweep(() => createSeeker(way))).toEqual([]);
  },
  300_000,
);

test.each(names)(
  "%s stays when its taker refuses it, and may close the page first",
  async (way) => {
    const device = signedInDevice(service, await newSession(service));
    device.offers = await offersFor(way);
    startPhone(device);
    const place = { ...(await openApp()), profileId: 327 } as const;
    const page = await ways[way](place);
    const refuse = jest.fn(async () => {
      throw new Error("请先核对当前口播视频");
    });
    // The ways need different numbers of taps, so it goes on until the taker is called, at most 20
    // times.
    for (let time = 0; time < 20 && refuse.mock.calls.length === 0; time += 1)
      await page.tap(refuse);
    expect(page.error()).toContain("请先核对当前口播视频");

    // Closes the page from within the take, while the tap is still running.
    const take = jest.fn(async () => page.close());
    for (let time = 0; time < 20 && take.mock.calls.length === 0; time += 1) await page.tap(take);
    // The refused file itself has to be offered again, not a second one.
    expect(take.mock.lastCall).toEqual(refuse.mock.lastCall);
    const next = await ways[way](place);
    const again = jest.fn();
    for (let time = 0; time < 3; time += 1) await next.tap(again);
    expect(again).not.toHaveBeenCalled();
  },
);

test("a film that is too long is refused at once, and another one takes its place", async () => {
  const token = await newSession(service);
  startPhone(signedInDevice(service, token));
  const member = await openApp();
  const { createVideoAudio } = await import("./film/videoAudioFlow");
  const flow = createVideoAudio({ ...member, profileId: 346 });
  const add = async (seconds: number) => {
    const content = silentFilm(seconds);
    return addFile(service, token, member.teamId, { name: `${seconds}.mp4`, content });
  };
  await flow.take(await add(181));
  await idle(flow.steps);
  expect(flow.steps.state.getState().error).toBe("视频时长须为1–180秒，当前为181.0秒");
  // `toEqual` passes over undefined fields, so this says that neither a receipt nor a task was
  // left behind.
  expect(flow.store.getState()).toEqual({ shown: "result" });
  // Exactly 180 seconds is still allowed, and the same flow takes it after the refusal.
  await flow.take(await add(180));
  await idle(flow.steps);
  expect(flow.store.getState().task).toMatchObject({ status: "processing" });
});

function silentFilm(seconds: number) {
  const picture = `-f lavfi -i color=size=16x16:rate=1:duration=${seconds}`;
  // A pipe can't be rewound to complete an ordinary MP4's index, hence the fragments.
  const output = "-c:v mpeg4 -movflags frag_keyframe+empty_moov -f mp4 pipe:1";
  // Split at spaces, so no option may contain one.
  const options = `-v error ${picture} ${output}`.split(" ");
  return new Uint8Array(execFileSync(ffmpeg, options));
}
